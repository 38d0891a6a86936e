using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Economy;

public sealed class GiftTests : FreshGame
{
    static LoginBonusMaster Week => RewardSystem.ins.Gifts.Current!;
    static GachaMaster Dip => RewardSystem.ins.Dips.GetActiveMasters().Single();

    static void Today(string date) => Clock.LocalTime = () => DateTime.Parse(date, System.Globalization.CultureInfo.InvariantCulture);

    [Theory]
    [InlineData("several times a day", 1, "2030-05-01 08:00", "2030-05-01 12:00", "2030-05-01 23:59")]
    [InlineData("over midnight", 2, "2030-05-01 23:59", "2030-05-02 00:00")]
    [InlineData("after a long time", 2, "2030-05-01", "2031-01-01")]
    [InlineData("clock set back, and right again", 2, "2030-05-02", "2030-04-01", "2030-05-02")]
    [InlineData("clock set forward, and right again", 3, "2030-05-02", "2040-05-01", "2030-05-02", "2030-05-03")]
    public void Each_day_counts_once_whatever_the_clock_does(string case_, int days, params string[] visits)
    {
        foreach (var visit in visits)
        {
            Today(visit);
            Week.CalculateLoginBonusReward();
        }
        Assert.True(days == Week.DayCount, $"{case_}: {Week.DayCount}");
    }

    [Fact]
    public void Gifts_are_claimed_one_by_one_in_their_order_and_once()
    {
        for (var day = 1; day <= 3; day++)
        {
            Today($"2030-05-0{day}");
            Week.CalculateLoginBonusReward();
        }
        Week.Claim();
        Assert.Equal([LoginDayState.Claimed, LoginDayState.Claimable, LoginDayState.Claimable, LoginDayState.Upcoming], Week.days.Take(4).Select(Week.StateOf));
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
    public void An_offer_is_there_from_its_start_until_just_before_its_end(string start, string end, bool isThere)
    {
        Today("2030-05-01 12:00");
        Assert.Equal(isThere, new GachaMaster { id = "test", startTime = start, endTime = end }.IsActive);
        Assert.Equal(start == "soon" ? 1 : 0, Complaints.Count);
    }

    [Fact]
    public void A_draw_costs_its_tickets_and_gives_its_reward_in_the_same_write()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
        PlayerDataStore.GachaItemCount("ticket").Value = 19;
        Dip.listRewards.RemoveAll(entry => entry.reward != "coins-150");
        Assert.Equal("coins-150", Dip.Draw()!.Drawn.reward);
        Assert.Contains("""{"PlayerCoin":250,"gachaItem_ticket":9}""", File.ReadLines(Folder.Data.PathOf("preferences.txt")!).Last());
        Assert.Null(Dip.Draw());
        Dip.listRewards.Clear();
        PlayerDataStore.GachaItemCount("ticket").Value = 19;
        Assert.Null(Dip.Draw());
        Assert.Equal((19, 250), (Dip.Tickets, PlayerDataStore.GetCoin()));
    }

    [Fact]
    public void Nobody_pays_for_nothing()
    {
        GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = GameConfig.DISABLE_ALL;
        Dip.listRewards.ForEach(entry => entry.weight = entry.reward == "coins-10" ? 0.001f : entry.reward is "stage" or "song" ? 100 : 0);
        PlayerDataStore.GachaItemCount("ticket").Value = 20;
        Assert.Equal(["x10"], Dip.Draw()!.Received.Select(item => item.amountText));
        Dip.listRewards.RemoveAll(entry => entry.reward == "coins-10");
        Assert.Null(Dip.Draw());
        Assert.Equal((10, 110), (Dip.Tickets, PlayerDataStore.GetCoin()));
    }

    [Fact]
    public void A_named_thing_is_drawn_once()
    {
        Dip.listRewards.ForEach(entry => entry.weight = entry.reward switch { "touch-sparks" => 100, "coins-10" => 0.001f, _ => 0 });
        PlayerDataStore.GachaItemCount("ticket").Value = 20;
        Assert.Equal(["touch-sparks", "coins-10"], [Dip.Draw()!.Drawn.reward, Dip.Draw()!.Drawn.reward]);
    }

    [Fact]
    public void Of_several_dips_the_first_with_rewards_is_shown_and_makers_are_told()
    {
        var dips = new GachaMasterCollection { listGachaMaster = [new() { id = "over", endTime = "2001-01-01 00:00", listRewards = Dip.listRewards }, new() { id = "empty" }, Dip, new() { id = "late", listRewards = Dip.listRewards }] };
        Assert.Equal([Dip, Dip], [dips.Current, dips.Current]);
        Assert.Equal(2, Complaints.Count);
    }

    [Fact]
    public void Gifts_go_when_all_are_claimed()
    {
        var week = Week;
        foreach (var day in week.days) PlayerDataStore.IsLoginBonusClaimed(week.id, day.day).Value = true;
        Assert.Null(RewardSystem.ins.Gifts.Current);
        Assert.False(PlayerDataStore.IsLoginBonusClaimed("next gifts", 1));
    }

    [Fact]
    public void Rewards_are_drawn_as_often_as_they_weigh()
    {
        List<GachaRewardMaster> entries = [new() { reward = "a", weight = 1 }, new() { reward = "never" }, new() { reward = "b", weight = 3 }];
        var dice = new Dice(1);
        var drawn = Enumerable.Range(0, 4000).Select(_ => dice.Pick(entries, entry => entry.weight)!.reward).CountBy(id => id).ToDictionary();
        Assert.Equal(["a", "b"], drawn.Keys.Order());
        Assert.InRange(drawn["a"], 900, 1100);
    }

    [Fact]
    public void A_seed_decides_about_gifts_as_about_everything_else()
    {
        Assert.Equal(Draws(), Draws());

        static int[] Draws()
        {
            Dice.Common = new(7);
            RewardSystem.Reset();
            return [.. Enumerable.Range(0, 5).Select(_ => RewardSystem.ins.Dice.Int(0, 1000))];
        }
    }

    [Theory]
    [InlineData(1, 4, 1, 3)]
    [InlineData(1, 1, 0, 0)]
    [InlineData(0, 4, 0, 0)]
    public void A_won_song_brings_tickets_but_not_the_lesson(int song, int until, int least, int most)
    {
        LevelController.ins.Load();
        LevelController.ins.StartGame(GameMode.FreePlay, LevelController.ins.listSong[song].id, isTryWeek: false);
        GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG = until;
        var won = RewardSystem.ins.Dips.GrantTickets().Sum(tickets => tickets.Num);
        Assert.InRange(won, least, most);
        Assert.Equal(won, Dip.Tickets);
    }

    [Fact]
    public void Adverts_bring_coins_so_many_times_a_day()
    {
        GameConfig.NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY = 2;
        foreach (var (day, offered) in new[] { ("2030-05-01", true), ("2030-05-01", false), ("2030-04-30", false), ("2030-05-02", true), ("2031-05-02", true), ("2030-05-03", false), ("2030-05-04", true) })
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
    public void The_needle_says_how_much_more_an_advert_makes_of_coins(float needle, float times, int coins, int all)
    {
        Assert.Equal(times, FreeCoins.BoostAt(needle));
        Assert.Equal(all, FreeCoins.Multiply(coins, times));
        Assert.Equal(100 + all - coins, PlayerDataStore.GetCoin());
    }
}
