using Hitline.Rules.App;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>Decides which notes of the chart are played: the player's may not crowd each other.</summary>
sealed class NoteFilter(RunRules rules)
{
    const float LongAgo = -10;
    const float ShortOnlySize = 0.5f;

    readonly Note?[] lastOfLane = new Note?[4];
    readonly Dictionary<string, float> lastOfTag = new(16);
    float lastStart = LongAgo, lastEnd = LongAgo;

    public void Forget()
    {
        Array.Clear(lastOfLane);
        lastOfTag.Clear();
        lastStart = lastEnd = LongAgo;
    }

    public bool Admits(Note note, float speed)
    {
        var data = note.Data;
        var mustHit = note.Side == Side.Player;
        var special = data.note_tag.Length > 0 && rules.NoteMapping?.GetNoteTemplate(data.note_id, data.note_tag, mustHit, note.IsLong) is not null;
        if (mustHit)
        {
            if (IsCrowded(data, note.Lane, special)) return false;
            CutShort(lastOfLane[note.Lane], note, speed);
            lastStart = data.start_time;
            lastEnd = data.start_time + data.length;
            lastOfLane[note.Lane] = note;
            if (special) lastOfTag[data.note_tag] = data.start_time;
        }
        note.Shown = mustHit || (rules.ShowOpponentNotes && data.start_time - lastEnd > GameConfig.MIN_TIME_SHOW_OP_AFTER_MY_NOTE);
        if (data.note_tag.Length > 0 && rules.NoteMapping?.FindTemplateEntry(data.note_id, data.note_tag, mustHit) is { isShortNoteOnly: true })
            note.Size = ShortOnlySize;
        return true;
    }

    // In 32 bits, as the chart's times are
    bool IsCrowded(BoxBaseData data, int lane, bool special)
    {
        var before = lastOfLane[lane]?.Data;
        if (before is not null && before.start_time == data.start_time) return true;
        if (special)
            return lastOfTag.TryGetValue(data.note_tag, out var same) && data.start_time - same < rules.MinTimeBetweenTwoSpecialNote;

        var (laneStart, laneLength) = before is null ? (LongAgo, LongAgo) : (before.start_time, before.length);
        return data.start_time - laneStart <= GameConfig.TIME_BETWEEN_2_NOTE_CAN_IGNORE
            || data.start_time < laneStart + laneLength - data.length
            || data.start_time - lastStart < rules.MinTimeBetweenTwoNote;
    }

    /// <summary>A long note ends where the next one of its lane starts.</summary>
    static void CutShort(Note? before, Note next, float speed)
    {
        if (before is null || !before.IsLong || !next.IsLong || next.Data.start_time >= before.Data.start_time + before.Data.length) return;
        before.End = next.Start;
        before.Size = (next.Data.start_time - before.Data.start_time) * speed;
    }
}
