namespace Hitline.Rules.Play;

/// <summary>The part of a song that is played, in seconds of its music.</summary>
public readonly record struct PlayRange(double Start, double End)
{
    /// <summary>The player's own choice goes before the song's; 0 means not set, and the end of the music is the last end.</summary>
    /// <param name="length">Of the music.</param>
    public static PlayRange For(double songStart, double songEnd, int customStart, int customEnd, double length)
    {
        var start = customStart >= 1 ? customStart : songStart;
        var end = customEnd >= 1 && start < customEnd ? customEnd : songEnd;
        if (start < 0 || start >= length) start = 0;
        if (end <= start || end > length) end = length;
        return new PlayRange(start, end);
    }
}
