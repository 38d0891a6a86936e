using System.Text;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.Story;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class TutorialTests : RunTest
{
    /// <summary>
    /// The opponent sings at 2 and 5 s, the player a single note at 3 s, two at once at 6 s and a long one at 7 s.
    /// </summary>
    const string Chart = """
        {"song":{"song":"test","bpm":120,"speed":1,"notes":[
          {"mustHitSection":false,"sectionNotes":[[2000,0,0],[5000,1,0]]},
          {"mustHitSection":true,"sectionNotes":[[3000,0,0],[6000,1,0],[6000,3,0],[7000,2,1000]]}]}}
        """;

    Node Hints => Game.Node.Child("tutorial")!;
    List<Node> Hands => [.. Hints.Children.Where(hint => hint.Name == "tutorial-hand")];

    void Begin(GameMode mode = GameMode.FreePlay, bool isFirstLaunch = true)
    {
        PlayerDataStore.isTutorialRun = isFirstLaunch;
        var chart = SongChart.Read("test", Encoding.UTF8.GetBytes(Chart));
        AdjustChoice = choice => choice with { customChart = chart, endTimeCustom = 12 };
        Play(mode: mode);
    }

    /// <summary>Waits for the next hints and returns their names.</summary>
    string Next()
    {
        RunUntil(() => Game.gameState == GameState.PAUSE_TUTORIAL, 20);
        Run();
        return string.Join(' ', Hints.Children.Select(hint => hint.Name.Replace("tutorial-", "")));
    }

    void PressWhatIsPointedAt() => Tap(Hands[0].Position);

    void CloseBox()
    {
        Press(Key.Enter); // shows the whole line
        Press(Key.Enter);
    }

    [Theory]
    [InlineData(GameMode.StoryMode, false, true)]
    [InlineData(GameMode.FreePlay, true, true)]
    [InlineData(GameMode.FreePlay, false, false)]
    public void The_tutorial_gives_hints_in_the_story_and_on_the_first_launch(GameMode mode, bool isFirstLaunch, bool isGuided)
    {
        Begin(mode, isFirstLaunch);
        Assert.Equal(isGuided, Game.Node.Get<TutorialController>() is not null);
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.J)]
    public void The_tutorial_pauses_for_each_new_kind_of_note_and_resumes_in_time(Key closing)
    {
        Begin();
        Assert.Equal("shade caption hand", Next());
        Assert.Equal(3, Game.CurrentRun.Now, 4);
        Assert.False(Game.CurrentRun.Shows(Game.CurrentRun.Lanes.All[0])); // the opponent's notes appear later
        Run(1);
        Assert.Single(Hands);
        PressWhatIsPointedAt();
        Assert.Equal((GameState.PLAYING, 0, JudgementKind.PERFECT),
            (Game.gameState, Hints.Children.Count, Game.CurrentRun.Lanes.All[1].Judgement));
        Run(0.5);
        Assert.Equal(Game.musicController.GetCurrentTimePlay(), Game.CurrentRun.Now, 0.02);

        Assert.Equal("shade opponent-note warning", Next());
        Assert.Equal(1.5 / Game.CurrentRun.Lanes.Speed, 5 - Game.CurrentRun.Now, 4);
        CloseBox();

        // Two notes at the same time get a hand each, and both hands disappear
        Assert.Equal("hand hand", Next());
        PressWhatIsPointedAt();
        Assert.Equal("hand", Next());
        PressWhatIsPointedAt();
        Assert.Empty(Hints.Children);

        // A long note is explained before it can be touched, so that players who press at once see the explanation, too
        Assert.Equal("shade long-note", Next());
        Press(closing);
        Run(4);
        Assert.Equal(GameState.PAUSE_TUTORIAL, Game.gameState);
        Press(closing);
        Assert.Equal("hand", Next());
        Run(1);
        Assert.Equal(7, Game.CurrentRun.Now, 4);
        Input.ReportKey(Key.J, true, Base.Clock.Seconds);
        Run();
        Assert.Equal((GameState.PLAYING, 0), (Game.gameState, Hints.Children.Count));
        Run(1.5);
        Assert.Equal((JudgementKind.PERFECT, NoteState.Played),
            (Game.CurrentRun.Lanes.All[^1].Judgement, Game.CurrentRun.Lanes.All[^1].State));
        Input.ReportKey(Key.J, false, Base.Clock.Seconds);
    }

    [Fact]
    public void Wrong_presses_before_the_first_hit_are_not_counted()
    {
        Begin();
        RunUntil(() => Game.CurrentRun.Now > 2.7);
        var health = Game.CurrentRun.Health.Current;
        for (var i = 0; i < 20; i++) Press(Key.K);
        Assert.Equal((0, health, "shade caption hand"), (Game.missCount, Game.CurrentRun.Health.Current, Next()));
        PressWhatIsPointedAt();
        Next();
        CloseBox();
        RunUntil(() => Game.CurrentRun.Now > 5.6);
        Press(Key.D);
        Assert.Equal(1, Game.missCount);
    }

    [Fact]
    public void Disabled_opponent_notes_are_neither_shown_nor_explained()
    {
        SettingController.isDisplayOpNote.Value = false;
        Begin();
        Next();
        PressWhatIsPointedAt();
        Assert.Equal("hand hand", Next());
        Assert.False(Game.CurrentRun.Shows(Game.CurrentRun.Lanes.All[2]));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, true)]
    [InlineData(GameMode.StoryMode, false)]
    public void Skipping_the_tutorial_earns_nothing_and_keeps_it_as_the_first_story_song(GameMode mode, bool isFirstLaunch)
    {
        Begin(mode, isFirstLaunch);
        var coins = PlayerDataStore.GetCoin();
        RunUntil(() => Game.isPlaying);
        Tap(Button("Skip tutorial"));
        Run(1.5);
        var level = LevelController.ins;
        Assert.Equal((isFirstLaunch ? SceneNames.SCENE_MODE_SELECT : SceneNames.SCENE_GAME, coins),
            (Scenes.Active, PlayerDataStore.GetCoin()));
        Assert.Equal(0, level.GetHighScore(level.Choice, 0, ""));
        level.SetGameMode(GameMode.StoryMode);
        Assert.Equal("tutorial", level.FirstToPlay(0)!.id);
        Begin(GameMode.StoryMode, isFirstLaunch: false);
        Assert.False(Game.Setup.HasLesson);
    }

    [Fact]
    public void The_first_wrong_press_is_explained_unless_a_hint_is_already_waiting()
    {
        Begin();
        Next();
        PressWhatIsPointedAt();
        Next();
        CloseBox();
        Next();
        Press(Key.J);
        Assert.Equal((1, "hand hand"), (Game.missCount, Next()));
        PressWhatIsPointedAt();
        PressWhatIsPointedAt();
        RunUntil(() => Game.CurrentRun.Now > 6.6);
        Press(Key.D);
        Assert.Equal("shade wrong-tap warning", Next());
        var (misses, health) = (Game.missCount, Game.CurrentRun.Health.Current);
        var text = Hints.Find<Dialog>()!.dialogText;
        while (text.ShownCount < text.Letters) Press(Key.D); // players who keep pressing still have time to read it
        Run(0.5);
        Press(Key.D);
        Assert.Equal("shade wrong-tap warning", Next());
        Run(1);
        Press(Key.K);
        Assert.Equal((GameState.PLAYING, 0), (Game.gameState, Hints.Children.Count));
        Assert.Equal((misses, health), (Game.missCount, Game.CurrentRun.Health.Current));
    }

    [Fact]
    public void The_tutorial_cannot_be_lost()
    {
        Begin();
        Game.CurrentRun.Health.Decrease(1000, 0);
        Run(0.5);
        Assert.Equal((GameState.PLAYING, 1), (Game.gameState, Game.CurrentRun.Health.Current));
    }

    [Fact]
    public void Presses_on_the_pause_screen_do_not_affect_the_hints_behind_it()
    {
        Begin();
        Next();
        Press(Key.Escape);
        Press(Key.D); // the note that the hand points at
        Press(Key.K);
        Press(Key.Escape);
        Assert.Equal((GameState.PAUSE_TUTORIAL, 1, 0), (Game.gameState, Hands.Count, Game.missCount));
        PressWhatIsPointedAt();
        Next();
        Press(Key.Escape);
        Press(Key.Space);
        Press(Key.Space);
        Press(Key.Escape);
        Assert.Equal((GameState.PAUSE_TUTORIAL, 3), (Game.gameState, Hints.Children.Count));
        CloseBox();
        Assert.Equal((GameState.PLAYING, 0), (Game.gameState, Hints.Children.Count));
    }

    [Fact]
    public void Closing_a_hint_together_with_pressing_Escape_still_lets_the_song_resume()
    {
        Begin();
        Next();
        PressWhatIsPointedAt();
        Next();
        Press(Key.Enter);
        var next = MiddleOf(Button("Next"));
        Input.ReportTouch(1, next, TouchPhase.Began, Base.Clock.Seconds);
        Press(Key.Escape); // in the same frame
        Input.ReportTouch(1, next, TouchPhase.Ended, Base.Clock.Seconds);
        Run();
        Assert.Equal((true, 3), (Ui.pause.Node.Active, Hints.Children.Count));
        Press(Key.Escape);
        Tap(Button("Next"));
        RunUntil(() => Game.isPlaying, 5);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void Changing_the_hit_line_or_delay_during_a_hint_keeps_its_note_playable(int line)
    {
        Begin();
        Next();
        Press(Key.Escape);
        SettingController.TapAreaPositionSetting.Value = line;
        SettingController.TimeNoteDelay("").Value = 400;
        Game.ApplySettings();
        Press(Key.Escape);
        Assert.Equal(Game.mainCamera.WorldToScreen(new(0, Game.Layout.HitLineY)).Y, Hands[0].Position.Y, 0.01);
        Assert.Equal(line == 0, Hands[0].Child("key")!.Active); // a low hit line leaves no room for the lanes' own key labels
        var topOfKeys = Game.mainCamera.WorldToScreen(new(0, Game.Layout.KeysY + 0.2f));
        var caption = Hints.Child("tutorial-caption")!.Area!;
        Assert.False(caption.Contains(topOfKeys));
        Assert.False(caption.Contains(MiddleOf(Hands[0].Child("hand")!)));
        PressWhatIsPointedAt();
        Assert.Equal((GameState.PLAYING, JudgementKind.PERFECT), (Game.gameState, Game.CurrentRun.Lanes.All[1].Judgement));
        Run(0.5);
        Assert.Equal(Game.musicController.GetCurrentTimePlay(), Game.CurrentRun.Now + 0.4, 0.02);
    }

    [Fact]
    public void Auto_play_started_during_a_hint_leaves_the_hinted_note_to_the_player()
    {
        var players = SelectedCharacterResource.Instance.players;
        players.Use(players.Resources.First(choice => choice.id == "corvan"));
        Begin(GameMode.StoryMode, isFirstLaunch: false);
        Next();
        var skill = Button("Auto Play");
        Tap(skill.ToWorld(new(0, skill.MakeArea().Top - 10))); // just below it is the button that skips the lesson
        Assert.Equal("shade caption hand", Next());
        PressWhatIsPointedAt();
        Assert.Equal((GameState.PLAYING, 0), (Game.gameState, Hints.Children.Count));
    }

    [Fact]
    public void Losing_the_run_during_a_hint_hides_all_hints()
    {
        Begin();
        Next();
        PressWhatIsPointedAt();
        Next();
        CloseBox();
        Next();
        Game.CurrentRun.Finish(lost: true);
        Run(0.5);
        Assert.Equal((GameState.GAME_OVER, 0), (Game.gameState, Hints.Children.Count));
    }

    [Theory]
    [InlineData(true, "TutorialWinDialogCanvas")]
    [InlineData(false, "TutorialLoseDialogCanvas")]
    public void The_tutorial_of_the_first_launch_ends_with_a_dialog_and_leads_to_the_hub(bool isWon, string farewell)
    {
        Begin();
        if (isWon) Game.SeekToTime(11.5f);
        else Game.CurrentRun.Finish(lost: true); // as if the stage had ended it
        RunUntil(() => Scenes.Root.Child(farewell) is not null, 10);
        Assert.Equal((true, false), (Scenes.Root.Child(farewell)!.Find<Dialog>()!.IsActive, PlayerDataStore.isTutorialRun));
        CloseBox();
        Run(1);
        Assert.Equal(SceneNames.SCENE_MODE_SELECT, Scenes.Active);
    }
}
