namespace Hitline.Engine;

/// <summary>Receives the mixer's samples, usually to play them on a sound device.</summary>
public interface ISoundOutput
{
    /// <summary>Called each frame with the seconds since the last one. Returns the output frame that is heard now.</summary>
    double Advance(double seconds);

    /// <summary>Longest time until sounds started in a frame are heard, in seconds.</summary>
    double Delay { get; }
}
