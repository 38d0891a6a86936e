namespace Hitline.Engine;

/// <summary>Runs the life cycle of components: creation, showing, hiding and destruction, each once and in order.</summary>
static class Lives
{
    static readonly List<Component> components = [];
    static readonly List<Component> unstarted = [];
    static readonly List<Node> doomed = [];
    static bool hasGaps;

    /// <summary>Creates and shows all components that have become active at or below a node.</summary>
    internal static void Show(Node node)
    {
        if (!node.IsActive) return;
        Create(node);
        ShowBelow(node);
    }

    /// <summary>Hides all components that are no longer active at or below a node.</summary>
    internal static void Hide(Node node)
    {
        ForEach(node.Components, Hide);
        ForEach(node.Children, Hide);
    }

    internal static void Hide(Component component)
    {
        if (!component.IsShown || MayShow(component)) return;
        component.IsShown = false;
        Tasks.StopOf(component);
        Guard.Run(component, static c => c.OnHide());
    }

    /// <summary>Marks a node to be destroyed after the late callbacks of this frame.</summary>
    internal static void Doom(Node node) => doomed.Add(node);

    /// <summary>Destroys all marked nodes, including those that are marked in the process.</summary>
    internal static void EndDoomed()
    {
        for (var i = 0; i < doomed.Count; i++) End(doomed[i]);
        doomed.Clear();
        if (!hasGaps) return;
        hasGaps = false;
        components.RemoveAll(static component => component.IsDestroyed);
        unstarted.RemoveAll(static component => component.IsDestroyed);
    }

    internal static void End(Node node)
    {
        if (node.IsEnding) return;
        node.IsEnding = true;
        Hide(node);
        DestroyBelow(node);
        node.Detach();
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
            Guard.Run(component, static c => c.OnStart());
        }
        unstarted.RemoveRange(kept, unstarted.Count - kept);
    }

    internal static void RunFrames() => RunStep(Steps.Frame, static c => c.OnFrame());

    internal static void RunFixedSteps() => RunStep(Steps.Fixed, static c => c.OnFixedStep());

    internal static void RunLateFrames() => RunStep(Steps.Late, static c => c.OnLateFrame());

    internal static void TellPause(bool paused)
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i].IsActive) Guard.Run(components[i], paused ? static c => c.OnPause(true) : static c => c.OnPause(false));
    }

    internal static void Reset()
    {
        components.Clear();
        unstarted.Clear();
        doomed.Clear();
        hasGaps = false;
    }

    // In the order of creation. Components created in the meantime wait until they are started.
    static void RunStep(Steps step, Action<Component> run)
    {
        var count = components.Count;
        for (var i = 0; i < count; i++)
        {
            var component = components[i];
            if ((component.Steps & step) != 0 && component.IsStarted && component.IsShown) Guard.Run(component, run);
        }
    }

    static void Create(Node node)
    {
        if (!node.Active) return;
        ForEach(node.Components, Create);
        ForEach(node.Children, Create);
    }

    static void Create(Component component)
    {
        if (component.IsCreated || !component.Enabled || component.IsEnding) return;
        component.IsCreated = true;
        component.BornInFrame = GameTime.Frame;
        components.Add(component);
        unstarted.Add(component);
        Guard.Run(component, static c => c.OnCreate());
    }

    static void ShowBelow(Node node)
    {
        if (!node.Active) return;
        ForEach(node.Components, Show);
        ForEach(node.Children, ShowBelow);
    }

    static void Show(Component component)
    {
        if (component.IsShown || !component.IsCreated || !MayShow(component)) return;
        component.IsShown = true;
        Guard.Run(component, static c => c.OnShow());
    }

    // Checked before each callback, because the previous one may have switched anything on or off.
    static bool MayShow(Component component) => component.Enabled && !component.IsEnding && component.Node.IsActive;

    static void DestroyBelow(Node node)
    {
        node.IsEnding = true;
        ForEach(node.Components, Destroy);
        ForEach(node.Children, DestroyBelow);
        node.IsDestroyed = true;
        Tweens.StopOf(node);
    }

    static void Destroy(Component component)
    {
        component.IsEnding = true;
        if (component.IsCreated)
        {
            component.IsCreated = false; // OnDestroy runs only once, even if it destroys the object again
            Guard.Run(component, static c => c.OnDestroy());
        }
        component.IsDestroyed = true;
        hasGaps = true;
        Tweens.StopOf(component);
    }

    // A callback may add, move or destroy siblings. Then the loop starts over, so that none is missed; those that have
    // already had this callback ignore it.
    static void ForEach<T>(IReadOnlyList<T> things, Action<T> step) where T : Thing
    {
        for (var i = 0; i < things.Count;)
        {
            var thing = things[i];
            step(thing);
            i = i < things.Count && things[i] == thing ? i + 1 : 0;
        }
    }
}
