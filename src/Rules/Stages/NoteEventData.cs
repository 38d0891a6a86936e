using Hitline.Rules.Chart;

namespace Hitline.Rules.Stages;

/// <summary>
/// An event that happens once in a song, at a time, a step or a beat. The stage's first item with the same id, tag
/// and side defines what happens.
/// </summary>
/// <param name="Tag">Null for an event without a name.</param>
/// <param name="Step">Time of the event in quarter beats. Below 0 if it isn't set, as for the other times.</param>
public sealed record NoteEventData(
    int Id, string? Tag, string EventName = "", string EventData1 = "", string EventData2 = "", string EventData3 = "",
    bool MustHitSection = true, double StartTime = -1, int Step = -1, int Beat = -1)
{
    /// <summary>Returns the time of the event in seconds of the song; null if it never happens.</summary>
    public double? TimeIn(TempoTimeline tempo)
    {
        if (Beat >= 0) return tempo.TimeOfBeat(Beat);
        if (Step >= 0) return tempo.TimeOfBeat(Step / 4.0);
        return StartTime >= 0 ? StartTime : null;
    }
}
