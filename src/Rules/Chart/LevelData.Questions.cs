namespace Hitline.Rules.Chart;

// Queries about the notes to come
public sealed partial class LevelData
{
    /// <summary>Returns the first note after a time, of one side or of either.</summary>
    public BoxBaseData? GetNoteByTime(double time, bool? mustHit = null) =>
        boxes.Find(box => box.start_time > time && (mustHit is null || box.mustHitSection == mustHit));

    /// <summary>Returns the note at which the singers next change: the first one of the other side after the next note.</summary>
    public BoxBaseData? GetNextNoteSwap(double time, bool? mustHit = null) =>
        GetNoteByTime(time, mustHit) is { } note ? GetNoteByTime(note.start_time, !note.mustHitSection) : null;

    /// <summary>Returns how many notes of a kind a pool should hold: the most that ever fall within a window, plus one.</summary>
    /// <param name="isLong">True for held notes only, false for taps only, null for both.</param>
    /// <param name="window">Length of the window in seconds, from the end of a note.</param>
    public int GetMaxNoteByTag(string tag, bool? isLong, float window)
    {
        var kind = boxes.FindAll(box => box.note_tag == tag && (isLong is null || box.IsLongNote == isLong));
        var max = 1;
        for (var i = 0; i < kind.Count; i++)
        {
            var next = i + 1;
            while (next < kind.Count && kind[next].start_time - kind[i].end_time < window) next++;
            max = Math.Max(max, next - i);
        }
        return max + 1;
    }
}
