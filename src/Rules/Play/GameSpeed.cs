namespace Hitline.Rules.Play;

/// <summary>
/// How fast the song itself goes: music, notes and all that follows them. It is known for each of its moments, so that
/// neither frames nor a way back change it.
/// </summary>
public sealed class GameSpeed
{
    /// <summary>Between them music can still be followed.</summary>
    public const float Least = 0.25f, Most = 4;

    record struct Change(double Start, double Duration, float From, float To);

    readonly List<Change> changes = [];

    public float At(double time)
    {
        for (var i = changes.Count - 1; i >= 0; i--)
            if (changes[i] is var change && change.Start <= time)
                return time - change.Start >= change.Duration ? change.To
                    : change.From + (change.To - change.From) * (float)((time - change.Start) / change.Duration);
        return 1;
    }

    /// <param name="seconds">Of the song, in which the new speed is reached.</param>
    public void ChangeTo(float speed, double seconds, double now)
    {
        if (speed is not (>= Least and <= Most)) throw new FormatException($"a song can go at {Least} to {Most} times its speed");
        changes.Add(new(now, seconds, At(now), speed));
    }
}
