using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.Results;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class WeekClearTests : GameTest
{
    static LevelController Level => LevelController.ins;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Clearing_a_week_pays_once_and_unlocks_the_next_unless_it_was_a_trial(bool isTry)
    {
        Prefs.Open(Folder.Data);
        GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0; // the song has an award that also pays coins
        var last = Level.GetWeekSong(0).Last(song => !song.isFreePlayOnly);
        Level.currentWeek = 0;
        Level.StartGame(GameMode.StoryMode, last.id, isTry);
        Open(LevelController.GetSceneGameName());
        var coins = PlayerDataStore.GetCoin();
        var bonus = Level.GetCoinBonusWhenClearWeek(Level.Choice);

        GameController.THIS!.Ending.EndSong();
        coins += bonus + DataTransaction.Instance.coinBonus;
        Assert.True(bonus > 0 && DataTransaction.Instance.coinBonus > 0);
        AssertEarned();
        Prefs.Open(Folder.Data); // as if the game had been closed right then
        AssertEarned();

        for (var i = 0; i < 20 && Scenes.Active != SceneNames.SCENE_GAME_RESULT; i++) Run(1);
        var flow = GameResultSceneController.ins!;
        flow.OnBtnNextClick();
        Run(4);
        Assert.True(flow.gWeekClear!.Active && !flow.gGameResult.Active);
        Assert.Equal(!isTry, flow.gWeekClear.Child("new week")!.Active);
        Assert.Equal(!isTry, Scenes.FindAll<Character>().Any(singer => singer.Id == "mosslin")); // who sings in the new week

        flow.OnBtnClearWeekClick();
        flow.OnBtnClearWeekClick();
        Run(1);
        AssertEarned();

        void AssertEarned() => Assert.Equal((coins, !isTry, !isTry), (PlayerDataStore.GetCoin(),
            PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, "w0"), Level.IsWeekUnlocked(GameMode.StoryMode, 1)));
    }

    [Fact]
    public void The_continue_button_names_the_encore()
    {
        Level.StartGame(GameMode.StoryMode, "last-lantern", isTryWeek: false);
        Open(LevelController.GetSceneGameName());
        Level.ChangeListSongWeek("w4:five-oars,last-lantern,faster-ferryman");
        GameController.THIS!.Ending.GoToResultScreen(RunResult.WIN);
        Run(1);
        GameResultSceneController.ins!.OnBtnNextClick();
        Run(0.5);
        Assert.Equal("Faster, Ferryman!", Button("Continue").Child("content/leads to")!.Get<Label>()!.Text);
    }

    [Theory]
    [InlineData("Play again", GameMode.StoryMode)]
    [InlineData("Practice", GameMode.PracticeFreePlay)]
    public void A_song_can_be_replayed_after_its_stage_removed_it_from_the_song_list(string way, GameMode mode)
    {
        Level.StartGame(GameMode.StoryMode, "pay-the-crow", isTryWeek: false);
        Open(LevelController.GetSceneGameName());
        Level.ChangeListSongWeek("all:pinch");
        GameController.THIS!.Ending.GoToResultScreen(RunResult.LOSE);
        Run(1);
        Tap(Button(way));
        Run(4);
        Assert.Equal((SceneNames.SCENE_GAME, "pay-the-crow", mode), (Scenes.Active, Level.Choice.Song.id, Level.gameMode));
    }

    [Fact]
    public void After_clearing_a_week_the_story_menu_offers_the_next_one()
    {
        Level.StartGame(GameMode.StoryMode, "pay-the-crow", isTryWeek: false);
        Open(LevelController.GetSceneGameName());
        GameController.THIS!.Ending.GoToResultScreen(RunResult.WIN);
        Run(1);
        GameResultSceneController.ins!.OnBtnHomeClick();
        Run(1);
        ModeSelectController.ins!.OpenSubScreen("StoryMode");
        Run();
        Assert.Equal(1, Level.currentWeek);
    }
}
