namespace Hitline.Engine;

/// <summary>Runs the life cycle of components: creation, showing, hiding and destruction, each once and in order.</summary>
static class Lifecycle
{
    static readonly List<Component> components = [];
    static readonly List<Component> unstarted = [];
    static readonly List<Node> destroyQueue = [];
    static bool hasDestroyed;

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
        if (!component.IsShown || CanShow(component)) return;
        component.IsShown = false;
        Coroutines.StopOf(component);
        Guard.Run(component, static c => c.OnHide());
    }

    /// <summary>Marks a node to be destroyed after the late callbacks of this frame.</summary>
    internal static void DestroyLater(Node node) => destroyQueue.Add(node);

    /// <summary>Destroys all marked nodes, including those that are marked in the process.</summary>
    internal static void DestroyQueued()
    {
        for (var i = 0; i < destroyQueue.Count; i++) End(destroyQueue[i]);
        destroyQueue.Clear();
        if (!hasDestroyed) return;
        hasDestroyed = false;
        components.RemoveAll(static component => component.IsDestroyed);
        unstarted.RemoveAll(static component => component.IsDestroyed);
    }

    internal static void End(Node node)
    {
        if (node.IsBeingDestroyed) return;
        node.IsBeingDestroyed = true;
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
            if (!component.IsActive || component.CreatedInFrame >= frame)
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

    internal static void NotifyPause(bool paused)
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i].IsActive) Guard.Run(components[i], paused, static (c, paused) => c.OnPause(paused));
    }

    internal static void Reset()
    {
        components.Clear();
        unstarted.Clear();
        destroyQueue.Clear();
        hasDestroyed = false;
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
        if (component.IsCreated || !component.Enabled || component.IsBeingDestroyed) return;
        component.IsCreated = true;
        component.CreatedInFrame = GameTime.Frame;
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
        if (component.IsShown || !component.IsCreated || !CanShow(component)) return;
        component.IsShown = true;
        Guard.Run(component, static c => c.OnShow());
    }

    // Checked before each callback, because the previous one may have switched anything on or off.
    static bool CanShow(Component component) => component.Enabled && !component.IsBeingDestroyed && component.Node.IsActive;

    static void DestroyBelow(Node node)
    {
        node.IsBeingDestroyed = true;
        ForEach(node.Components, Destroy);
        ForEach(node.Children, DestroyBelow);
        node.IsDestroyed = true;
        Tweens.StopOf(node);
    }

    static void Destroy(Component component)
    {
        component.IsBeingDestroyed = true;
        if (component.IsCreated)
        {
            component.IsCreated = false; // OnDestroy runs only once, even if it destroys the object again
            Guard.Run(component, static c => c.OnDestroy());
        }
        component.IsDestroyed = true;
        hasDestroyed = true;
        Tweens.StopOf(component);
    }

    // A callback may add, move or destroy siblings. Then the loop starts over, so that none is missed; those that have
    // already had this callback ignore it.
    static void ForEach<T>(IReadOnlyList<T> objects, Action<T> step) where T : EngineObject
    {
        for (var i = 0; i < objects.Count;)
        {
            var item = objects[i];
            step(item);
            i = i < objects.Count && objects[i] == item ? i + 1 : 0;
        }
    }
}
