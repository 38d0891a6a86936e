using System.Diagnostics;
using System.Globalization;
using System.Text;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Bench;

/// <summary>Measures how long it takes to turn a chart file into playable notes, in milliseconds, by number of notes.</summary>
static class ChartBench
{
    public static void Run(string[] args)
    {
        Console.WriteLine("notes     sections ms: first, second, best    track ms: first, second, best    all at one moment ms: best");
        foreach (var count in (int[])[2_000, SongChart.MaxNotes])
        {
            var sections = Time(Sections(count, 120));
            var track = Time(Track(count, 120));
            var crowd = Time(Sections(count, 0));
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{count,7}   {sections[0],10:0.0}{sections[1],10:0.0}{sections.Min(),10:0.0}"
                + $"    {track[0],10:0.0}{track[1],10:0.0}{track.Min(),10:0.0}    {crowd.Min(),10:0.0}"));
        }
    }

    static List<double> Time(byte[] text)
    {
        var times = new List<double>();
        for (var round = 0; round < 15; round++)
        {
            var watch = Stopwatch.StartNew();
            var level = new LevelData();
            level.Init(SongChart.Read("bench", text), new ChartSetup { Difficulty = Difficulty.normal });
            level.CalculateOffsetSortingOrderForEachNote(6.25f);
            times.Add(watch.Elapsed.TotalMilliseconds);
        }
        return times;
    }

    /// <param name="gap">Milliseconds between two notes.</param>
    public static byte[] Sections(int notes, int gap)
    {
        var text = new StringBuilder("""{"song":{"bpm":120,"speed":1.2,"notes":[""");
        for (var i = 0; i < notes; i++)
        {
            if (i % 16 == 0)
            {
                var side = i % 32 == 0 ? "true" : "false";
                text.Append(i == 0 ? "" : "]},");
                text.Append($$"""{"mustHitSection":{{side}},"sectionBeats":4,"sectionNotes":[""");
            }
            var hold = i % 5 == 0 ? 250 : 0;
            text.Append(i % 16 == 0 ? "" : ",");
            text.Append(CultureInfo.InvariantCulture, $"[{i * gap}.25,{i % 8},{hold},\"\",{60 + i % 12}]");
        }
        return Encoding.UTF8.GetBytes(text.Append("]}]}}").ToString());
    }

    static byte[] Track(int notes, int gap)
    {
        var text = new StringBuilder("""{"bpm":120,"num_note":1,"track_1":[{"notes":[""");
        for (var i = 0; i < notes; i++)
        {
            var side = i % 3 == 0 ? "true" : "false";
            text.Append(i == 0 ? "" : ",");
            text.Append(CultureInfo.InvariantCulture, $$"""
                [{"note_id":{{i % 8}},"mustHitSection":{{side}},"note_tag":"","length":0.25,
                "start_time":{{i * gap / 1000.0}},"midi":64}]
                """);
        }
        return Encoding.UTF8.GetBytes(text.Append("]}]}").ToString());
    }
}
