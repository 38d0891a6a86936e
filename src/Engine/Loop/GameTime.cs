namespace Hitline.Engine;

/// <summary>The clocks of the frame. Game time runs at the speed <see cref="Scale"/>; sound always plays in real time.</summary>
public static class GameTime
{
    public const float FixedStep = 0.02f;

    static float nextScale = 1;

    public static int Frame { get; private set; }

    /// <summary>Length of this frame in game time, in seconds.</summary>
    public static float Delta { get; private set; }

    /// <summary>Length of this frame in real time, in seconds.</summary>
    public static float RealDelta { get; private set; }

    /// <summary>Game time since the program started, in seconds.</summary>
    public static double Now { get; private set; }

    /// <summary>Game time since the scene was entered, in seconds.</summary>
    public static double SceneTime { get; private set; }

    /// <summary>Speed of game time; 0 stops it. A change takes effect in the next frame.</summary>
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
        SceneTime += game;
    }

    internal static void EnterScene() => (SceneTime, nextScale) = (0, 1);

    internal static void Reset()
    {
        Frame = 0;
        Delta = RealDelta = 0;
        Now = SceneTime = 0;
        nextScale = 1;
    }
}
