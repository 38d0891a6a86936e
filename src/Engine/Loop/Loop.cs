using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Runs the parts of a frame in order. A host measures the length of the frame, calls <see cref="Step"/>,
/// <see cref="Draw"/> and <see cref="EndFrame"/>, and shows the draw list.
/// </summary>
public static class Loop
{
    const int MaxFixedSteps = 10;

    static readonly List<Action> postedActions = [];
    static readonly Lock gate = new();
    static readonly List<Action> runningActions = [];
    static double fixedStepAccumulator, buildTime;

    /// <summary>Raised at the start of each frame, before input and game code run.</summary>
    public static event Action? FrameBegins;

    /// <summary>Whether the game has asked to quit.</summary>
    public static bool IsQuitRequested { get; private set; }

    public static bool IsSuspended { get; private set; }

    public static void Quit() => IsQuitRequested = true;

    /// <summary>Runs an action at the start of the next frame. Can be called from any thread.</summary>
    public static void Post(Action action)
    {
        lock (gate) postedActions.Add(action);
    }

    /// <summary>Runs a frame up to its drawing, given its measured length.</summary>
    public static void Step(double seconds)
    {
        SoundSystem.Main.Update(seconds);
        GameTime.BeginFrame(Math.Max(0, seconds - buildTime));
        buildTime = 0;
        Listeners.Raise(ref FrameBegins, "At the start of a frame");
        Input.BeginFrame();
        RunPostedActions();
        UIInput.Run();
        Lifecycle.RunStarts(GameTime.Frame);
        RunFixedSteps();
        Lifecycle.RunFrames();
        Coroutines.RunFrames();
        Tweens.Run();
        Animator.RunAll();
        Lifecycle.RunLateFrames();
        Lifecycle.DestroyQueued();
        LayoutGroup.ArrangeAll();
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
        Coroutines.RunFrameEnd();
        var before = Clock.Seconds;
        if (!Scenes.Change()) return;
        buildTime = Clock.Seconds - before;
        FadeOuts.Reset(); // they show the old scene
    }

    public static void Suspend()
    {
        if (IsSuspended) return;
        IsSuspended = true;
        SoundSystem.Main.Suspend();
        Input.ReleaseAll();
        Lifecycle.NotifyPause(true);
    }

    public static void Resume()
    {
        if (!IsSuspended) return;
        IsSuspended = false;
        SoundSystem.Main.Resume();
        Lifecycle.NotifyPause(false);
    }

    /// <summary>Ends everything that is running and forgets all scenes, as if the program had just started.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        Coroutines.Reset();
        Tweens.Reset();
        Animator.ResetAll();
        Lifecycle.Reset();
        GameTime.Reset();
        Input.Reset();
        UIInput.Reset();
        LayoutGroup.Reset();
        Canvas.Reset();
        Camera.Reset();
        LetterboxPicture.Reset();
        Screen.Reset();
        Snapshots.Reset();
        FadeOuts.Reset();
        SoundSystem.Main = new();
        lock (gate) postedActions.Clear();
        fixedStepAccumulator = buildTime = 0;
        IsQuitRequested = IsSuspended = false;
        FrameBegins = null;
    }

    static void RunPostedActions()
    {
        lock (gate)
        {
            if (postedActions.Count == 0) return;
            runningActions.AddRange(postedActions);
            postedActions.Clear();
        }
        foreach (var action in runningActions)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("Handling a result from another thread", error);
            }
        }
        runningActions.Clear();
    }

    static void RunFixedSteps()
    {
        fixedStepAccumulator += GameTime.Delta;
        for (var i = 0; i < MaxFixedSteps && fixedStepAccumulator >= GameTime.FixedStep; i++)
        {
            fixedStepAccumulator -= GameTime.FixedStep;
            Lifecycle.RunFixedSteps();
            Coroutines.RunFixedSteps();
        }
        if (fixedStepAccumulator > GameTime.FixedStep) fixedStepAccumulator = 0;
    }
}
