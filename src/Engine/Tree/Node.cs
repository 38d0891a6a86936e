namespace Hitline.Engine;

/// <summary>
/// An object of the tree: a name, a place, children in order and components. A tree without a parent is a template:
/// it is described, but lives only in its copies. What hangs under <see cref="Scenes.Root"/> lives.
/// </summary>
public sealed partial class Node : Thing
{
    readonly List<Node> children = [];
    readonly List<Component> components = [];
    bool active = true;

    public Node(string name, Node? parent = null)
    {
        Name = name;
        if (parent is null) return;
        Layer = parent.Layer;
        SetParent(parent, keepWorldPlace: false);
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";

    /// <summary>Decides which cameras draw the object: they hold a mask of layers. New children take it over.</summary>
    public int Layer { get; set; } = 1;

    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => children;
    public IReadOnlyList<Component> Components => components;

    // Kept at hand for the painter, which asks every object in every frame.
    internal Visual? Visual { get; private set; }
    internal Group? Group { get; private set; }
    internal Window? Window { get; private set; }
    internal Canvas? Canvas { get; private set; }

    /// <summary>The top of a living tree; set once for the scene and for what survives it.</summary>
    internal bool IsTop { get; init; }

    public Node Root
    {
        get
        {
            var node = this;
            while (node.Parent is { } parent) node = parent;
            return node;
        }
    }

    /// <summary>Its own switch; ancestors may still hide it.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            if (value) Lives.Show(this);
            else Lives.Hide(this);
        }
    }

    /// <summary>Placed and switched on, like all its ancestors.</summary>
    public bool IsActive
    {
        get
        {
            for (var node = this; ; node = node.Parent)
            {
                if (!node.active || node.IsEnding) return false;
                if (node.Parent is null) return node.IsTop;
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
        Lives.Show(this);
        return component;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Moves under another parent as its last child. Without one it becomes a template.</summary>
    public void SetParent(Node? parent, bool keepWorldPlace = true)
    {
        if (Parent == parent) return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"{Name} can't become a child of itself");
        var place = keepWorldPlace ? World : default;
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        MarkMoved();
        if (keepWorldPlace) World = place;
        if (IsActive) Lives.Show(this);
        else Lives.Hide(this);
    }

    /// <summary>Ends the object after the late steps of this frame; until then it keeps its place.</summary>
    public void Destroy() => Lives.Doom(this);

    /// <summary>Ends the object before this call returns.</summary>
    public void DestroyNow() => Lives.End(this);

    /// <summary>Keeps the object, and all below it, when the scene is replaced.</summary>
    public void Survive() => SetParent(Scenes.Survivors);

    void Take(Component component)
    {
        components.Add(component);
        switch (component)
        {
            case Visual visual: Visual = visual; break;
            case Group group: Group = group; break;
            case Window window: Window = window; break;
            case Canvas canvas: Canvas = canvas; break;
        }
    }

    internal void Detach()
    {
        Parent?.children.Remove(this);
        Parent = null;
    }

    public override string ToString() => Parent is { IsTop: false } ? $"{Parent}/{Name}" : Name;
}
