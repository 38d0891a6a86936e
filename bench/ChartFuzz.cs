using System.Diagnostics;
using System.Text;
using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Bench;

/// <summary>
/// Corrupts charts at random and prints each new kind of fault. Every corrupted chart must either be playable or cause a
/// FormatException. Arguments: seconds, seed.
/// </summary>
static class ChartFuzz
{
    static readonly byte[][] seeds =
    [
        """{"song":{"song":"A B","bpm":120,"speed":1.2,"notes":[{"sectionBeats":4,"mustHitSection":true,"gfSection":true,"sectionNotes":[[0,0,0],[0,1,0],[0,2,250.5,"alt",64],[900,5,0]]},{"changeBPM":true,"bpm":90,"sectionNotes":[[2000,3,100]]},{"sectionNotes":[[2500,7,0,"",60]]}]}}"""u8.ToArray(),
        """{"b1":0,"c1":1,"d1":2,"e1":4,"bpm":120,"speed_offset":0.5,"g1":[{"o1":[[{"h1":1,"f1":true,"q1":"alt","n1":0.5,"b1":1.5,"bpm":150,"midi":60}],[{"note_id":5,"start_time":1.5,"length":0,"mustHitSection":"False"},{"h1":2,"b1":1.5,"bpm":90}]]}]}"""u8.ToArray(),
    ];

    static readonly string[] splices =
    [
        "null", "true", "[]", "{}", "\"\"",
        "-1", "0", "1e999", "-1e999", "1e-999", "1e38", "99999999999999999999", "-2147483648", "2147483647",
        "\"NaN\"", "\"Infinity\"", "\"\\ud800\"", "\"\\u0000\"",
        "[[[[[[[[", "[", "]", "{", "}", ",", ":", "\"", "\\",
        "\"sectionNotes\"", "\"song\":", "\"bpm\":", "\uFEFF", "//", "/*",
    ];

    public static void Run(string[] args)
    {
        var seconds = args.Length > 0 ? int.Parse(args[0]) : 20;
        var seed = args.Length > 1 ? ulong.Parse(args[1]) : 1;
        var dice = new Dice(seed);
        var found = new HashSet<string>();
        var (tried, played) = (0, 0);
        Console.SetError(TextWriter.Null);
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; tried++)
        {
            var text = Damage(dice.Pick(seeds), dice);
            var one = Stopwatch.StartNew();
            try
            {
                if (Play(text) is { } fault) Report(fault, text);
                else played++;
            }
            catch (FormatException error) when (error.Message.Length > 5)
            {
            }
            catch (Exception error)
            {
                var location = error.StackTrace?.Split('\n').FirstOrDefault(line => line.Contains("Hitline"));
                Report($"{error.GetType().Name} {location?.Trim()}", text);
            }
            if (one.ElapsedMilliseconds > 500) Report("slow", text);
        }
        Console.WriteLine($"{tried} charts tried, {played} playable, {found.Count} kinds of fault");

        void Report(string fault, byte[] text)
        {
            if (found.Add(fault)) Console.WriteLine($"{fault}\n    {Encoding.UTF8.GetString(text)}");
        }
    }

    static byte[] Damage(byte[] whole, Dice dice)
    {
        var text = whole.ToList();
        for (var times = dice.Int(1, 6); times > 0 && text.Count > 0; times--)
        {
            var at = dice.Int(0, text.Count);
            var length = Math.Min(dice.Int(1, 12), text.Count - at);
            switch (dice.Int(0, 6))
            {
                case 0: text[at] = (byte)dice.Int(0, 256); break;
                case 1: text.RemoveRange(at, length); break;
                case 2: text.InsertRange(dice.Int(0, text.Count), text.GetRange(at, length)); break;
                case 3: text.InsertRange(at, Encoding.UTF8.GetBytes(dice.Pick(splices))); break;
                default: ReplaceValue(text, at, Encoding.UTF8.GetBytes(dice.Pick(splices))); break;
            }
        }
        return [.. text];
    }

    /// <summary>Replaces the first JSON value that follows the given position.</summary>
    static void ReplaceValue(List<byte> text, int at, byte[] value)
    {
        var from = text.FindIndex(at, letter => letter is (byte)',' or (byte)':' or (byte)'[') + 1;
        if (from == 0) return;
        var until = text.FindIndex(from, letter => letter is (byte)',' or (byte)']' or (byte)'}');
        if (until < 0) return;
        text.RemoveRange(from, until - from);
        text.InsertRange(from, value);
    }

    /// <summary>Returns what is wrong with a chart that was read without an exception, or null if it can be played.</summary>
    static string? Play(byte[] text)
    {
        var level = new LevelData();
        level.Init(SongChart.Read("fuzz", text), new ChartSetup
        {
            NoteMapping = new NoteMappingData
            {
                isConvertOpToPlayerId4_7 = true,
                list = [new() { id = -2, mappingId = 1, tag = "alt" }],
            },
        });
        level.CalculateOffsetSortingOrderForEachNote(6.25f);
        if (!float.IsFinite(level.offsetSpeed) || level.offsetSpeed <= -GameConfig.DEFAULT_BOX_SPEED) return "speed";
        if (!float.IsFinite(level.TimePerBeat)) return "tempo";
        if (level.boxes.Any(box => !float.IsFinite(box.start_time) || !(box.length >= 0))) return "time or length";
        if (level.boxes.Zip(level.boxes.Skip(1)).Any(pair => pair.First.start_time > pair.Second.start_time)) return "order";
        if (level.listBPMChanged.Any(span => span.toBpm <= 0 || !float.IsFinite(span.endTime))) return "tempo timeline";
        if (level.Tempo!.BpmAt(1.5) <= 0) return "tempo at a time";

        var count = 0;
        while (level.GetNextNote(double.MaxValue) is not null) count++;
        return count == level.boxes.Count ? null : "notes left over";
    }
}
