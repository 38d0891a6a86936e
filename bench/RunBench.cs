using System.Diagnostics;
using System.Globalization;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Bench;

/// <summary>
/// Measures whole 75-second runs: their total time, their slowest frame, and the bytes they allocate after the start.
/// </summary>
static class RunBench
{
    const double Seconds = 75;

    public static void Run(string[] args)
    {
        Console.WriteLine("notes/s   speed   run ms (first)   slowest frame ms   bytes allocated");
        foreach (var (rate, speed) in ((double, float)[])[(4, 6.25f), (100, 6.25f), (100, 18.75f), (100, 3)])
        {
            var times = new List<double>();
            var slowest = double.PositiveInfinity;
            long allocated = 0;
            for (var round = 0; round < 10; round++)
            {
                var (run, slow, bytes) = Play(rate, speed);
                times.Add(run);
                slowest = Math.Min(slowest, slow);
                allocated = bytes;
            }
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{rate,7}   {speed,5}   {times.Min(),6:0.0} ({times[0],5:0.0})   {slowest,16:0.000}   {allocated,15}"));
        }
    }

    /// <summary>Plays one run at 60 frames per second, with a press and a release for every note.</summary>
    static (double Run, double SlowestFrame, long Bytes) Play(double notesASecond, float speed)
    {
        var notes = (int)(Seconds * notesASecond);
        var boxes = Enumerable.Range(0, notes).Select(i => new BoxBaseData
        {
            start_time = (float)(i / notesASecond), note_id = i % 4, length = i % 5 == 0 ? 0.03f : 0, mustHitSection = i % 3 > 0,
        }).ToList();
        var level = new LevelData();
        level.Init(new SongChart
        {
            Bpm = 120, OffsetSpeed = 0, NumNote = notes, Notes = boxes, Tempo = TempoTimeline.FromSections(120, []),
        });
        var field = Field.Portrait(-3.6f);
        var rules = new RunRules { StartSpeed = speed };
        var run = new Run(new Lanes(level, field, field), rules, new Health(1e9f), new PlayResult(), new NullOwner());
        run.Begin(0, Seconds);

        var slowest = 0.0;
        var next = 0;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var frame = 0; !run.IsOver; frame++)
        {
            var began = Stopwatch.GetTimestamp();
            for (; next < notes && boxes[next].start_time < frame / 60.0; next++)
            {
                var touch = new LaneTouch(boxes[next].start_time, next, LaneTouchPhase.Down, Side.Player, field.LaneX[next % 4]);
                run.Handle(touch);
                run.Handle(touch with { Phase = LaneTouchPhase.Up, Time = touch.Time + 0.005 });
            }
            run.Advance(frame / 60.0);
            slowest = Math.Max(slowest, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }
        return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, slowest, GC.GetAllocatedBytesForCurrentThread() - bytes);
    }

    sealed class NullOwner : IRunOwner
    {
        public bool TakesOver(EventTriggerType question, Note note) => false;
        public bool TryCollect(in LaneTouch touch) => false;
        public void OnRunEvent(in RunEvent runEvent) { }
    }
}
