using System.Collections;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>All running coroutines, stepped in the order in which they were started.</summary>
static class Coroutines
{
    static readonly List<Coroutine> running = [];

    internal static Coroutine Start(Component owner, IEnumerator task)
    {
        var run = new Coroutine(owner, task);
        if (!owner.Exists() || !owner.Node.IsActive || !owner.Enabled)
        {
            Log.Error($"{owner.GetType().Name} on {owner.Node} is inactive and can't run a task");
            run.Stop();
            return run;
        }
        running.Add(run); // before its first step, which may hide the owner and so stop the task
        run.Step();
        return run;
    }

    internal static void StopOf(Component owner)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].Owner == owner) running[i].Stop();
    }

    internal static void RunFrames() => Step(static task => task is { Next: FramePhase.Frame, IsDue: true });

    internal static void RunFixedSteps() => Step(static task => task.Next == FramePhase.FixedStep);

    internal static void RunFrameEnd() => Step(static task => task.Next == FramePhase.FrameEnd);

    internal static void Reset()
    {
        foreach (var task in running.ToArray()) task.Stop();
        running.Clear();
    }

    // Tasks that were started during the loop have already had their step.
    static void Step(Predicate<Coroutine> isDue)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (!running[i].IsDone && isDue(running[i])) running[i].Step();
        running.RemoveAll(static task => task.IsDone);
    }
}
