using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Tests;

public sealed class PauseTests : RunTest
{
    [Theory]
    [InlineData(0)] // while the music loads or the count-in runs
    [InlineData(1)]
    [InlineData(5)]
    public void Escape_pauses_and_resumes_the_run_at_any_moment(double after)
    {
        OpenSong();
        Run(after);
        Press(Key.Escape);
        Assert.Equal((true, GameState.PAUSE, 0f), (Ui.pause.Node.Active, Game.gameState, GameTime.Scale));
        var (song, shown) = (Game.CurrentRun.Now, GameTime.Now);
        Run(3);
        Assert.Equal((song, shown), (Game.CurrentRun.Now, GameTime.Now));
        Press(Key.Escape);
        Assert.Equal((false, 1f), (Ui.pause.Node.Active, GameTime.Scale));
        RunUntil(() => Game.isPlaying, 5);
        RunUntil(() => Game.CurrentRun.Now > song + 0.5, 5);
    }

    [Fact]
    public void Several_presses_at_once_leave_the_paused_run_only_once()
    {
        Play();
        var loads = 0;
        Scenes.Loaded += _ => loads++;
        Ui.pause.Open();
        Ui.pause.Open();
        Ui.pause.OnBtnReplayClick();
        Ui.pause.Exit();
        Ui.pause.Continue();
        Press(Key.Escape);
        Run(1);
        Assert.Equal((1, SceneNames.SCENE_GAME, 1f), (loads, Scenes.Active, GameTime.Scale));
        Assert.NotEqual(Game, Hitline.Game.Play.GameController.THIS);
    }

    [Theory]
    [InlineData("tutorial", "Skip tutorial")]
    [InlineData("wingbeat", "pause")]
    [InlineData("wingbeat", "pause/Continue")]
    [InlineData("wingbeat", "pause/Leave song")]
    [InlineData("wingbeat", "pause/Restart week")]
    [InlineData("wingbeat", "pause/Restart week/button1")]
    [InlineData("wingbeat", "Give up")]
    [InlineData("heavy-lid", "Skip")] // its singers talk first
    [InlineData("without music", "button1")]
    public void Pressing_Escape_together_with_another_button_never_leaves_the_run_stuck(string song, string presses)
    {
        var isFirst = Rules.Storage.PlayerDataStore.isTutorialRun = song == "tutorial";
        if (song == "without music") AdjustChoice = choice => choice with { customAudioClip = "missing.ogg" };
        var mode = isFirst ? GameMode.FreePlay : GameMode.StoryMode;
        OpenSong(song == "without music" ? "wingbeat" : song, mode, talks: presses == "Skip");
        if (presses == "Give up") LoseAllHealth();
        if (song == "without music") Ui.pause.Open(); // before the game notices that the music is missing
        foreach (var name in presses.Split('/'))
        {
            RunUntil(() => Scenes.FindAll<Button>().Any(button => button.Node.Name == name && UIInput.IsReachable(button)), 20);
            if (presses.EndsWith(name)) TapWith(Key.Escape, Button(name));
            else Tap(Button(name));
        }
        if (song == "without music") ExpectErrors(1);
        Run(2);
        if (GameTime.Scale == 0) Press(Key.Escape);
        if (presses == "Skip") Tap(Button(presses)); // Escape has cancelled the first press
        RunUntil(() => Hitline.Game.Play.GameController.THIS != Game || Game.isPlaying, 10);
    }

    [Fact]
    public void Losing_the_window_focus_pauses_a_run_unless_it_is_already_lost()
    {
        Play();
        Loop.Suspend();
        Loop.Resume();
        Assert.True(Ui.pause.Node.Active);
        Ui.pause.Continue();
        RunUntil(() => Game.isPlaying, 5);
        LoseAllHealth();
        Press(Key.Escape);
        Ui.pause.Open();
        Assert.False(Ui.pause.Node.Active);
    }

    [Fact]
    public void Settings_opened_from_the_pause_menu_close_first_and_apply_at_once()
    {
        Play();
        Press(Key.Escape);
        TapTogether(Ui.pause.Node.Child("panel/Settings")!, Button("Continue"));
        var settings = Scenes.Root.Find<Settings.SettingPanel>()!;
        Assert.Equal((true, true), (settings.Node.Active, Ui.pause.Node.Active));
        Rules.Settings.SettingController.IsShowHUD.Value = false;
        Rules.Settings.SettingController.SetLanguage("ru");
        Press(Key.Escape);
        Assert.EndsWith(" | Обычно", Ui.pause.Node.Child("panel/song")!.Get<Label>()!.Text);
        Assert.Equal((false, true), (settings.Node.Active, Ui.pause.Node.Active));
        Assert.Equal((false, false), (Ui.healthBar.Node.Active, Ui.textInfo.Node.Active));
    }
}
