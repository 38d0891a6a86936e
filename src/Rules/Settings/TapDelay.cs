namespace Hitline.Rules.Settings;

/// <summary>
/// Measures how late a player hears a song, from taps in time with its notes. If the sound is very late, the nearest note is
/// often the next one. Therefore the taps are compared with the notes for one possible delay after the other; the delay that fits
/// most taps best tells which note each tap was meant for.
/// </summary>
/// <param name="times">Times of the notes, in seconds of the song.</param>
public sealed class TapDelay(IEnumerable<double> times)
{
    /// <summary>Maximum distance between a tap and its note, in seconds.</summary>
    const double MaxDelay = 1;
    /// <summary>Seconds within which the taps of a steady player vary; less than half the distance between two notes.</summary>
    const double MaxSpread = 0.15;
    const double Step = 0.01;
    /// <summary>
    /// Penalty for long delays: of two delays that fit equally well, the shorter one is more likely. Too small to outweigh a tap.
    /// </summary>
    const double DelayPenalty = 0.1;

    readonly double[] notes = [.. times.Distinct().Order()];
    readonly List<double> taps = [];
    readonly Dictionary<int, double> delays = [];

    /// <summary>Times of the notes in seconds of the song, in ascending order.</summary>
    public IReadOnlyList<double> Notes => notes;

    /// <summary>Whether at least one tap was matched with a note.</summary>
    public bool IsKnown => delays.Count > 0;

    /// <summary>Average delay from a note to its tap, in seconds. Taps without a note are ignored.</summary>
    public double Average => IsKnown ? delays.Values.Average() : 0;

    /// <summary>Returns the seconds from a note to its tap, below 0 for an early tap; null for a note without a tap.</summary>
    public double? DelayOf(int note) => delays.TryGetValue(note, out var delay) ? delay : null;

    public void Tap(double time)
    {
        taps.Add(time);
        var best = 0.0;
        var bestMatch = Match(best);
        for (var step = 1; step * Step <= MaxDelay; step++)
        {
            Try(step * Step);
            Try(-step * Step);
        }
        Match(best);

        void Try(double delay)
        {
            var fit = Match(delay);
            if (fit <= bestMatch + 1e-9) return;
            best = delay;
            bestMatch = fit;
        }
    }

    public void Clear()
    {
        taps.Clear();
        delays.Clear();
    }

    /// <summary>Matches the taps with notes for an assumed delay, and returns how well they fit.</summary>
    double Match(double delay)
    {
        delays.Clear();
        var fit = -DelayPenalty * Math.Abs(delay);
        foreach (var tap in taps)
        {
            var note = Nearest(tap - delay);
            if (note < 0 || Math.Abs(tap - notes[note]) > MaxDelay) continue;
            var gain = MaxSpread - Math.Abs(tap - delay - notes[note]);
            var before = DelayOf(note) is { } other ? MaxSpread - Math.Abs(other - delay) : 0;
            if (gain <= before) continue;
            delays[note] = tap - notes[note];
            fit += gain - before;
        }
        return fit;
    }

    int Nearest(double time)
    {
        var next = Array.BinarySearch(notes, time);
        if (next < 0) next = ~next;
        var isPreviousNearer = next == notes.Length || (next > 0 && time - notes[next - 1] <= notes[next] - time);
        return isPreviousNearer ? next - 1 : next;
    }
}
