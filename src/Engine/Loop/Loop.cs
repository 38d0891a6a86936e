using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Runs the parts of a frame in order. A host measures the length of the frame, calls <see cref="Step"/>,
/// <see cref="Draw"/> and <see cref="EndFrame"/>, and shows the draw list.
/// </summary>
public static class Loop
{
    const int MostFixedSteps = 10;

    static readonly List<Action> arrivals = [];
    static readonly Lock gate = new();
    static readonly List<Action> arriving = [];
    static double untilFixedStep, buildTime;

    /// <summary>Raised at the start of each frame, before input and game code run.</summary>
    public static event Action? FrameBegins;

    /// <summary>Whether the game has asked to quit.</summary>
    public static bool QuitAsked { get; private set; }

    public static bool IsSuspended { get; private set; }

    public static void Quit() => QuitAsked = true;

    /// <summary>Runs an action at the start of the next frame. Can be called from any thread.</summary>
    public static void Post(Action arrival)
    {
        lock (gate) arrivals.Add(arrival);
    }

    /// <summary>Runs a frame up to its drawing, given its measured length.</summary>
    public static void Step(double seconds)
    {
        SoundSystem.Main.Update(seconds);
        GameTime.BeginFrame(Math.Max(0, seconds - buildTime));
        buildTime = 0;
        Listeners.Tell(ref FrameBegins, "The start of a frame");
        Controls.BeginFrame();
        TakeArrivals();
        Fingers.Run();
        Lives.RunStarts(GameTime.Frame);
        RunFixedSteps();
        Lives.RunFrames();
        Tasks.RunFrames();
        Tweens.Run();
        Animator.RunAll();
        Lives.RunLateFrames();
        Lives.EndDoomed();
        Arrangement.ArrangeAll();
        SoundSystem.Main.Submit();
    }

    /// <summary>Fills the draw list with the frame's picture.</summary>
    public static void Draw(DrawList list)
    {
        list.Clear();
        Painter.Paint(list);
    }

    /// <summary>
    /// Runs what follows the drawing: tasks that wait for the end of the frame, then a change of scene. The time that the
    /// change takes isn't counted in any frame.
    /// </summary>
    public static void EndFrame()
    {
        Tasks.RunFrameEnd();
        var before = Clock.Seconds;
        if (!Scenes.Change()) return;
        buildTime = Clock.Seconds - before;
        Afterimages.Reset(); // they show the old scene
    }

    public static void Suspend()
    {
        if (IsSuspended) return;
        IsSuspended = true;
        SoundSystem.Main.Suspend();
        Controls.ReleaseAll();
        Lives.TellPause(true);
    }

    public static void Resume()
    {
        if (!IsSuspended) return;
        IsSuspended = false;
        SoundSystem.Main.Resume();
        Lives.TellPause(false);
    }

    /// <summary>Ends everything that is running and forgets all scenes, as if the program had just started.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Tasks.Reset();
        Tweens.Reset();
        Animator.ResetAll();
        Lives.Reset();
        GameTime.Reset();
        Controls.Reset();
        Fingers.Reset();
        Arrangement.Reset();
        Canvas.Reset();
        Camera.Reset();
        Surroundings.Reset();
        Screen.Reset();
        Snapshots.Reset();
        Afterimages.Reset();
        SoundSystem.Main = new();
        lock (gate) arrivals.Clear();
        (untilFixedStep, buildTime, QuitAsked, IsSuspended, FrameBegins) = (0, 0, false, false, null);
    }

    static void TakeArrivals()
    {
        lock (gate)
        {
            if (arrivals.Count == 0) return;
            arriving.AddRange(arrivals);
            arrivals.Clear();
        }
        foreach (var arrival in arriving)
        {
            try
            {
                arrival();
            }
            catch (Exception error)
            {
                Log.Error("A result from outside", error);
            }
        }
        arriving.Clear();
    }

    static void RunFixedSteps()
    {
        untilFixedStep += GameTime.Delta;
        for (var i = 0; i < MostFixedSteps && untilFixedStep >= GameTime.FixedStep; i++)
        {
            untilFixedStep -= GameTime.FixedStep;
            Lives.RunFixedSteps();
            Tasks.RunFixedSteps();
        }
        if (untilFixedStep > GameTime.FixedStep) untilFixedStep = 0;
    }
}
