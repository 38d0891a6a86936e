namespace Hitline.Engine;

/// <summary>Leads components through their lives: creation, showing, hiding and destruction, each once and in order.</summary>
static class Lives
{
    static readonly List<Component> components = [];
    static readonly List<Component> unstarted = [];
    static readonly List<Node> doomed = [];
    static bool hasGaps;

    /// <summary>Creates and shows what has become active at or below a node.</summary>
    internal static void Show(Node node)
    {
        if (!node.IsActive) return;
        Create(node);
        ShowBelow(node);
    }

    /// <summary>Hides everything at and below a node that is no longer active.</summary>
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

    /// <summary>Will end a node after the late steps of this frame.</summary>
    internal static void Doom(Node node) => doomed.Add(node);

    /// <summary>Ends what was asked to end. What that dooms in turn ends too.</summary>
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

    // In the order of creation. What is created meanwhile waits for its start.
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

    // Asked anew before each step, since the one before may have switched anything on or off.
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
            component.IsCreated = false; // its last step comes once, whoever else ends it meanwhile
            Guard.Run(component, static c => c.OnDestroy());
        }
        component.IsDestroyed = true;
        hasGaps = true;
        Tweens.StopOf(component);
    }

    // A step may add, move and end its neighbours. Then all of them are looked at again: none is left out, and none has
    // the same step twice.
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
