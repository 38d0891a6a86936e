namespace Hitline.Rules.Chart;

// What runs ask about the notes to come.
public sealed partial class LevelData
{
    /// <summary>The first note after a time, of either side or of one.</summary>
    public BoxBaseData? GetNoteByTime(double time, bool? mustHit = null) =>
        boxes.Find(box => box.start_time > time && (mustHit is null || box.mustHitSection == mustHit));

    /// <summary>The first note of the other side that follows on the next note: there the singers change.</summary>
    public BoxBaseData? GetNextNoteSwap(double time, bool? mustHit = null) =>
        GetNoteByTime(time, mustHit) is { } note ? GetNoteByTime(note.start_time, !note.mustHitSection) : null;

    /// <summary>How many notes of one kind a pool should hold: as many as ever fall within a window, and one more.</summary>
    /// <param name="isLong">Only held notes, only taps, or both.</param>
    /// <param name="window">Seconds after the end of a note.</param>
    public int GetMaxNoteByTag(string tag, bool? isLong, float window)
    {
        var kind = boxes.FindAll(box => box.note_tag == tag && (isLong is null || box.IsLongNote == isLong));
        var most = 1;
        for (var i = 0; i < kind.Count; i++)
        {
            var next = i + 1;
            while (next < kind.Count && kind[next].start_time - kind[i].end_time < window) next++;
            most = Math.Max(most, next - i);
        }
        return most + 1;
    }
}
