namespace Hitline.Rules.Play;

/// <summary>
/// The playback speed of the song: of the music, the notes and everything timed by them. The speed is a function of
/// song time, so that neither the frame rate nor a rewind changes it.
/// </summary>
public sealed class GameSpeed
{
    /// <summary>Slowest and fastest speed at which players can still follow the music.</summary>
    public const float Min = 0.25f, Max = 4;

    record struct Change(double Start, double Duration, float From, float To);

    readonly List<Change> changes = [];

    public float At(double time)
    {
        for (var i = changes.Count - 1; i >= 0; i--)
        {
            var change = changes[i];
            if (change.Start > time) continue;
            if (time - change.Start >= change.Duration) return change.To;
            var progress = (float)((time - change.Start) / change.Duration);
            return change.From + (change.To - change.From) * progress;
        }
        return 1;
    }

    /// <param name="seconds">Duration of the change in song time.</param>
    public void ChangeTo(float speed, double seconds, double now)
    {
        if (speed is not (>= Min and <= Max)) throw new FormatException($"the speed of a song must be from {Min} to {Max}");
        changes.Add(new(now, seconds, At(now), speed));
    }
}
