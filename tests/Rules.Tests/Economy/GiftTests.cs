using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Economy;

public sealed class GiftTests : FreshGame
{
    static LoginBonusMaster Week => RewardSystem.ins.DailyGifts.Current!;
    static GachaMaster Dip => RewardSystem.ins.LuckyDips.GetActiveMasters().Single();

    static void Today(string date) =>
        Clock.LocalTime = () => DateTime.Parse(date, System.Globalization.CultureInfo.InvariantCulture);

    [Theory]
    [InlineData("several times a day", 1, "2030-05-01 08:00", "2030-05-01 12:00", "2030-05-01 23:59")]
    [InlineData("over midnight", 2, "2030-05-01 23:59", "2030-05-02 00:00")]
    [InlineData("after a long time", 2, "2030-05-01", "2031-01-01")]
    [InlineData("clock set back, and right again", 2, "2030-05-02", "2030-04-01", "2030-05-02")]
    [InlineData("clock set forward, and right again", 3, "2030-05-02", "2040-05-01", "2030-05-02", "2030-05-03")]
    public void Each_login_day_counts_once_even_if_the_clock_is_changed(string case_, int days, params string[] visits)
    {
        foreach (var visit in visits)
        {
            Today(visit);
            Week.CalculateLoginBonusReward();
        }
        Assert.True(days == Week.DayCount, $"{case_}: {Week.DayCount}");
    }

    [Fact]
    public void Daily_gifts_are_claimed_in_order_and_only_once()
    {
        for (var day = 1; day <= 3; day++)
        {
            Today($"2030-05-0{day}");
            Week.CalculateLoginBonusReward();
        }
        Week.Claim();
        Assert.Equal([LoginDayState.Claimed, LoginDayState.Claimable, LoginDayState.Claimable, LoginDayState.Upcoming],
            Week.days.Take(4).Select(Week.StateOf));
        for (var presses = 0; presses < 4; presses++) Week.Claim();
        Assert.Equal((130, 5, null), (PlayerDataStore.GetCoin(), Dip.Tickets, Week.NextToClaim));
        Assert.Equal(["x10", "x5", "x20", null], Enumerable.Range(0, 4).Select(_ => RewardSystem.ins.TakeNext()?.amountText));
    }

    [Theory]
    [InlineData("", "", true)]
    [InlineData("2030-05-01 12:00", "", true)]
    [InlineData("05/01/2030 12:01", "", false)]
    [InlineData("", "2030-05-01 12:00", false)]
    [InlineData("2030-05-01", "2030-05-01 12:01", true)]
    [InlineData("soon", "", false)]
    public void An_offer_is_active_from_its_start_until_just_before_its_end(string start, string end, bool isThere)
    {
        Today("2030-05-01 12:00");
        Assert.Equal(isThere, new GachaMaster { id = "test", startTime = start, endTime = end }.IsActive);
        Assert.Equal(start == "soon" ? 1 : 0, Complaints.Count);
    }

