using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Economy;
using Hitline.Game.Events;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class GiftPanelTests : GameTest
{
    const double AdSeconds = 9;

    static Node? News => Scenes.Persistent.FindAll<Canvas>().FirstOrDefault(canvas => canvas.Node.Name == "received")?.Node;

    static string Amount => News?.FindAll<Label>().First(label => label.Node.Name == "amount").Text ?? "none";

    static string Lit => Scenes.FindAll<GachaRewardItemUI>().Single(cell => cell.Node.Child("frame")!.Active).Entry.reward;

    void DrawFiftyCoins()
    {
        PlayerDataStore.GachaItemCount("ticket").Value = 12;
        var dip = RewardSystem.ins.LuckyDips.GetActiveMasters().Single();
        dip.listRewards.ForEach(entry => entry.weight = entry.reward == "coins-50" ? 1 : 0);
        Open(SceneNames.SCENE_MODE_SELECT); // the lucky dip opens by itself
        Run(0.5);
        Tap(Button("Draw"));
    }

    [Fact]
    public void A_reward_missing_from_the_lucky_dip_ring_appears_where_the_light_stops()
    {
        RewardSystem.ins.LuckyDips.Current!.listRewards.Add(new() { reward = "tickets-10", weight = 1_000_000 });
        PlayerDataStore.GachaItemCount("ticket").Value = 12;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Draw"));
        Run(3);
        Assert.Equal("tickets-10", Lit);
    }

    void CloseNews()
    {
        Run(0.5);
        Press(Key.Escape);
        Run(0.5);
    }

    [Fact]
    public void A_double_click_on_the_reward_popup_presses_nothing_below()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"], () => { }));
        Run(0.5);
        var ok = Button("OK");
        var pressed = new List<string>();
        foreach (var button in Scenes.Root.FindAll<Button>()) button.RuntimeClick += () => pressed.Add(button.Node.Name);
        Tap(ok);
        Tap(ok);
        Assert.Empty(pressed);
        Run(0.5);
        Tap(ok);
        Assert.Single(pressed); // there is a button below
    }

    [Fact]
    public void The_hub_shows_the_daily_gift_once_and_a_press_claims_it()
    {
        (PlayerDataStore.loginBonusPopupShown, PlayerDataStore.GameLaunchCount.Value) = (false, 2);
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Claim"));
        Run();
        Assert.Equal("x10", Amount);
        CloseNews();
        Assert.Equal(("none", 110), (Amount, PlayerDataStore.GetCoin()));
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == "Claim");
        Open(SceneNames.SCENE_MODE_SELECT);
        Assert.Null(Scenes.Root.Find<LoginBonusPopup>());
    }

    [Theory]
    [InlineData(""), InlineData("Free play"), InlineData("Awards"), InlineData("settings")]
    public void The_lucky_dip_opens_by_itself_only_after_the_news_and_over_the_same_screen(string openedMeanwhile)
    {
        PlayerDataStore.GachaItemCount("ticket").Value = 12;
        Open(SceneNames.SCENE_MODE_SELECT);
        var now = Clock.Seconds;
        Clock.RealTime = () => now;
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"]), delay: 4);
        Run(0.5);
        Assert.Null(Scenes.Root.Find<GachaPopup>());
        if (openedMeanwhile.Length > 0) Tap(Button(openedMeanwhile));
        now += 4;
        Run(0.5);
        Assert.Equal(("x10", null), (Amount, Scenes.Root.Find<GachaPopup>()));
        CloseNews();
        Assert.Equal(openedMeanwhile.Length == 0, Scenes.Root.Find<GachaPopup>() is not null);
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Assert.Equal(openedMeanwhile.Length > 0, Scenes.Root.Find<GachaPopup>() is not null); // once in any case
    }

    [Fact]
    public void Claiming_the_last_daily_gift_removes_its_button()
    {
        var week = RewardSystem.ins.DailyGifts.Current!;
        PlayerDataStore.LoginDayCount(week.id).Value = week.days.Count;
        foreach (var day in week.days.SkipLast(1)) PlayerDataStore.IsLoginBonusClaimed(week.id, day.day).Value = true;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Daily gift"));
        Run(0.5);
        Tap(Button("Claim"));
        Run(0.6);
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == "Daily gift");
    }

    [Fact]
    public void A_long_list_of_daily_gifts_scrolls_to_the_one_to_claim()
    {
        var month = RewardSystem.ins.DailyGifts.Current!;
        month.days = [.. Enumerable.Range(1, 31).Select(day => new LoginBonusDayMaster { day = day, rewards = ["coins-10"] })];
        PlayerDataStore.LoginDayCount(month.id).Value = 19; // today is the 20th
        for (var day = 1; day < 20; day++) PlayerDataStore.IsLoginBonusClaimed(month.id, day).Value = true;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Daily gift"));
        Run(0.5);
        var waiting = Scenes.FindAll<LoginBonusItem>().Single(item => item.Node.Child("frame")!.Active).Node;
        Assert.Contains("20", waiting.Child("name")!.Get<Label>()!.Text);
        var days = waiting.FindAbove<ScrollView>()!;
        var offset = days.Offset;
        days.Reveal(waiting);
        Assert.Equal(offset, days.Offset); // it is already visible
        Assert.True(offset > 0);
        Tap(Button("Claim"));
        Assert.True(PlayerDataStore.IsLoginBonusClaimed(month.id, 20));
    }

    [Fact]
    public void An_empty_lucky_dip_says_that_nothing_is_left_to_win()
    {
        PlayerDataStore.GachaItemCount("ticket").Value = 12;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        RewardSystem.ins.LuckyDips.Current!.listRewards.Clear();
        Tap(Button("Draw"));
        Assert.Equal("There is nothing left to win here!", Scenes.Persistent.FindAll<Toast>().Last().Node.Find<Label>()!.Text);
    }

    [Fact]
    public void The_lucky_dip_opens_by_itself_once_and_only_after_the_daily_gift()
    {
        (PlayerDataStore.loginBonusPopupShown, PlayerDataStore.GameLaunchCount.Value) = (false, 2);
        PlayerDataStore.GachaItemCount("ticket").Value = 10;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Assert.Equal((true, false), (IsOpen<LoginBonusPopup>(), IsOpen<GachaPopup>()));
        Press(Key.Escape);
        Run(0.5);
        Assert.Equal((false, true), (IsOpen<LoginBonusPopup>(), IsOpen<GachaPopup>()));
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Assert.False(IsOpen<GachaPopup>());

        static bool IsOpen<T>() where T : class => Scenes.Root.Find<T>() is not null;
    }

    [Fact]
    public void The_lucky_dip_light_stops_at_the_drawn_reward_before_the_popup_appears()
    {
        DrawFiftyCoins();
        Tap(Button("Draw"));
        Assert.Equal(("none", 150, 2), (Amount, PlayerDataStore.GetCoin(), PlayerDataStore.GachaItemCount("ticket").Value));
        Run(2.5);
        Assert.Equal("x50", Amount);
        Assert.Equal("coins-50", Lit);
        CloseNews();
        Tap(Button("Draw"));
        Assert.Equal(150, PlayerDataStore.GetCoin());
        PlayerDataStore.GachaItemCount("ticket").Value = 10;
        Tap(Button("Draw"));
        Run(2.5);
        Assert.Equal("coins-50", Lit);
    }

    [Fact]
    public void Closing_the_lucky_dip_during_a_draw_shows_the_reward_at_once()
    {
        DrawFiftyCoins();
        Press(Key.Escape);
        Run();
        Assert.Equal("x50", Amount);
        CloseNews();
        Tap(Button("Lucky dip"));
        Assert.Equal("coins-50", Lit);
    }

    [Fact]
    public void Leaving_the_menu_during_a_draw_shows_the_reward_in_the_next_menu()
    {
        DrawFiftyCoins();
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        Open(SceneNames.SCENE_GAME);
        Run(0.5);
        Assert.Equal("none", Amount);
        Open("Test");
        Assert.Equal("x50", Amount);
    }

    [Fact]
    public void An_ad_multiplies_the_coins_of_a_run_once()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0; // the song has an award that also pays coins
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        DataTransaction.Instance = DataTransaction.Instance with { coinBonus = 10 };
        OpenResult(RunResult.WIN);
        Run(8);
        var panel = Scenes.FindAll<CoinRewardInfo>().Single();
        Tap(Button("boost"));
        Run(AdSeconds);
        Assert.Contains(PlayerDataStore.GetCoin(), (int[])[110, 120]);
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == "boost");
        Assert.Equal($"+{PlayerDataStore.GetCoin() - 90}", panel.Row.Find<Label>()!.Text);
    }

    [Fact]
    public void The_coin_multiplier_needle_soon_stops_making_sound()
    {
        AudioManager2.Instance.MusicOn(false);
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        OpenResult(RunResult.WIN);
        List<float> heard = [];
        AudioTest.Record(heard);
        Run(8);
        Assert.Contains(heard, sample => sample != 0);
        Run(4);
        heard.Clear();
        Run(4);
        Assert.DoesNotContain(heard, sample => sample != 0);
    }

    [Fact]
    public void The_coin_bar_gives_coins_for_ads_until_the_daily_limit()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        Open(SceneNames.SCENE_MODE_SELECT);
        for (var ads = 1; ads <= 2; ads++)
        {
            Run(0.5);
            Tap(Button("coins"));
            Run(0.5);
            Tap(Button("button1"));
            Run(AdSeconds);
            Assert.Equal(100 + 10 * ads, PlayerDataStore.GetCoin());
        }
        Assert.False(CommonPopup.ins!.IsShown);
        Assert.False(Button("coins").Get<Button>()!.Enabled);
        Assert.Equal("120", Scenes.FindAll<PlayerInfo>().Single().Node.Find<Label>()!.Text);
    }

    [Fact]
    public void A_collider_detector_fires_once_when_a_matching_detector_overlaps_it()
    {
        var (times, part) = (0, Scenes.Root.Canvas("test").Box("part").Sized(400, 400).Center());
        var zone = part.Box("zone").Sized(100, 100).Center();
        var counter = zone.Add(new LogicTrigger { OnTrigger = () => times++ });
        zone.Add(new UIColliderDetector { otherIDs = ["a"], triggers = [counter] });
        var other = part.Box("other").Sized(100, 100).Center(100);
        other.Add(new UIColliderDetector { myID = "a", otherIDs = [""] });
        (int X, bool IsShown, int Expected)[] steps =
            [(100, true, 0), (99, true, 1), (20, true, 1), (101, true, 1), (-50, false, 1), (-50, true, 2)];
        foreach (var (x, isShown, expected) in steps)
        {
            part.LocalScale = isShown ? Vector2.One : FadeTransition.HiddenScale;
            other.Center(x);
            Run(0.1);
            Assert.Equal(expected, times);
        }
    }
}
