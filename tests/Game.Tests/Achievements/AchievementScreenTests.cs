using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class AchievementScreenTests : GameTest
{
    static List<string> Notices => [.. Scenes.Survivors.Find<AchievementNotificationController>()!.Node.Child("notices")!.Children.Select(row => row.Name)];

    [Fact]
    public void A_won_song_is_told_on_its_result_and_then_what_it_brings()
    {
        var now = 0.0;
        Clock.RealTime = () => now;
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        OpenResult();
        GameActivityCenter.Instance.PushActivity(new FinishedGameActivity(DataTransaction.Instance.matchRecorder));
        Run(0.1);
        Assert.Equal(["toll-paid"], Notices);
        Assert.True(RewardSystem.ins.HasNews);
        now = 4;
        Run(4);
        Assert.False(RewardSystem.ins.HasNews);
        Run(2.6);
        Assert.Empty(Notices);
        Assert.True(PlayerDataStore.IsAchievementCollected("toll-paid"));
    }

    [Fact]
    public void A_run_is_left_in_peace_and_many_notices_come_one_group_after_the_other()
    {
        LevelController.ins.StartGame(GameMode.FreePlay, "pay-the-crow", isTryWeek: false);
        Open(SceneNames.SCENE_GAME);
        var all = AchievementCollection.Instance.allAchievements[..4];
        Scenes.Survivors.Find<AchievementNotificationController>()!.Show(all);
        Run(0.5);
        Assert.Empty(Notices);
        Open("Test");
        Assert.Equal(all[..3].Select(achievement => achievement.id), Notices);
        Run(6.7);
        Assert.Equal([all[3].id], Notices);
    }

    [Fact]
    public void The_list_begins_with_what_was_reached_and_an_open_one_leads_to_its_song()
    {
        PlayerDataStore.IsAchievementCollected("bakers-dozen").Value = true;
        PlayerDataStore.IsAchievementCollected("on-the-sign").Value = true;
        AchievementCollection.Instance.allAchievements.Add(new GeneralAchievement { id = "nowhere", filters = [new GameModeFilter { gameMode = GameMode.EventMode }] });
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Awards"));
        Run(0.5);
        var rows = Button("toll-paid").Parent!.Children.Select(row => row.Name).ToList();
        Assert.Equal(["on-the-sign", "bakers-dozen", "toll-paid", "now-a-trio"], rows[..4]);
        Assert.DoesNotContain("nowhere", rows);
        Tap(Button("toll-paid"));
        Run(0.5);
        Assert.Equal("Pay the Crow", Scenes.FindAll<TextField>().Single().Text);
        Assert.Equal(GameMode.FreePlay, LevelController.ins.gameMode);
    }

    [Theory]
    [InlineData("vesper-counts", GameMode.StoryMode, 2)]
    [InlineData("against-the-stream", GameMode.StoryModeNoteUp, 0)]
    [InlineData("sideways-twice", GameMode.FreePlayLandscape, -1)]
    [InlineData("five-duels", GameMode.TwoRumbler, -1)]
    public void An_open_one_about_a_mode_leads_there(string id, GameMode mode, int week)
    {
        LevelController.ins.UnlockWeek(1, GameMode.StoryMode); // and so all modes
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
