using System.Text.RegularExpressions;

namespace Hitline.Studio.Music.Score;

/// <summary>One symbol of a bar, with its start and end in seconds.</summary>
public readonly record struct Step(double Start, double End, double Beat, string Symbol)
{
    public double Length => End - Start;
}

/// <summary>One bar: its time, key and chords, and what the band plays in it.</summary>
public sealed partial class Bar
{
    public required double Start { get; init; }
    public required int Beats { get; init; }
    public required int Bpm { get; init; }
    public required Swing Swing { get; init; }

    /// <summary>Volume compared with the song as a whole, in dB.</summary>
    public required double Level { get; init; }

    public required Key Key { get; init; }
    public required bool OpensSection { get; init; }
    public required Chord[] Chords { get; init; }

    /// <summary>Rows of the groove by name, such as "x . x ." for "kick".</summary>
    public required Dictionary<string, string> Rows { get; init; }

    /// <summary>Instruments of the rows that play tones, such as "upright" for "bass".</summary>
    public required Dictionary<string, string> Band { get; init; }

    public double BeatLength => 60.0 / Bpm;
    public double End => Start + Beats * BeatLength;

    public Chord ChordAt(double beat) => Chords[(int)(beat * Chords.Length / Beats)];

    /// <summary>Splits a held step where the chord changes.</summary>
    public IEnumerable<Step> ByChord(Step step)
    {
        var beats = (double)Beats / Chords.Length;
        for (var i = (int)(step.Beat / beats); i < Chords.Length; i++)
        {
            var start = Start + i * beats * BeatLength;
            var end = Start + (i + 1) * beats * BeatLength;
            if (start >= step.End - 0.001) yield break;
            yield return new(Math.Max(step.Start, start), Math.Min(step.End, end), Math.Max(step.Beat, i * beats), step.Symbol);
        }
    }

    /// <summary>
    /// Reads a bar such as "34 5- x.x. 123". Each group is a beat, which its symbols share evenly; "-" holds, "." rests.
    /// </summary>
    public List<Step> Read(string text)
    {
        var groups = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (groups.Length != Beats) throw new ScoreError($"'{text}' has {groups.Length} beats, but the bar has {Beats}");
        var steps = new List<Step>();
        for (var beat = 0; beat < Beats; beat++)
        {
            var symbols = Symbols().Matches(groups[beat]);
            if (symbols.Sum(symbol => symbol.Length) != groups[beat].Length)
                throw new ScoreError($"'{groups[beat]}' contains an unknown symbol");
            for (var i = 0; i < symbols.Count; i++)
            {
                double start = Time(beat, i, symbols.Count), end = Time(beat, i + 1, symbols.Count);
                if (symbols[i].Value == "-" && steps.Count > 0) steps[^1] = steps[^1] with { End = end };
                else steps.Add(new(start, end, beat + (double)i / symbols.Count, symbols[i].Value));
            }
        }
        steps.RemoveAll(step => step.Symbol is "." or "-");
        return steps;
    }

    double Time(int beat, int step, int steps) => Start + (beat + Swing.PositionOf(step, steps)) * BeatLength;

    [GeneratedRegex(@"\d[#b',]*|[a-zA-Z]|-|\.")]
    private static partial Regex Symbols();
}

/// <summary>Where the second half of each unit (a beat, or half a beat) falls; 0.5 is straight.</summary>
public readonly record struct Swing(double Late, double Unit)
{
    public static readonly Swing Straight = new(0.5, 1);

    /// <summary>Returns where one of a beat's even steps falls, from 0 to 1 within the beat. Triplets don't swing.</summary>
    public double PositionOf(int step, int steps)
    {
        var x = (double)step / steps;
        if (steps % 3 == 0) return x;
        double unit = Math.Floor(x / Unit), within = x / Unit - unit;
        within = within < 0.5 ? 2 * within * Late : Late + (2 * within - 1) * (1 - Late);
        return (unit + within) * Unit;
    }
}
