using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>Counts the beats of a song, or of a tempo alone. The first one lies where the present tempo begins.</summary>
public sealed class Beats(int bpm, TempoTimeline? tempo = null)
{
    public int Bpm { get; private set; } = bpm;

    /// <summary>Number of the next beat.</summary>
    public int Next { get; private set; }

    public double TimePerBeat => 60.0 / Bpm;

    /// <summary>
    /// Whether a beat has come since the last question. Of several that have, only the last counts; after a change of
    /// tempo one comes at once, and a jump back in time begins anew from there.
    /// </summary>
    /// <param name="place">Seconds of the song, whose tempo holds there, when beats are counted by another time.</param>
    public bool HasCome(double time, double? place = null)
    {
        if (tempo?.BpmAt(place ?? time) is > 0 and var bpm && bpm != Bpm) Change(bpm);
        if (Bpm <= 0 || time < 0) return false;
        var first = tempo?.StartOfTempo(place ?? time) ?? 0;
        var next = (int)Math.Floor((time - first) / TimePerBeat) + 1;
        if (next == Next) return false;
        Next = next;
        return true;
    }

    public void Change(int bpm)
    {
        if (bpm > 0 && bpm != Bpm) (Bpm, Next) = (bpm, 0);
    }
}
