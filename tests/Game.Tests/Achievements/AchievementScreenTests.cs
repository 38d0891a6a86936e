using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Economy;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class AchievementScreenTests : GameTest
{
    static List<string> Notices
    {
        get
        {
            var list = Scenes.Persistent.Find<AchievementNotificationController>()!.Node.Child("notices")!;
            return [.. list.Children.Select(row => row.Name)];
        }
    }

    [Fact]
    public void Reward_popups_name_the_award_and_appear_after_the_result_figures()
    {
        var now = 0.0;
        AchievementCollection.Instance.allAchievements.RemoveAll(award => award.id != "toll-paid"); // others could be won as well
        Clock.RealTime = () => now;
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        OpenResult();
        GameActivityCenter.Instance.PushActivity(new FinishedGameActivity(DataTransaction.Instance.matchRecorder));
        Run(0.1);
        now = 4;
        Run(1);
        Assert.True(RewardSystem.ins.HasNews); // the score is shown first
        Run(7);
        Assert.False(RewardSystem.ins.HasNews);
        var texts = Scenes.Persistent.Find<RewardReceivedPopup>()!.Node.FindAll<Label>().Select(label => label.Text);
        Assert.Equal(["Awards", "Toll paid", "Sing “Pay the Crow” to the end. The crow gives no change.", "x10", "OK"], texts);
        Assert.Empty(Notices);
        Assert.True(PlayerDataStore.IsAchievementCollected("toll-paid"));
    }

    [Fact]
    public void Many_rewards_are_shown_on_several_pages_that_fit_on_the_screen()
    {
        Open("Test");
        var rewards = Enumerable.Range(1, 9)
            .Select(number => new RewardReceivedItem(RewardType.GET_COIN, "coin", $"x{number}", Award: "Toll paid"));
        RewardSystem.ins.Announce(rewards);
        var box = Scenes.Persistent.Find<RewardReceivedPopup>()!;
        List<string> texts = [];
        for (Run(0.8); box.IsShown; Run(0.8))
        {
            texts.AddRange(box.Node.FindAll<Label>().Select(label => label.Text).Where(text => text.StartsWith('x')));
            Assert.True(Button("OK").ToWorld(new(0, Button("OK").MakeArea().Bottom)).Y > 0);
            Tap(Button("OK"));
        }
        Assert.Equal(Enumerable.Range(1, 9).Select(number => $"x{number}"), texts);
    }

    [Fact]
    public void A_tap_right_after_the_reward_popup_appears_does_not_close_it()
    {
        Open("Test");
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"], () => { }));
        Run();
        var box = Scenes.Persistent.Find<RewardReceivedPopup>()!;
        Tap(new Vector2(10, 10));
        Assert.True(box.IsShown);
        Run(0.5);
        Tap(new Vector2(10, 10));
        Assert.False(box.IsShown);
    }

    [Fact]
    public void Starting_a_song_closes_the_reward_popup()
    {
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"], () => { }));
        Run();
        var box = Scenes.Persistent.Find<RewardReceivedPopup>()!;
        Assert.True(box.IsShown);
        Open(SceneNames.SCENE_GAME);
        Assert.False(box.IsShown);
    }

    [Fact]
    public void Rewards_are_not_shown_while_the_song_list_of_the_hub_starts_a_song()
    {
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.FreePlay);
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Play"));
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"]));
        Run(2);
        Assert.Equal((SceneNames.SCENE_GAME, true), (Scenes.Active, RewardSystem.ins.HasNews));
    }

    [Fact]
    public void Award_notices_wait_until_runs_and_ads_end_and_appear_one_by_one_with_new_modes_last()
    {
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        Open(SceneNames.SCENE_GAME);
        var all = AchievementCollection.Instance.allAchievements[..2];
        Scenes.Persistent.Find<AchievementNotificationController>()!.Show([.. ModeAchievement.All, .. all], []);
        Run(0.5);
        Assert.Empty(Notices);
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        AdsManager.ShowRewardedAd(null);
        Open("Test");
        Run(7);
        Assert.Empty(Notices); // the ad would hide them
        Run(1.5);
        Assert.Equal([all[0].id], Notices);
        Open(SceneNames.SCENE_GAME); // too soon for anyone to have read the notice
        Open("Test");
        Run(1);
        AdsManager.ShowRewardedAd(null); // this ad hides the notice, too
        Run(8.5);
        foreach (var notice in (string[])[all[0].id, all[1].id, "modes"])
        {
            Assert.Equal([notice], Notices);
            Run(5.6);
        }
    }

    [Fact]
    public void Collected_awards_are_listed_first_and_tapping_another_one_finds_its_song()
    {
        PlayerDataStore.IsAchievementCollected("bakers-dozen").Value = true;
        PlayerDataStore.IsAchievementCollected("on-the-sign").Value = true;
        AchievementCollection.Instance.allAchievements.Add(new GeneralAchievement
        {
            id = "nowhere", filters = [new GameModeFilter { gameMode = GameMode.EventMode }],
        });
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Awards"));
        Run(0.5);
        var rows = Button("toll-paid").Parent!.Children.Select(row => row.Name).ToList();
        Assert.Equal(["on-the-sign", "bakers-dozen"], rows[..2]);
        Assert.Equal(["toll-paid", "now-a-trio"], rows[2..].Where(id => id is "toll-paid" or "now-a-trio"));
        Assert.DoesNotContain("nowhere", rows);
        Tap(Button("toll-paid"));
        Run(0.5);
        Assert.Equal("Pay the Crow", Scenes.FindAll<TextField>().Single().Text);
        Assert.Equal(GameMode.FreePlay, LevelController.ins.gameMode);
        Open(SceneNames.SCENE_MODE_SELECT); // as after the song
        Assert.Equal("", Scenes.FindAll<TextField>().Single().Text);
    }

    [Theory]
    [InlineData("vesper-counts", GameMode.StoryMode, 2)]
    [InlineData("against-the-stream", GameMode.StoryModeNoteUp, 0)]
    [InlineData("sideways-twice", GameMode.FreePlayLandscape, -1)]
    [InlineData("five-duels", GameMode.TwoRumbler, -1)]
    public void Tapping_an_uncollected_award_about_a_mode_opens_that_mode(string id, GameMode mode, int week)
    {
        LevelController.ins.UnlockWeek(1, GameMode.StoryMode); // this also opens all modes
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Awards"));
        Run(0.5);
        Button(id).Get<Button>()!.Press();
        Run(2);
        Assert.Equal((mode, week), (LevelController.ins.gameMode, LevelController.ins.currentWeek));
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name is "Awards" or "toll-paid");
    }
}
