namespace Hitline.Engine;

/// <summary>The moments of a frame at which stepwise tasks go on.</summary>
enum Moment { Frame, FixedStep, FrameEnd }

/// <summary>What a stepwise task waits for. Another task, a pending load or nothing at all can be yielded as well.</summary>
public sealed class Wait
{
    public static readonly Wait ForFixedStep = new(Moment.FixedStep);
    public static readonly Wait ForFrameEnd = new(Moment.FrameEnd);

    Wait(Moment moment, float seconds = 0) => (Moment, Seconds) = (moment, seconds);

    internal Moment Moment { get; }
    internal float Seconds { get; }

    /// <summary>Seconds of game time, but at least one frame.</summary>
    public static Wait For(float seconds) => new(Moment.Frame, seconds);
}

/// <summary>Something under way that a task can wait for.</summary>
public interface IPending
{
    bool IsDone { get; }
}
