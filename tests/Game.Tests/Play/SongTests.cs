using System.Numerics;
using System.Text;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Plays songs in their scene with real touches, on a clock that advances with the frames.</summary>
public sealed class SongTests : RunTest
{
    const string Chart = """
        {"song":{"song":"test","bpm":120,"speed":1,"notes":[
          {"mustHitSection":true,"sectionNotes":[[2000,0,0],[3000,1,0],[4000,2,0],[5000,3,1000],[7000,0,0]]}]}}
        """;

    double now;

    Run Playing => Game.CurrentRun;

    void Begin(string song = "night-market")
    {
        Clock.RealTime = () => now;
        var chart = SongChart.Read("test", Encoding.UTF8.GetBytes(Chart));
        AdjustChoice = choice => choice with { customChart = chart, endTimeCustom = 9 };
        LevelController.ins.runSeed = 1;
        OpenSong(song);
    }

    void Step()
    {
        now += 1 / 60.0;
        Run();
    }

    void StepUntil(Func<bool> come, double most = 30)
    {
        for (var end = now + most; !come(); Step()) Assert.True(now < end, $"The condition was not met within {most} s");
    }

    static void Touch(Vector2 at, TouchPhase phase, double time) => Input.ReportTouch(5, at, phase, time);

    [Fact]
    public void A_press_is_judged_by_its_own_time_even_between_two_frames()
    {
        Begin();
        StepUntil(() => Playing.Now > 1.99);
        var early = 0.004; // between two frames
        Touch(new(137, 269), TouchPhase.Began, now + early);
        var note = Playing.Lanes.All[0];
        var expected = (Playing.Now + early - 2) * 1000;
        Step();
        Assert.Equal((NoteState.Played, JudgementKind.PERFECT), (note.State, note.Judgement));
        Assert.Equal(expected, note.LateMs, 0.02);
        Assert.True(TapArea.Node.Child("left/pressed")!.Get<SpriteView>()!.Color.A > 0.9f);
        Assert.Equal(1, Game.combo);
    }

    [Theory]
    [InlineData(Key.F)]
    [InlineData(Key.Down)]
    [InlineData(Key.None)]
    public void Lanes_respond_to_letter_keys_arrow_keys_and_touches(Key key)
    {
        Begin();
        StepUntil(() => Playing.Now > 2.98);
        if (key == Key.None) Touch(new(406, 500), TouchPhase.Began, now);
        else Input.ReportKey(key, true, now);
        Step();
        Assert.Equal(NoteState.Played, Playing.Lanes.All[1].State);
    }

    [Fact]
    public void A_hold_note_lights_its_lane_until_the_key_is_released()
    {
        Begin();
        StepUntil(() => Playing.Now > 5);
        Input.ReportKey(Key.K, true, now);
        for (var i = 0; i < 30; i++) Step();
        var note = Playing.Lanes.All[3];
        Assert.Equal(NoteState.Held, note.State);
        Assert.Equal(Game.Layout.HitLineY, Game.LaneFeedback!.BoxOf(note)!.boxPosition.Y, 0.001f);
        var glow = Game.Feedback.Field.Child("lanes/right")!.Get<SpriteView>()!;
        Assert.Equal(0.09f, glow.Color.A, 0.001f);

        Input.ReportKey(Key.K, false, now);
        for (var i = 0; i < 10; i++) Step();
        Assert.Equal((NoteState.Played, 0f), (note.State, glow.Color.A));
        Assert.InRange(note.HeldLength / note.Size, 0.45f, 0.55f);
    }

    [Fact]
    public void Notes_stay_in_sync_with_the_music_after_a_pause_a_skip_and_a_hit_line_change()
    {
        Begin();
        StepUntil(() => Playing.Now > 1);
        AssertTogether();

        Game.PauseGame();
        for (var i = 0; i < 60; i++) Step();
        var stopped = Playing.Now;
        SettingController.TapAreaPositionSetting.Value = 2;
        Game.ApplySettings();
        Game.ResumeGame();
        StepUntil(() => Game.isPlaying);
        Assert.Equal(stopped, Playing.Now, 0.02);
        for (var i = 0; i < 30; i++) Step();
        AssertTogether();
        Assert.Equal(-2, Game.Layout.PositionOf(Side.Player, 0, 0).Y);

        Game.SkipTime(3);
        for (var i = 0; i < 30; i++) Step();
        Assert.True(Playing.Now > stopped + 3);
        AssertTogether();

        void AssertTogether() => Assert.Equal(Game.musicController.GetCurrentTimePlay(), Playing.Now, 0.001);
    }

    [Fact]
    public void A_song_without_notes_shows_a_popup_and_does_not_start()
    {
        var chart = SongChart.Read("test", """{"song":{"bpm":120,"notes":[]}}"""u8.ToArray());
        AdjustChoice = choice => choice with { customChart = chart };
        OpenSong();
        RunUntil(() => CommonPopup.ins!.IsShown, 10);
        Run(2);
        Assert.False(Game.isPlaying);
    }

    [Fact]
    public void Playing_a_song_to_its_end_leads_to_its_result()
    {
        Begin();
        Game.AutoPlay();
        StepUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);
        var outcome = DataTransaction.Instance;
        Assert.Equal((RunResult.WIN, 5, "SFC"),
            (outcome.gameResult, outcome.matchRecorder.perfectCount, outcome.ratingFC));
        Assert.Null(GameController.THIS);
    }

    [Fact]
    public void A_lost_song_can_be_continued_with_a_revival_or_given_up()
    {
        Begin();
        StepUntil(() => Playing.Now > 3.5);
        Playing.Health.TakeDamage(100);
        Step();
        Assert.Equal(GameState.GAME_OVER, Game.gameState);
        var lostAt = Playing.Now;
        Game.Revival(half: true);
        Assert.Equal(Playing.Health.Max / 2, Playing.Health.Current);
        StepUntil(() => Game.isPlaying && Playing.Now > lostAt);
        Assert.Equal(Game.musicController.GetCurrentTimePlay(), Playing.Now, 0.001);

        Game.gameOver();
        Game.gameOver();
        StepUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);
        Assert.Equal(RunResult.LOSE, DataTransaction.Instance.gameResult);
    }

    [Fact]
    public void A_song_with_missing_music_shows_an_error_and_returns_to_the_menu()
    {
        LevelController.ins.listSong[0].id = LevelController.ins.listSong[0].fileId = "nowhere";
        Begin("nowhere");
        StepUntil(() => CommonPopup.ins!.IsShown);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text.StartsWith("Something in this song is missing"));
        Assert.True(Game.isPreparing);
        ExpectErrors(1);
        Run(0.4);
        Tap(Button("button1"));
        StepUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT);
    }
}
