namespace Hitline.Engine;

/// <summary>Where the mixer's samples go.</summary>
public interface ISoundOutput
{
    /// <summary>A frame begins, so many seconds after the last one. Answers which output frame is heard now.</summary>
    double Advance(double seconds);

    /// <summary>Seconds until what a frame asks for is heard, at most.</summary>
    double Delay { get; }
}
