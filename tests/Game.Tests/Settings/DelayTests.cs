using System.Numerics;
using System.Text;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Settings;
using Hitline.Game.Story;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

/// <summary>Tests how the delay of a sound output is measured, and which players are asked to do so.</summary>
public sealed class DelayTests : RunTest
{
    const double Frame = 1 / 60.0, SpreadSeconds = 0.02;
    static readonly Key[] lanes = [Key.D, Key.F, Key.J, Key.K];

    double now;

    void Step()
    {
        now += Frame;
        Run();
    }

    SettingPanel OpenSettings()
    {
        var settings = SettingPanel.Build(NewNode());
        settings.Show();
        Run(0.1);
        return settings;
    }

    /// <summary>Presses keys in time with a song, with the small errors that people make.</summary>
    void PlayAlong(Func<double> heard, IEnumerable<(double Time, Key Key)> notes, double late)
    {
        var random = new Random(3);
        foreach (var (time, key) in notes)
        {
            var wide = Math.Sqrt(-2 * Math.Log(1 - random.NextDouble()));
            var wobble = SpreadSeconds * wide * Math.Cos(2 * Math.PI * random.NextDouble());
            var tap = time + late + wobble;
            while (heard() + Frame < tap) Step();
            Input.ReportKey(key, true, now + tap - heard());
            Step();
            Step();
            Input.ReportKey(key, false, now);
        }
    }

    int Sing(double late)
    {
        LevelController.ins.runSeed = 1;
        AdjustChoice = choice => choice with { endTimeCustom = 26 };
        Play("pay-the-crow");
        var notes = Game.CurrentRun.Lanes.All.Where(note => note.Side == Side.Player && note.Start < 22)
            .Select(note => (note.Start, lanes[note.Lane]));
        PlayAlong(() => Game.musicController.GetCurrentTimePlay(), [.. notes], late);
        Assert.Equal((0, true), (Game.missCount, Game.score > 0));
        return Game.score;
    }

