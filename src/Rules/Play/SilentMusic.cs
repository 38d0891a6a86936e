namespace Hitline.Rules.Play;

/// <summary>Silent music, which only keeps the time.</summary>
public sealed class SilentMusic : IMusic
{
    bool isPlaying;
    double secondsUntilHeard;

    public double Position { get; private set; }
    public float Speed { get; set; } = 1;

    public void Play(double heardIn)
    {
        isPlaying = true;
        secondsUntilHeard = heardIn;
    }

    public void Pause() => isPlaying = false;
    public void Seek(double seconds) => Position = seconds;

    public void Advance(double seconds)
    {
        if (!isPlaying) return;
        Position += Math.Max(0, seconds - secondsUntilHeard) * Speed;
        secondsUntilHeard = Math.Max(0, secondsUntilHeard - seconds);
    }
}
