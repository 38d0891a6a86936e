using System.Collections;
using System.Reflection;

namespace Hitline.Engine;

/// <summary>
/// A piece of behaviour on a node. Its steps, in the order of its life: created, shown, started, then one frame after
/// the other, hidden (and shown again), destroyed.
/// </summary>
public abstract class Component : Thing
{
    bool enabled = true;

    /// <summary>The object it belongs to; set when it is added and never changed.</summary>
    public Node Node { get; internal set; } = null!;

    internal bool IsCreated { get; set; }
    internal bool IsShown { get; set; }
    internal bool IsStarted { get; set; }
    internal int BornInFrame { get; set; }
    internal Steps Steps { get; private set; }

    /// <summary>Its own switch, besides those of its node and the node's ancestors.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (value) Lives.Show(Node);
            else Lives.Hide(this);
        }
    }

    /// <summary>Takes part in the frame: exists, is switched on and stands in an active place of the tree.</summary>
    public bool IsActive => IsShown && !IsDestroyed;

    /// <summary>Once, when the object is first active.</summary>
    protected internal virtual void OnCreate() { }

    /// <summary>After creation and at every later showing.</summary>
    protected internal virtual void OnShow() { }

    /// <summary>Once, before the first frame step, in a later frame than the creation.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Fifty times in a second of game time.</summary>
    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnFrame() { }

    /// <summary>After the frame steps, tasks and tweens of all.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>When the component, its object or an ancestor is switched off, and before destruction.</summary>
    protected internal virtual void OnHide() { }

    protected internal virtual void OnDestroy() { }

    /// <summary>The window has lost the focus, or got it back.</summary>
    protected internal virtual void OnPause(bool paused) { }

    /// <summary>Runs a stepwise task; its first step happens inside this call. It ends with this component, or when it is hidden.</summary>
    public RunningTask Run(IEnumerator task) => Tasks.Start(this, task);

    public void StopTasks() => Tasks.StopOf(this);

    public T? Get<T>() where T : class => Node.Get<T>();

    internal void ReadSteps() => Steps = StepsOf(GetType());

    internal Component CopyFor(Node node)
    {
        var copy = (Component)MemberwiseClone();
        copy.Node = node;
        copy.IsCreated = copy.IsShown = copy.IsStarted = copy.IsDestroyed = copy.IsEnding = false;
        return copy;
    }

    static readonly Dictionary<Type, Steps> stepsOfType = [];

    // A component is called only for the steps that its class has.
    static Steps StepsOf(Type type)
    {
        if (stepsOfType.TryGetValue(type, out var steps)) return steps;
        if (Has(nameof(OnFrame))) steps |= Steps.Frame;
        if (Has(nameof(OnFixedStep))) steps |= Steps.Fixed;
        if (Has(nameof(OnLateFrame))) steps |= Steps.Late;
        return stepsOfType[type] = steps;

        bool Has(string name) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);
    }
}

[Flags]
enum Steps { None = 0, Frame = 1, Fixed = 2, Late = 4 }
