using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>The part of a song that is played, in seconds of its music.</summary>
public readonly record struct PlayRange(double Start, double End)
{
    /// <summary>Seconds between the start of a part and its first note. A note at the very start would be left out.</summary>
    const double NoteMargin = 0.01;

    /// <summary>
    /// Returns the part that the player has chosen, or else the song's own. 0 means not set, and no part goes beyond
    /// the end of the music.
    /// </summary>
    /// <param name="length">Length of the music in seconds.</param>
    public static PlayRange For(double songStart, double songEnd, int customStart, int customEnd, double length)
    {
        var start = customStart >= 1 ? customStart : songStart;
        var end = customEnd >= 1 && start < customEnd ? customEnd : songEnd;
        if (start < 0 || start >= length) start = 0;
        if (end <= start || end > length) end = length;
        return new PlayRange(start, end);
    }

    /// <summary>Returns the part from the player's first note after a time to the end of the music.</summary>
    public static PlayRange FromNote(LevelData level, bool swapSides, double after, double length)
    {
        var first = level.boxes.Find(box => box.start_time > after && !box.isSkip && box.mustHitSection != swapSides);
        var start = first is null ? after : first.start_time - NoteMargin;
        return new(Math.Max(0, start), length);
    }

    /// <summary>Returns a random part of about this length, from a note of the player to the start of another note.</summary>
    public static PlayRange RandomPart(LevelData level, bool swapSides, float seconds, double length, Dice dice)
    {
        var part = FromNote(level, swapSides, RandomStart(level, seconds, length, dice), length);
        var end = part.Start + seconds;
        return part with { End = Math.Min(length, level.boxes.Find(box => box.start_time > end)?.start_time ?? end) };
    }

    /// <summary>Returns a random part of about this length, from the opponent's entry to a later change of singers.</summary>
    public static PlayRange BetweenSingers(LevelData level, float seconds, double length, Dice dice)
    {
        double earliest = RandomStart(level, seconds, length, dice);
        var entry = level.GetNextNoteSwap(earliest, mustHit: true);
        var start = entry is null ? earliest : entry.start_time - NoteMargin;
        var end = start + seconds;
        return new(start, Math.Min(length, level.GetNextNoteSwap(end)?.start_time ?? end));
    }

    /// <summary>
    /// Returns a random start that leaves enough time before the last note, not only before the end of the music.
    /// </summary>
    static float RandomStart(LevelData level, float seconds, double length, Dice dice)
    {
        var end = level.boxes.Count > 0 ? Math.Min(length, level.boxes[^1].end_time) : length;
        return dice.Float(0, (float)Math.Max(0, end - seconds));
    }
}
