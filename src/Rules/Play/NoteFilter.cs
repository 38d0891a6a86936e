using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>Decides which notes of the chart are played. A player's notes that are too close together are left out.</summary>
sealed class NoteFilter(RunRules rules)
{
    const double LongAgo = -10;
    /// <summary>Times that differ by fewer seconds than this are equal, because charts store them in 32 bits.</summary>
    const double Rounding = 1e-5;
    const float ShortOnlySize = 0.5f;

    readonly Note?[] lastOfLane = new Note?[BoxBaseData.Lanes];
    readonly Dictionary<string, double> lastOfTag = new(16);
    double lastStart = LongAgo, lastEnd = LongAgo;

    public void Reset()
    {
        Array.Clear(lastOfLane);
        lastOfTag.Clear();
        lastStart = lastEnd = LongAgo;
    }

    public bool Admits(Note note, float speed)
    {
        var data = note.Data;
        var mustHit = note.Side == Side.Player;
        var special = data.note_tag.Length > 0
            && rules.NoteMapping?.GetNoteTemplate(data.note_id, data.note_tag, mustHit, note.IsLong) is not null;
        var isPlayed = mustHit || rules.TwoPlayers;
        if (isPlayed)
        {
            if (IsCrowded(note, special)) return false;
            CutShort(lastOfLane[note.Lane], note, speed);
            lastStart = note.Start;
            lastEnd = note.Start + data.length;
            lastOfLane[note.Lane] = note;
            if (special) lastOfTag[data.note_tag] = note.Start;
        }
        note.HasRoom = isPlayed || note.Start - lastEnd > GameConfig.MIN_TIME_SHOW_OP_AFTER_MY_NOTE;
        if (data.note_tag.Length == 0) return true;
        if (rules.NoteMapping?.FindTemplateEntry(data.note_id, data.note_tag, mustHit) is not { } entry) return true;
        if (entry.isShortNoteOnly) note.Size = ShortOnlySize;
        note.MustTouchExactly = entry.isMustTouchExactly;
        note.Priority = entry.priorityCheckTouch;
        return true;
    }

    bool IsCrowded(Note note, bool special)
    {
        var before = lastOfLane[note.Lane];
        if (before?.Start == note.Start) return true;
        if (special)
        {
            return lastOfTag.TryGetValue(note.Data.note_tag, out var same)
                && IsBefore(note.Start, same + rules.MinTimeBetweenTwoSpecialNote);
        }
        if (IsBefore(note.Start, lastStart + rules.MinTimeBetweenTwoNote)) return true;
        if (before is null) return false;
        var startsTooSoon = !IsBefore(before.Start + GameConfig.TIME_BETWEEN_2_NOTE_CAN_IGNORE, note.Start);
        var endsWithinOther = IsBefore(note.Start + note.Data.length, before.Start + before.Data.length);
        return startsTooSoon || endsWithinOther;
    }

    /// <summary>Ends a long note where the next long note on its lane starts.</summary>
    static void CutShort(Note? before, Note next, float speed)
    {
        if (before is null || !before.IsLong || !next.IsLong) return;
        if (!IsBefore(next.Start, before.Start + before.Data.length)) return;
        before.End = next.Start;
        before.Size = (float)(next.Start - before.Start) * speed;
    }

    static bool IsBefore(double one, double other) => one < other - Rounding;
}
