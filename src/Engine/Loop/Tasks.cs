using System.Collections;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>What a stepwise task waits for. Another task, a pending load or nothing at all can be yielded as well.</summary>
public sealed record Wait
{
    enum Moment { Game, FixedStep, FrameEnd }

    readonly Moment moment;
    readonly float seconds;

    Wait(Moment moment, float seconds = 0) => (this.moment, this.seconds) = (moment, seconds);

    public static readonly Wait ForFixedStep = new(Moment.FixedStep);
    public static readonly Wait ForFrameEnd = new(Moment.FrameEnd);

    /// <summary>Seconds of game time, but at least one frame.</summary>
    public static Wait For(float seconds) => new(Moment.Game, seconds);

    internal float Seconds => seconds;
    internal bool IsFixedStep => moment == Moment.FixedStep;
    internal bool IsFrameEnd => moment == Moment.FrameEnd;
}

/// <summary>Something under way that a task can wait for.</summary>
public interface IPending
{
    bool IsDone { get; }
}

/// <summary>
/// A stepwise task and the inner tasks that it waits for. Yielding null, or anything unknown, waits one frame; an inner
/// task that ends without waiting costs none.
/// </summary>
public sealed class RunningTask : IPending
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
    internal Wait? Waiting { get; private set; }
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
        (Waiting, pending, until) = (null, null, 0);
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
            Waiting = task.Current as Wait;
            pending = task.Current as IPending;
            if (Waiting is { IsFixedStep: false, IsFrameEnd: false }) until = GameTime.Now + Waiting.Seconds;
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

static class Tasks
{
    static readonly List<RunningTask> running = [];

    internal static RunningTask Start(Component owner, IEnumerator task)
    {
        var run = new RunningTask(owner, task);
        if (!owner.Exists() || !owner.Node.IsActive || !owner.Enabled)
        {
            Log.Error($"{owner.GetType().Name} on {owner.Node} is hidden and can't run a task");
            run.Stop();
            return run;
        }
        running.Add(run); // before its first step, which may hide the owner
        run.Step();
        return run;
    }

    internal static void StopOf(Component owner)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].Owner == owner) running[i].Stop();
    }

    internal static void RunFrames() => Step(static task => task.Waiting is not ({ IsFixedStep: true } or { IsFrameEnd: true }) && task.IsDue);

    internal static void RunFixedSteps() => Step(static task => task.Waiting is { IsFixedStep: true });

    internal static void RunFrameEnd() => Step(static task => task.Waiting is { IsFrameEnd: true });

    internal static void Reset()
    {
        foreach (var task in running.ToArray()) task.Stop();
        running.Clear();
    }

    // In the order of their start; tasks started meanwhile have had their step already.
    static void Step(Predicate<RunningTask> isDue)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (!running[i].IsDone && isDue(running[i])) running[i].Step();
        running.RemoveAll(static task => task.IsDone);
    }
}
