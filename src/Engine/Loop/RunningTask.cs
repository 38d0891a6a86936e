using System.Collections;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A stepwise task and the inner tasks that it waits for. Yielding null, or anything unknown, waits one frame; an inner
/// task that ends without waiting costs none.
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

    /// <summary>When it goes on, if its wait is over by then.</summary>
    internal Moment Next { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Ends the whole nest; what it holds is disposed.</summary>
    public void Stop()
    {
        IsDone = true;
        if (isStepping) return; // ends as soon as its step does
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
