namespace Hitline.Engine;

/// <summary>Where the mixer's samples go. Moments are those of <see cref="Base.Clock.Seconds"/>.</summary>
public interface ISoundOutput
{
    /// <summary>A frame begins, so many seconds after the last one.</summary>
    void Advance(double seconds, double now);

    /// <summary>The output frame that is heard at a moment.</summary>
    double HeardAt(double moment);

    /// <summary>Seconds until what a frame asks for is heard, at most.</summary>
    double Delay { get; }
}