    [Fact]
    public void A_lucky_dip_takes_the_tickets_and_gives_the_reward_in_one_write()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        PlayerDataStore.GachaItemCount("ticket").Value = 19;
        Dip.listRewards.RemoveAll(entry => entry.reward != "coins-150");
        Assert.Equal("coins-150", Dip.Draw()!.Drawn.reward);
        Assert.Contains("""{"PlayerCoin":250,"gachaItem_ticket":9}""",
            File.ReadLines(Folder.Data.PathOf("preferences.txt")!).Last());
        Assert.Null(Dip.Draw());
        Dip.listRewards.Clear();
        PlayerDataStore.GachaItemCount("ticket").Value = 19;
        Assert.Null(Dip.Draw());
        Assert.Equal((19, 250), (Dip.Tickets, PlayerDataStore.GetCoin()));
    }

    [Fact]
    public void Rewards_that_give_nothing_new_are_never_drawn_and_cost_no_tickets()
    {
        GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = GameConfig.DISABLE_ALL;
        Dip.listRewards.ForEach(entry => entry.weight = entry.reward switch
        {
            "coins-10" => 0.001f,
            "stage" or "song" => 100,
            _ => 0,
        });
        PlayerDataStore.GachaItemCount("ticket").Value = 20;
        Assert.Equal(["x10"], Dip.Draw()!.Received.Select(item => item.amountText));
        Dip.listRewards.RemoveAll(entry => entry.reward == "coins-10");
        Assert.Null(Dip.Draw());
        Assert.Equal((10, 110), (Dip.Tickets, PlayerDataStore.GetCoin()));
    }

    [Fact]
    public void A_unique_reward_is_drawn_only_once()
    {
        Dip.listRewards.ForEach(entry => entry.weight = entry.reward switch
        {
            "touch-sparks" => 100,
            "coins-10" => 0.001f,
            _ => 0,
        });
        PlayerDataStore.GachaItemCount("ticket").Value = 20;
        Assert.Equal(["touch-sparks", "coins-10"], [Dip.Draw()!.Drawn.reward, Dip.Draw()!.Drawn.reward]);
    }

    [Fact]
    public void Only_the_first_lucky_dip_with_rewards_is_shown_and_the_hidden_ones_are_logged()
    {
        var over = new GachaMaster { id = "over", endTime = "2001-01-01 00:00", listRewards = Dip.listRewards };
        var late = new GachaMaster { id = "late", listRewards = Dip.listRewards };
        var dips = new GachaMasterCollection { listGachaMaster = [over, new() { id = "empty" }, Dip, late] };
        Assert.Equal([Dip, Dip], [dips.Current, dips.Current]);
        Assert.Equal(2, Complaints.Count);
    }

    [Fact]
    public void Daily_gifts_disappear_once_all_are_claimed()
    {
        var week = Week;
        foreach (var day in week.days) PlayerDataStore.IsLoginBonusClaimed(week.id, day.day).Value = true;
        Assert.Null(RewardSystem.ins.DailyGifts.Current);
        Assert.False(PlayerDataStore.IsLoginBonusClaimed("next gifts", 1));
    }

    [Fact]
    public void Rewards_are_drawn_in_proportion_to_their_weights()
    {
        List<GachaRewardMaster> entries =
            [new() { reward = "a", weight = 1 }, new() { reward = "never" }, new() { reward = "b", weight = 3 }];
        var dice = new Dice(1);
        var drawn = Enumerable.Range(0, 4000)
            .Select(_ => dice.Pick(entries, entry => entry.weight)!.reward).CountBy(id => id).ToDictionary();
        Assert.Equal(["a", "b"], drawn.Keys.Order());
        Assert.InRange(drawn["a"], 900, 1100);
    }

    [Fact]
    public void The_same_seed_gives_the_same_random_rewards()
    {
        Assert.Equal(Draws(), Draws());

        static int[] Draws()
        {
            Dice.Shared = new(7);
            RewardSystem.Reset();
            return [.. Enumerable.Range(0, 5).Select(_ => RewardSystem.ins.Dice.Int(0, 1000))];
        }
    }

    [Theory]
    [InlineData(1, 4, 1, 3)]
    [InlineData(1, 1, 0, 0)]
    [InlineData(0, 4, 0, 0)]
    public void Winning_a_song_grants_tickets_except_for_the_tutorial(int song, int until, int least, int most)
    {
        LevelController.ins.Load();
        LevelController.ins.StartGame(GameMode.FreePlay, LevelController.ins.listSong[song].id, isTryWeek: false);
        GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG = until;
        var won = RewardSystem.ins.LuckyDips.GrantTickets().Sum(tickets => tickets.Num);
        Assert.InRange(won, least, most);
        Assert.Equal(won, Dip.Tickets);
    }

    [Fact]
    public void Ads_for_free_coins_are_limited_per_day()
    {
        GameConfig.NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY = 2;
        (string Day, bool IsOffered)[] days =
        [
            ("2030-05-01", true), ("2030-05-01", false), ("2030-04-30", false), ("2030-05-02", true),
            ("2031-05-02", true), ("2030-05-03", false), ("2030-05-04", true),
        ];
        foreach (var (day, offered) in days)
        {
            Today(day);
            FreeCoins.ResetDailyFreeCoinCount();
            Assert.Equal(offered, FreeCoins.IsOffered);
            while (FreeCoins.IsOffered) FreeCoins.Earn();
        }
        Assert.Equal(180, PlayerDataStore.GetCoin());
    }

    [Theory]
    [InlineData(0, 2, 5, 10)]
    [InlineData(0.5f, 5, 10, 50)]
    [InlineData(0.35f, 3, 7, 21)]
    [InlineData(1, 2, 5, 10)]
    public void The_needle_position_sets_the_coin_multiplier_of_an_ad(float needle, float times, int coins, int all)
    {
        Assert.Equal(times, FreeCoins.MultiplierAt(needle));
        Assert.Equal(all, FreeCoins.Multiply(coins, times));
        Assert.Equal(100 + all - coins, PlayerDataStore.GetCoin());
    }
}