    /// <summary>Calibrates headphones by tapping along with the song, late by the given seconds, and uses the result.</summary>
    void Calibrate(double late)
    {
        Clock.RealTime = () => now;
        OpenSettings();
        Tap(Button("headphones"));
        Tap(Button("Calibrate"));
        RunUntil(() => Scenes.FindAll<Button>().Any(button => button.Node.Name == "Start"));
        // Nothing has been measured yet
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == "Use this value");
        Press(Key.Enter);
        var level = new LevelData();
        level.Init("tutorial", new ChartSetup());
        var player = Scenes.FindAll<Audio.MusicPlayer>().Single();
        PlayAlong(player.GetTime, level.boxesOriginal.Take(32).Select(note => ((double)note.start_time, Key.Space)), late);
        Tap(Button("Use this value"));
        Assert.False(player.GetAudioSource().IsPlaying);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.09)]
    [InlineData(0.25)]
    public void Calibration_finds_the_audio_delay_and_makes_up_for_it(double late)
    {
        Calibrate(late);
        Tap(Button("Save"));
        Assert.Equal(late * 1000, SettingController.TimeNoteDelay(SettingController.Headphones), 10f);
        Assert.False(SettingController.TimeNoteDelay("").IsStored);

        var score = Sing(late);
        SettingController.CurrentAudioOutputDeviceSelected = "";
        Assert.InRange(score, Sing(0) * 0.97, int.MaxValue);
    }

    [Theory]
    [InlineData(0, "Your sound is on time. Nothing to fix.")]
    [InlineData(0.2, "ms late. We’ll wait for it.")]
    [InlineData(-0.2, "Trust your ears, not your eyes.")]
    public void Calibration_explains_the_measured_delay(double late, string explanation)
    {
        Calibrate(late);
        Assert.EndsWith(explanation, Scenes.FindAll<Label>().Single(label => label.Node.Name == "message").Text);
    }

    [Fact]
    public void Calibration_can_be_reopened_after_leaving_it_while_its_song_loads()
    {
        OpenSettings();
        Tap(Button("Calibrate"));
        Press(Key.Escape);
        Tap(MiddleOf(Button("Calibrate")) + new Vector2(60, 0)); // at the same position, it would count as a double click
        RunUntil(() => Scenes.FindAll<Button>().Any(button => button.Node.Name == "Start"));
    }

    [Theory]
    [InlineData("Calibrate")]
    [InlineData("Check")]
    public void Delay_screens_never_stay_open_after_the_settings_have_closed(string name)
    {
        OpenSettings();
        TapTogether(Button(name), Button("back"));
        Assert.NotEmpty(Scenes.FindAll<SettingPanel>());
    }

    [Fact]
    public void Calibration_reports_missing_music()
    {
        LevelController.ins.songData.listSong.Find(song => song.id == Song.TutorialId)!.hasVocal = true;
        OpenSettings();
        Tap(Button("Calibrate"));
        Run(0.2);
        ExpectErrors(1);
        Assert.Contains(Scenes.FindAll<Label>().Concat(Scenes.Persistent.FindAll<Label>()), label => label.Text == "Failed");
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name is "Start" or "Tap");
    }

    [Fact]
    public void The_delay_check_clicks_in_time_and_saves_only_confirmed_changes()
    {
        Clock.RealTime = () => now;
        OpenSettings();
        Tap(Button("headphones"));
        List<float> heard = [];
        Tap(Button("Check"));
        AudioTest.Record(heard);
        var opened = now;
        while (now < opened + 1.1) Step();
        // Skips the sound of the button
        Assert.Equal(1, heard.FindIndex(Mixer.Rate / 2, sample => Math.Abs(sample) > 0.01) / (double)Mixer.Rate, 0.03);

        Input.ReportKey(Key.Space, true, opened + 1.152);
        while (now < opened + 1.3) Step();
        Assert.Equal("150 ms", Shown("offset"));
        Tap(OnCheck("plus"));
        Assert.Equal("10 ms", Shown("value"));
        Tap(Button("Reset"));
        Assert.Equal("0 ms", Shown("value")); // the first value of these headphones
        Tap(OnCheck("minus"));
        Press(Key.Escape);
        Assert.False(SettingController.TimeNoteDelay(SettingController.Headphones).IsStored);

        Tap(Button("Check"));
        Tap(OnCheck("minus"));
        Tap(Button("Done"));
        Assert.Equal(-10, SettingController.TimeNoteDelay(SettingController.Headphones).Value);

        static Node Check() => Scenes.FindAll<SettingAdjustLatencyAudioController>().Single().Node;
        static Node OnCheck(string button) => Check().FindAll<Button>().Single(found => found.Node.Name == button).Node;
        static string Shown(string label) => Check().FindAll<Label>().Single(found => found.Node.Name == label).Text;
    }

    [Theory]
    [InlineData("", "pay-the-crow", false)]
    [InlineData(SettingController.Headphones, "tutorial", false)]
    [InlineData(SettingController.Headphones, "pay-the-crow", true)]
    public void Headphone_users_are_asked_about_delay_once_after_a_song(string output, string song, bool isAsked)
    {
        SettingController.CurrentAudioOutputDeviceSelected = output;
        EndSong(song);
        Run();
        Assert.Equal((isAsked, isAsked), (Scenes.FindAll<Dialog>().Any(), PlayerDataStore.IsLatencyDialogShown));
        if (!isAsked) return;
        Press(Key.Space); // shows the whole question, but can't skip it
        Press(Key.Space);
        Tap(Button("Yes"));
        Tap(Button("Done"));
        Press(Key.Escape);
        Press(Key.Space);
        Press(Key.Space);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);

        EndSong(song);
        Run();
        Assert.Empty(Scenes.FindAll<Dialog>());
    }

    void EndSong(string song)
    {
        var chart = SongChart.Read("test", Encoding.UTF8.GetBytes(
            """{"song":{"song":"test","bpm":120,"speed":1,"notes":[{"mustHitSection":true,"sectionNotes":[[2000,0,0]]}]}}"""));
        AdjustChoice = choice => choice with { customChart = chart, endTimeCustom = 3 };
        Play(song);
        RunUntil(() => Game.IsOver);
    }
}
