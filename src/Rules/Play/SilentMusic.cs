namespace Hitline.Rules.Play;

/// <summary>Silent music, which only keeps the time.</summary>
public sealed class SilentMusic : IMusic
{
    bool plays;
    double silence;

    public double Position { get; private set; }
    public float Speed { get; set; } = 1;

    public void Play(double heardIn) => (plays, silence) = (true, heardIn);
    public void Pause() => plays = false;
    public void Seek(double seconds) => Position = seconds;

    public void Sound(double seconds)
    {
        if (!plays) return;
        Position += Math.Max(0, seconds - silence) * Speed;
        silence = Math.Max(0, silence - seconds);
    }
}
