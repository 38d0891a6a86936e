namespace Hitline.Engine;

/// <summary>The clocks of the frame. Game time is real time times <see cref="Scale"/>; sound never follows it.</summary>
public static class GameTime
{
    public const float FixedStep = 0.02f;

    static float nextScale = 1;

    /// <summary>Number of the current frame.</summary>
    public static int Frame { get; private set; }

    /// <summary>Length of this frame in game time.</summary>
    public static float Delta { get; private set; }

    /// <summary>Length of this frame in real time.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Seconds of game time since the start.</summary>
    public static double Now { get; private set; }

    /// <summary>Seconds of game time since the scene was entered.</summary>
    public static double InScene { get; private set; }

    /// <summary>0 stands still. A change counts from the next frame.</summary>
    public static float Scale
    {
        get => nextScale;
        set => nextScale = Math.Max(0, value);
    }

    internal static void BeginFrame(double seconds)
    {
        Frame++;
        RealDelta = (float)seconds;
        var game = seconds * nextScale;
        Delta = (float)game;
        Now += game;
        InScene += game;
    }

    internal static void EnterScene() => (InScene, nextScale) = (0, 1);

    internal static void Reset() => (Frame, Delta, RealDelta, Now, InScene, nextScale) = (0, 0, 0, 0, 0, 1);
}
