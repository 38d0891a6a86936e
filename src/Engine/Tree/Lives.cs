using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Leads components through their lives: creation, showing, hiding and destruction, each once and in order.</summary>
static class Lives
{
    static readonly List<Component> components = [];
    static readonly List<Component> unstarted = [];
    static readonly List<Thing> doomed = [];
    static bool hasGaps;

    /// <summary>Creates and shows what has become active at or below a node.</summary>
    internal static void Show(Node node)
    {
        if (!node.IsActive) return;
        Create(node);
        ShowBelow(node);
    }

    /// <summary>Hides everything at and below a node that is no longer active.</summary>
    internal static void Hide(Node node, bool force = false)
    {
        if (!force && node.Parent is { IsActive: false }) return;
        HideBelow(node);
    }

    internal static void Hide(Component component)
    {
        if (!component.IsShown) return;
        component.IsShown = false;
        Tasks.StopOf(component);
        Guard(component, static c => c.OnHide());
    }

    internal static void Doom(Thing thing)
    {
        if (thing.IsDoomed || thing.IsDestroyed) return;
        thing.IsDoomed = true;
        doomed.Add(thing);
    }

    /// <summary>Ends what was asked to end. What that dooms in turn ends too.</summary>
    internal static void EndDoomed()
    {
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i] is Node node) End(node);
            else End((Component)doomed[i]);
        }
        doomed.Clear();
        if (!hasGaps) return;
        hasGaps = false;
        components.RemoveAll(static component => component.IsDestroyed);
        unstarted.RemoveAll(static component => component.IsDestroyed);
    }

    internal static void End(Node node)
    {
        if (node.IsDestroyed) return;
        HideBelow(node);
        DestroyBelow(node);
        node.Detach();
    }

    internal static void End(Component component)
    {
        if (component.IsDestroyed) return;
        Hide(component);
        Destroy(component);
        component.Node.Forget(component);
    }

    internal static void RunStarts(int frame)
    {
        if (unstarted.Count == 0) return;
        var kept = 0;
        for (var i = 0; i < unstarted.Count; i++)
        {
            var component = unstarted[i];
            if (component.IsDestroyed) continue;
            if (!component.IsActive || component.BornInFrame >= frame)
            {
                unstarted[kept++] = component;
                continue;
            }
            component.IsStarted = true;
            Guard(component, static c => c.OnStart());
        }
        unstarted.RemoveRange(kept, unstarted.Count - kept);
    }

    internal static void RunFrames() => RunStep(Steps.Frame, static c => c.OnFrame());

    internal static void RunFixedSteps() => RunStep(Steps.Fixed, static c => c.OnFixedStep());

    internal static void RunLateFrames() => RunStep(Steps.Late, static c => c.OnLateFrame());

    internal static void TellPause(bool paused)
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i].IsActive) Guard(components[i], paused ? static c => c.OnPause(true) : static c => c.OnPause(false));
    }

    internal static void Reset()
    {
        components.Clear();
        unstarted.Clear();
        doomed.Clear();
        hasGaps = false;
    }

    // In the order of creation. What is created meanwhile waits for its start.
    static void RunStep(Steps step, Action<Component> run)
    {
        var count = components.Count;
        for (var i = 0; i < count; i++)
        {
            var component = components[i];
            if ((component.Steps & step) != 0 && component.IsStarted && component.IsShown) Guard(component, run);
        }
    }

    // By index, since a step may add or remove components and children.
    static void Create(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            var component = node.Components[i];
            if (component.IsCreated || !component.Enabled) continue;
            component.IsCreated = true;
            component.BornInFrame = GameTime.Frame;
            components.Add(component);
            unstarted.Add(component);
            Guard(component, static c => c.OnCreate());
        }
        for (var i = 0; i < node.Children.Count; i++)
            if (node.Children[i].Active) Create(node.Children[i]);
    }

    static void ShowBelow(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (!node.Active || node.IsDestroyed) return;
            var component = node.Components[i];
            if (component.IsShown || !component.IsCreated || !component.Enabled || component.IsDestroyed) continue;
            component.IsShown = true;
            Guard(component, static c => c.OnShow());
        }
        for (var i = 0; i < node.Children.Count && node.Active; i++)
            if (node.Children[i].Active) ShowBelow(node.Children[i]);
    }

    static void HideBelow(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++) Hide(node.Components[i]);
        for (var i = 0; i < node.Children.Count; i++) HideBelow(node.Children[i]);
    }

    static void DestroyBelow(Node node)
    {
        for (var i = 0; i < node.Components.Count; i++) Destroy(node.Components[i]);
        for (var i = 0; i < node.Children.Count; i++) DestroyBelow(node.Children[i]);
        node.IsDestroyed = true;
        Tweens.StopOf(node);
    }

    static void Destroy(Component component)
    {
        if (component.IsDestroyed) return;
        if (component.IsCreated) Guard(component, static c => c.OnDestroy());
        component.IsDestroyed = true;
        hasGaps = true;
        Tweens.StopOf(component);
    }

    // An error ends the one step; it is told once, not in every frame.
    static void Guard(Component component, Action<Component> step)
    {
        try
        {
            step(component);
        }
        catch (Exception error)
        {
            Log.ErrorOnce($"{component.GetType().Name} on {component.Node}: {error}");
        }
    }
}
