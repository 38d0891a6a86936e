using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>Counts beats along a song's tempo timeline, or at a fixed tempo. Beat 0 is where the current tempo begins.</summary>
public sealed class BeatCounter(int bpm, TempoTimeline? tempo = null)
{
    public int Bpm { get; private set; } = bpm;

    /// <summary>Index of the next beat, counted from the start of the current tempo.</summary>
    public int Next { get; private set; }

    public double TimePerBeat => 60.0 / Bpm;

    /// <summary>
    /// Whether a beat has passed since the last call. Several beats at once count as one, a change of tempo counts as
    /// a beat, and after a jump back in time counting continues from there.
    /// </summary>
    /// <param name="songTime">Song position whose tempo applies, if <paramref name="time"/> runs on another clock.</param>
    public bool HasNewBeat(double time, double? songTime = null)
    {
        if (tempo is not null) Change(tempo.BpmAt(songTime ?? time));
        if (Bpm <= 0 || time < 0) return false;
        var first = tempo?.StartOfTempo(songTime ?? time) ?? 0;
        var next = (int)Math.Floor((time - first) / TimePerBeat) + 1;
        if (next == Next) return false;
        Next = next;
        return true;
    }

    public void Change(int bpm)
    {
        if (bpm <= 0 || bpm == Bpm) return;
        Bpm = bpm;
        Next = 0;
    }
}
