namespace Hitline.Engine;

/// <summary>The points in a frame at which coroutines continue.</summary>
enum FramePhase { Frame, FixedStep, FrameEnd }

/// <summary>What a coroutine yields to wait. It can also yield another coroutine, a pending load, or null for a frame.</summary>
public sealed class Wait
{
    public static readonly Wait ForFixedStep = new(FramePhase.FixedStep);
    public static readonly Wait ForFrameEnd = new(FramePhase.FrameEnd);

    Wait(FramePhase phase, float seconds = 0) => (Phase, Seconds) = (phase, seconds);

    internal FramePhase Phase { get; }
    internal float Seconds { get; }

    /// <summary>Waits for some seconds of game time, but at least one frame.</summary>
    public static Wait For(float seconds) => new(FramePhase.Frame, seconds);
}

/// <summary>Something in progress that a coroutine can wait for.</summary>
public interface IPending
{
    bool IsDone { get; }
}
