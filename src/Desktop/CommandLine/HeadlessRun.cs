using Hitline.Base;
using Hitline.Rules.App;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Desktop.CommandLine;

/// <summary>Plays the run that the switches describe without window and sound, and records it.</summary>
public static class HeadlessRun
{
    const double FramesPerSecond = 60;

    /// <summary>Music for charts without any goes on this long after the last note.</summary>
    const double Afterwards = 3;

    /// <exception cref="FormatException">A chart or a list of presses can't be read.</exception>
    public static int Play(Switches switches)
    {
        var difficulty = switches.Difficulty ?? (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;
        var mode = switches.Mode ?? GameMode.FreePlay;
        var songId = switches.Song ?? "";
        var level = new LevelData();
        var setup = new ChartSetup { Difficulty = difficulty, Mode = mode, Dice = new Dice(switches.Seed ?? 0), StageCharts = ChartsOf(songId) };
        if (!(switches.Chart is { } file ? level.Init(SongChart.Read(file, File.ReadAllBytes(file)), setup) : level.Init(songId, setup)))
            throw new FormatException($"there is no chart for the song '{songId}'");

        var stage = new StageRules();
        var rules = new RunRules
        {
            Difficulty = difficulty,
            StartSpeed = stage.StartSpeed(difficulty, level),
            MinTimeBetweenTwoNote = stage.mapDataConfig.For(difficulty).minTimeBetweenTwoNote,
            MinTimeBetweenTwoSpecialNote = stage.mapDataConfig.For(difficulty).minTimeBetweenTwoSpecialNote,
            KeepsScore = mode != GameMode.PracticeFreePlay,
        };
        var field = Field.Portrait(GameConfig.LINE_POS_Y);
        var rehearsal = new Rehearsal();
        var result = new PlayResult { songId = songId, difficulty = difficulty };
        var run = new Run(level, rules, field, field, stage.NewHealth(difficulty), result, rehearsal);
        if (switches.Taps == "auto") run.Hands.LetPlayItself(Side.Player, true);
        var touches = switches.Taps is null or "auto" or "none" ? [] : Taps.Read(File.ReadAllText(switches.Taps), field);

        var length = level.boxes.Select(note => note.end_time).DefaultIfEmpty().Max() + Afterwards;
        Rehearsal.Play(run, new PlayRange(0, length), touches, switches.Fps ?? FramesPerSecond);

        var outcome = DataTransaction.Instance;
        var won = run.IsLost ? RunResult.LOSE : RunResult.WIN;
        HandOver.FillPlayResult(result, run.Tally, mode, isClearWeek: false, isTryWeek: false);
        HandOver.Fill(outcome, run.Tally, won);
        HandOver.GrantCoins(outcome, won, difficulty, rules.KeepsScore, songBonus: -1);
        if (switches.Record is null) Console.WriteLine(result);
        else
        {
            using var record = File.Create(switches.Record);
            RunRecord.Write(record, run, outcome, rehearsal.WrongPresses);
        }
        return 0;
    }

    static string[] ChartsOf(string song) =>
        Folder.IsPlainName(song) ? [$"Level/{song}-easy.json", $"Level/{song}.json", $"Level/{song}-hard.json", $"Level/{song}-hell.json"] : [];
}
