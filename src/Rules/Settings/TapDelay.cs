namespace Hitline.Rules.Settings;

/// <summary>
/// Finds out how late a player hears a song, from taps in time with its notes. Where sound comes very late, the nearest
/// note is often the next one; so all taps are held against the notes with one delay after the other, and the one that
/// fits most of them best tells which note each tap was meant for.
/// </summary>
/// <param name="times">Of the notes, in seconds of the song.</param>
public sealed class TapDelay(IEnumerable<double> times)
{
    /// <summary>A tap belongs to no note further away than this.</summary>
    const double Reach = 1;
    /// <summary>Taps of a steady player lie closer together than this; half the way from note to note is longer.</summary>
    const double Spread = 0.15;
    const double Step = 0.01;
    /// <summary>Of two delays that fit as well, the shorter one is likely. It never outweighs a tap.</summary>
    const double Doubt = 0.1;

    readonly double[] notes = [.. times.Distinct().Order()];
    readonly List<double> taps = [];
    readonly Dictionary<int, double> delays = [];

    /// <summary>Seconds of the song at which there is something to tap, in order.</summary>
    public IReadOnlyList<double> Notes => notes;

    /// <summary>Some tap has found its note.</summary>
    public bool IsKnown => delays.Count > 0;

    /// <summary>Seconds by which taps come after their notes. Taps that fit none are left out.</summary>
    public double Average => IsKnown ? delays.Values.Average() : 0;

    /// <summary>Seconds from a note to its tap, below 0 if that came early; none for a note without one.</summary>
    public double? DelayOf(int note) => delays.TryGetValue(note, out var delay) ? delay : null;

    public void Tap(double time)
    {
        taps.Add(time);
        var (best, most) = (0.0, Match(0));
        for (var step = 1; step * Step <= Reach; step++)
        {
            Try(step * Step);
            Try(-step * Step);
        }
        Match(best);

        void Try(double delay)
        {
            var fit = Match(delay);
            if (fit > most + 1e-9) (best, most) = (delay, fit);
        }
    }

    public void Clear()
    {
        taps.Clear();
        delays.Clear();
    }

    /// <summary>Gives each note the tap that was meant for it if the player hears so late, and answers how well that fits.</summary>
    double Match(double delay)
    {
        delays.Clear();
        var fit = -Doubt * Math.Abs(delay);
        foreach (var tap in taps)
        {
            var note = Nearest(tap - delay);
            if (note < 0 || Math.Abs(tap - notes[note]) > Reach) continue;
            var gain = Spread - Math.Abs(tap - delay - notes[note]);
            var before = DelayOf(note) is { } other ? Spread - Math.Abs(other - delay) : 0;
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
        return next == notes.Length || (next > 0 && time - notes[next - 1] <= notes[next] - time) ? next - 1 : next;
    }
}
