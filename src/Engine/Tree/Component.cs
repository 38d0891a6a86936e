using System.Collections;
using System.Reflection;

namespace Hitline.Engine;

/// <summary>
/// A piece of behaviour on a node. Its callbacks come in this order: <see cref="OnCreate"/>, <see cref="OnShow"/>,
/// <see cref="OnStart"/>, then those of each frame, <see cref="OnHide"/> (and later <see cref="OnShow"/> again),
/// <see cref="OnDestroy"/>.
/// </summary>
public abstract class Component : EngineObject
{
    bool enabled = true;

    /// <summary>The node that the component belongs to. Set when the component is added, and never changed.</summary>
    public Node Node { get; internal set; } = null!;

    internal bool IsCreated { get; set; }
    internal bool IsShown { get; set; }
    internal bool IsStarted { get; set; }
    internal int CreatedInFrame { get; set; }
    internal Steps Steps { get; private set; }

    /// <summary>The component's own switch. Its node and the node's ancestors have to be active as well.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (value) Lifecycle.Show(Node);
            else Lifecycle.Hide(this);
        }
    }

    /// <summary>Whether the component takes part in the frame: it exists, is enabled, and its node is active.</summary>
    public bool IsActive => IsShown && !IsDestroyed;

    /// <summary>Called once, when the object first becomes active.</summary>
    protected internal virtual void OnCreate() { }

    /// <summary>Called after <see cref="OnCreate"/>, and whenever the component is shown again.</summary>
    protected internal virtual void OnShow() { }

    /// <summary>Called once, before the first <see cref="OnFrame"/> and in a later frame than <see cref="OnCreate"/>.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Called fifty times per second of game time.</summary>
    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnFrame() { }

    /// <summary>Called in every frame, after all <see cref="OnFrame"/> callbacks, coroutines and tweens.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>Called when the component, its node or an ancestor is switched off, and before destruction.</summary>
    protected internal virtual void OnHide() { }

    protected internal virtual void OnDestroy() { }

    /// <summary>Called when the window has lost the focus, or got it back.</summary>
    protected internal virtual void OnPause(bool paused) { }

    /// <summary>Starts a coroutine; its first step runs within this call. It ends when the component is hidden.</summary>
    public Coroutine Run(IEnumerator task) => Coroutines.Start(this, task);

    public void StopCoroutines() => Coroutines.StopOf(this);

    public T? Get<T>() where T : class => Node.Get<T>();

    internal void ReadSteps() => Steps = StepsOf(GetType());

    internal Component CopyFor(Node node)
    {
        var copy = (Component)MemberwiseClone();
        copy.Node = node;
        copy.IsCreated = copy.IsShown = copy.IsStarted = copy.IsDestroyed = copy.IsBeingDestroyed = false;
        return copy;
    }

    static readonly Dictionary<Type, Steps> stepsOfType = [];

    // A component is only called for the callbacks that its class overrides.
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
