using System.Collections;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A running coroutine, together with the inner coroutines that it waits for. Yielding null or an unknown value waits one
/// frame; an inner coroutine that ends without waiting takes no extra frame.
/// </summary>
public sealed class RunningTask : IPending, IShared
{
    readonly Stack<IEnumerator> nest = new();
    int steppedInFrame;
    double until;
    IPending? pending;
    bool isStepping;

    internal RunningTask(Component owner, IEnumerator task)
    {
        Owner = owner;
        nest.Push(task);
    }

    internal Component Owner { get; }

    /// <summary>The point in a frame at which the task continues, once its wait is over.</summary>
    internal Moment Next { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Stops the task with all its inner coroutines, and disposes them.</summary>
    public void Stop()
    {
        IsDone = true;
        if (isStepping) return; // stopped at the end of its current step
        while (nest.TryPop(out var task)) Dispose(task);
    }

    internal bool IsDue => GameTime.Frame > steppedInFrame && GameTime.Now >= until && pending is not { IsDone: false };

    internal void Step()
    {
        isStepping = true;
        steppedInFrame = GameTime.Frame;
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
        (Next, pending, until) = (Moment.Frame, null, 0);
        while (!IsDone && nest.TryPeek(out var task))
        {
            if (!task.MoveNext())
            {
                Dispose(nest.Pop());
                continue;
            }
            if (task.Current is IEnumerator inner)
            {
                nest.Push(inner);
                continue;
            }
            pending = task.Current as IPending;
            if (task.Current is Wait wait) (Next, until) = (wait.Moment, GameTime.Now + wait.Seconds);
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
            Log.Error($"Ending a task of {Owner.GetType().Name}", error);
        }
    }
}
