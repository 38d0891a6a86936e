namespace Hitline.Engine;

/// <summary>Where the mixer's samples go: a device, or a program that pulls them step by step.</summary>
public interface ISoundOutput
{
    /// <summary>The output frame that is heard at a moment of <see cref="Base.Clock.Seconds"/>.</summary>
    double HeardAt(double seconds);

    /// <summary>Seconds from the end of a frame until its orders are heard, at most.</summary>
    double Delay { get; }
}
