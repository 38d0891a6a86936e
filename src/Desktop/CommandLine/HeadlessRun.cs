using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.App;
using Hitline.Rules.Chart;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Desktop.CommandLine;

/// <summary>Plays the run that the switches describe, the rules alone, and records it.</summary>
static class HeadlessRun
{
    const double FramesPerSecond = 60;

    /// <summary>Where there is no music, the song goes on this long after the last note.</summary>
    const double Afterwards = 3;

    static readonly DateTime firstDay = new(2026, 1, 5, 12, 0, 0);

    /// <exception cref="FormatException">A song, a chart or a list of presses can't be played.</exception>
    public static int Play(Switches switches, LocalSettings settings)
    {
        Clock.LocalTime = () => firstDay;
        using var data = DataFolder.Open(switches);
        RemoteConfig.Start(settings);

        var setup = Choose(switches);
        var level = setup.LoadLevel(switches.Chart is { } chart ? Read(chart, () => SongChart.Read(chart, File.ReadAllBytes(chart))) : null);
        var field = Field.Portrait(SettingController.TapAreaPosition);
        var rehearsal = new Rehearsal();
        var run = setup.NewRun(level, field, field, rehearsal);
        run.Hands.LetPlayItself(Side.Player, switches.Taps == "auto");
        var touches = switches.Taps is null or "auto" or "none" ? []
            : Read(switches.Taps, () => Taps.Read(File.ReadAllText(switches.Taps), field));

        var range = setup.Range(MusicLength(setup) ?? level.boxes.Select(note => note.end_time).DefaultIfEmpty().Max() + Afterwards);
        Rehearsal.Play(run, range, touches, switches.Fps ?? FramesPerSecond);

        LevelController.ins.AddScore(run.Tally.Score, postToLeaderboard: !run.IsLost);
        HandOver.Store(run, run.IsLost ? RunResult.LOSE : RunResult.WIN);
        if (switches.Record is null) Console.WriteLine(run.Tally.Result);
        else
        {
            using var record = File.Create(switches.Record);
            RunRecord.Write(record, run, DataTransaction.Instance, rehearsal.WrongPresses);
        }
        return 0;
    }

    static RunSetup Choose(Switches switches)
    {
        var state = LevelController.ins;
        state.Load();
        if (switches.Difficulty is { } difficulty) state.gameDifficultMode = difficulty;
        state.SetGameMode(switches.Mode ?? GameMode.FreePlay);
        var dice = new Dice(switches.Seed ?? 0);
        if (switches.Song is not { } id) return RunSetup.Chosen(new()) with { Song = new Song(), Dice = dice };
        if (state.GetSong(id) is null)
            throw new FormatException($"There is no song '{id}' in this mode, only {string.Join(", ", state.listSong.Select(song => song.id))}");
        state.StartGame(state.gameMode, id, isTryWeek: false);
        return RunSetup.Chosen() with { Dice = dice };
    }

    static double? MusicLength(RunSetup setup)
    {
        var file = setup.Stage.musicInst is { Length: > 0 } own ? own : $"MusicData/{setup.Song.GetInstrumentalFileName()}.mp3";
        return Folder.Content.Has(file) ? Sound.LengthOf(Folder.Content.PathOf(file)!) : null;
    }

    static T Read<T>(string file, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (FormatException error)
        {
            throw new FormatException($"{file}: {error.Message}");
        }
    }
}
