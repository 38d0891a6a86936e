using Hitline.Base;
using Hitline.Desktop.Headless;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Desktop.CommandLine;

/// <summary>Plays the run that the switches describe, using only the rules without pictures or sound, and records it.</summary>
static class HeadlessRun
{
    const double FramesPerSecond = 60;

    /// <summary>Seconds for which a song without music continues after its last note.</summary>
    const double TailSeconds = 3;

    /// <exception cref="FormatException">A song, a chart or a list of presses can't be played.</exception>
    public static int Play(Switches switches, LocalSettings settings)
    {
        Clock.LocalTime = () => HeadlessHost.StartDate;
        using var data = DataFolder.Open(switches);
        RemoteConfig.Start(settings);

        LevelController.ins.Load();
        ChosenRun.Choose(switches, isSeen: false);
        LevelController.ins.runSeed ??= 0;
        var setup = RunSetup.Of(LevelController.ins.Choice, switches.Song is null ? new() : null);
        SelectedCharacterResource.Instance.Enter(setup.Stage);
        var level = setup.LoadLevel();
        var simulator = new RunSimulator();
        var run = setup.NewRun(level, simulator);
        simulator.PowerUps = new(setup, run, level);
        if (setup.Kind.IsScripted) simulator.Script = new(setup, run, level);
        simulator.Script?.Begin();
        if (switches.Taps == "auto") run.Apply(new Effect(Buff.AutoPlay));
        var touches = ChosenRun.ReadTaps(switches.Taps, setup.Field);

        var length = MusicLength(setup) ?? level.boxes.Select(note => note.end_time).DefaultIfEmpty().Max() + TailSeconds;
        var range = setup.Range(level, length);
        RunSimulator.Play(run, range, touches, switches.Fps ?? FramesPerSecond);

        ResultSaver.Save(setup, run, run.IsLost ? RunResult.LOSE : RunResult.WIN);
        if (switches.Record is null) Console.WriteLine(run.Tally.Result);
        else Record(switches.Record, run, simulator.WrongPresses, simulator.PowerUps);
        return 0;
    }

    internal static void Record(string file, Run run, IReadOnlyList<(double Time, int Lane)> wrongPresses, PowerUps powerUps)
    {
        using var record = File.Create(file);
        RunReport.Write(record, run, DataTransaction.Instance, wrongPresses, powerUps);
    }

    static double? MusicLength(RunSetup setup)
    {
        if (!setup.Kind.HasMusic) return null;
        if (setup.Choice.customAudioClip is { Length: > 0 } customClip) return Sound.LengthOf(customClip);
        var file = setup.Stage.musicInst is { Length: > 0 } stages
            ? stages
            : $"MusicData/{setup.Music.GetInstrumentalFileName()}.mp3";
        return setup.Music.FindFile(file, setup.Difficulty) is { } found ? Sound.LengthOf(found) : null;
    }
}
