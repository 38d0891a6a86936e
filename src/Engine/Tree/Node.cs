namespace Hitline.Engine;

/// <summary>
/// An object of the tree: it has a name, a position, components and an ordered list of children. A tree without a parent is a
/// template, whose components run only in its copies. Everything below <see cref="Scenes.Root"/> is live.
/// </summary>
public sealed partial class Node : EngineObject
{
    readonly List<Node> children = [];
    readonly List<Component> components = [];
    bool active = true;

    public Node(string name, Node? parent = null)
    {
        Name = name;
        if (parent is null) return;
        Layer = parent.Layer;
        SetParent(parent, keepWorldTransform: false);
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>The layer of the object, as a bit. Cameras draw the layers in their mask. New children inherit it.</summary>
    public int Layer { get; set; } = 1;

    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => children;
    public IReadOnlyList<Component> Components => components;

    // Stored here because the painter needs them from every object in every frame.
    internal Visual? Visual { get; private set; }
    internal Fader? Fader { get; private set; }
    internal ClipMask? ClipMask { get; private set; }
    internal Canvas? Canvas { get; private set; }

    /// <summary>Whether this is the root of a live tree: the scene, or what survives it.</summary>
    internal bool IsSceneRoot { get; init; }

    public Node Root
    {
        get
        {
            var node = this;
            while (node.Parent is { } parent) node = parent;
            return node;
        }
    }

    /// <summary>The node's own switch. The node may still be hidden by an ancestor.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            if (value) Lifecycle.Show(this);
            else Lifecycle.Hide(this);
        }
    }

    /// <summary>Whether the node is in a live tree and switched on, along with all its ancestors.</summary>
    public bool IsActive
    {
        get
        {
            for (var node = this; ; node = node.Parent)
            {
                if (!node.active || node.IsBeingDestroyed) return false;
                if (node.Parent is null) return node.IsSceneRoot;
            }
        }
    }

    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent) return;
            parent.children.Remove(this);
            parent.children.Insert(Math.Clamp(value, 0, parent.children.Count), this);
        }
    }

    public T Add<T>(T component) where T : Component
    {
        component.Node = this;
        component.ReadSteps();
        Take(component);
        Lifecycle.Show(this);
        return component;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Moves the node to another parent, as its last child. Without a parent it becomes a template.</summary>
    public void SetParent(Node? parent, bool keepWorldTransform = true)
    {
        if (Parent == parent) return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"{Name} can't become a child of itself");
        var matrix = keepWorldTransform ? WorldMatrix : default;
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        MarkMoved();
        if (keepWorldTransform) WorldMatrix = matrix;
        if (IsActive) Lifecycle.Show(this);
        else Lifecycle.Hide(this);
    }

    /// <summary>Destroys the object after the late callbacks of this frame. Until then it keeps its place.</summary>
    public void Destroy() => Lifecycle.DestroyLater(this);

    /// <summary>Destroys the object before this call returns.</summary>
    public void DestroyNow() => Lifecycle.End(this);

    /// <summary>Keeps the object, with everything below it, when the scene is replaced.</summary>
    public void MakePersistent() => SetParent(Scenes.Persistent);

    void Take(Component component)
    {
        components.Add(component);
        switch (component)
        {
            case Visual visual: Visual = visual; break;
            case Fader fader: Fader = fader; break;
            case ClipMask window: ClipMask = window; break;
            case Canvas canvas: Canvas = canvas; break;
        }
    }

    internal void Detach()
    {
        Parent?.children.Remove(this);
        Parent = null;
    }

    public override string ToString() => Parent is { IsSceneRoot: false } ? $"{Parent}/{Name}" : Name;
}
