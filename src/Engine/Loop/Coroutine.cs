using System.Collections;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A running coroutine, together with the inner coroutines that it waits for. Yielding null or an unknown value waits one
/// frame; an inner coroutine that ends without waiting takes no extra frame.
/// </summary>
public sealed class Coroutine : IPending, IShared
{
    readonly Stack<IEnumerator> stack = new();
    int lastStepFrame;
    double resumeTime;
    IPending? pending;
    bool isStepping;

    internal Coroutine(Component owner, IEnumerator task)
    {
        Owner = owner;
        stack.Push(task);
    }

    internal Component Owner { get; }

    /// <summary>The point in a frame at which the task continues, once its wait is over.</summary>
    internal FramePhase Next { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Stops the task with all its inner coroutines, and disposes them.</summary>
    public void Stop()
    {
        IsDone = true;
        if (isStepping) return; // stopped at the end of its current step
        while (stack.TryPop(out var task)) Dispose(task);
    }

    internal bool IsDue =>
        GameTime.Frame > lastStepFrame && GameTime.Now >= resumeTime && (pending is null || pending.IsDone);

    internal void Step()
    {
        isStepping = true;
        lastStepFrame = GameTime.Frame;
        try
        {
            StepToNextWait();
        }
        catch (Exception error)
        {
            Log.Error($"A task of {Owner.GetType().Name} on {Owner.Node} failed", error);
            IsDone = true;
        }
        isStepping = false;
        if (IsDone) Stop();
    }

    void StepToNextWait()
    {
        Next = FramePhase.Frame;
        pending = null;
        resumeTime = 0;
        while (!IsDone && stack.TryPeek(out var task))
        {
            if (!task.MoveNext())
            {
                Dispose(stack.Pop());
                continue;
            }
            if (task.Current is IEnumerator inner)
            {
                stack.Push(inner);
                continue;
            }
            pending = task.Current as IPending;
            if (task.Current is Wait wait)
            {
                Next = wait.Phase;
                resumeTime = GameTime.Now + wait.Seconds;
            }
            return;
        }
        IsDone = true;
    }

    void Dispose(IEnumerator task)
    {
        try
        {
            (task as IDisposable)?.Dispose();
        }
        catch (Exception error)
        {
            Log.Error($"Ending a task of {Owner.GetType().Name} failed", error);
        }
    }
}
