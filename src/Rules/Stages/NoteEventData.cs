using Hitline.Rules.Chart;

namespace Hitline.Rules.Stages;

/// <summary>
/// Something that happens once in a song, at a second, a step or a beat. The stage's first item with the same id, tag and
/// side says what that is.
/// </summary>
/// <param name="Tag">None for an event without a name.</param>
/// <param name="Step">A quarter of a beat; below 0 none, like the others.</param>
public sealed record NoteEventData(
    int Id, string? Tag, string EventName = "", string EventData1 = "", string EventData2 = "", string EventData3 = "",
    bool MustHitSection = true, double StartTime = -1, int Step = -1, int Beat = -1)
{
    /// <summary>The second of the song; none for what never comes.</summary>
    public double? TimeIn(TempoTimeline tempo) =>
        Beat >= 0 ? tempo.TimeOfBeat(Beat) : Step >= 0 ? tempo.TimeOfBeat(Step / 4.0) : StartTime >= 0 ? StartTime : null;
}
