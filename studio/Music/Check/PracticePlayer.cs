using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Studio.Music.Check;

/// <summary>
/// A simulated player, judged by the game's own rules. The more taps per second a chart has beyond the player's pace, the less
/// accurate the taps are and the more often they hit a wrong lane.
/// </summary>
/// <param name="pace">Taps per second that the player can follow with ease.</param>
/// <param name="random">Source of the player's mistakes; null for a flawless player.</param>
public sealed class PracticePlayer(double pace, Random? random) : IRunOwner
{
    const double Tail = 3.0; // seconds that a run lasts beyond its last note
    static readonly Field Field = Field.Portrait(-3.6f);

    double strain, lastTap = double.NegativeInfinity;

    public readonly record struct Result(bool Survives, double Accuracy);

    public static Result Play(SongChart chart, Difficulty difficulty, double pace, int seed) =>
        new PracticePlayer(pace, new Random(seed)).Play(chart, difficulty);

    public static Result PlayFlawlessly(SongChart chart, Difficulty difficulty) =>
        new PracticePlayer(1, null).Play(chart, difficulty);

    Result Play(SongChart chart, Difficulty difficulty)
    {
        var level = new LevelData();
        level.Init(chart);
        var setup = new RunSetup(new(new(), gameDifficultMode: difficulty), new());
        var run = setup.NewRun(level, this, _ => Field);
        run.Begin(0, chart.Notes[^1].end_time + Tail);
        foreach (var touch in Touches(chart)) run.Handle(touch);
        run.Advance(run.End);
        return new(!run.IsLost, run.Tally.Accuracy);
    }

    /// <summary>Returns the slowest pace at which most runs succeed. It tells how hard a chart is.</summary>
    public static double PaceFor(SongChart chart, Difficulty difficulty)
    {
        const double Enough = 85.0;
        const int Runs = 15;
        double slow = 0.2, fast = 12;
        while (fast - slow > 0.02)
        {
            var pace = (slow + fast) / 2;
            var runs = Enumerable.Range(0, Runs).Select(seed => Play(chart, difficulty, pace, seed));
            if (runs.Count(run => run.Survives && run.Accuracy >= Enough) > Runs / 2) fast = pace;
            else slow = pace;
        }
        return fast;
    }

    /// <summary>Returns all touches of a song, in order of time.</summary>
    IEnumerable<LaneTouch> Touches(SongChart chart) => chart.Notes
        .Where(note => note.mustHitSection && note.note_tag == "")
        .SelectMany(note => Tap(note.start_time, note.length, note.Lane))
        .OrderBy(touch => touch.Time);

    LaneTouch[] Tap(double time, double length, int lane)
    {
        const double Recovery = 1.2, MinTouch = 0.05; // seconds: how long the hands take to recover, and the shortest touch
        strain = strain * Math.Exp(-(time - lastTap) / Recovery) + 1 / (Recovery * pace);
        lastTap = time;

        var late = 0.0;
        if (random != null)
        {
            late = Normal(random) * (0.028 + 0.030 * strain * strain);
            var slips = random.NextDouble() < 0.008 + 0.05 * Math.Max(0, strain - 0.6);
            if (slips) lane = lane == 0 ? 1 : lane - 1;
        }
        var x = Field.LaneX[lane];
        return
        [
            new(time + late, lane, LaneTouchPhase.Down, Side.Player, x),
            new(time + late + Math.Max(MinTouch, length), lane, LaneTouchPhase.Up, Side.Player, x),
        ];
    }

    static double Normal(Random random) =>
        Math.Sqrt(-2 * Math.Log(1 - random.NextDouble())) * Math.Cos(2 * Math.PI * random.NextDouble());

    // What notes with a tag do is up to the stage, so here they are neither hit nor missed.
    bool IRunOwner.TakesOver(EventTriggerType question, Note note) => note.Data.note_tag != "";
    bool IRunOwner.TryCollect(in LaneTouch touch) => false;
    void IRunOwner.OnRunEvent(in RunEvent runEvent) { }
}
