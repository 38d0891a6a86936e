using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A component that knows the pool to which its object goes back.</summary>
public abstract class PoolItem : Component
{
    public GameObjectPool? pool;
}

/// <summary>Keeps copies of one template for reuse.</summary>
public sealed class GameObjectPool(Action<Node>? onCopy = null) : IShared
{
    readonly List<Node> free = [];
    readonly List<Node> inUse = [];

    // In which use of an object a delayed return was asked for: a later user must not lose it.
    readonly Dictionary<Node, int> uses = [];

    public Node? template { get; private set; }

    public IReadOnlyList<Node> Free => free;

    /// <summary>Objects handed out or added, in their order.</summary>
    public IReadOnlyList<Node> InUse => inUse;

    /// <summary>Adds a hidden copy of a template under a parent.</summary>
    public void AddInstance(Node template, Node? parent)
    {
        this.template = template;
        var copy = template.Copy(parent, hidden: true);
        free.Add(copy);
        if (copy.Get<PoolItem>() is { } item) item.pool = this;
        onCopy?.Invoke(copy);
    }

    /// <summary>A free object, shown; with none left a new copy, if the pool may grow.</summary>
    public Node? Get(bool grow)
    {
        if (TakeFree() is { } taken) return taken;
        if (!grow) return null;
        var living = inUse.Find(static node => node.Exists());
        var source = template.OrNone() ?? living;
        var parent = living?.Parent ?? template.OrNone()?.Parent;
        if (source is null || parent is null) return null;
        Log.Debug($"getInCache overloaded : {source.Name} : {inUse.Count}");
        AddInstance(source, parent);
        return TakeFree();
    }

    public void AddInUse(Node node) => inUse.Add(node);

    /// <summary>Takes an object back, as visible as it is.</summary>
    public void Release(Node node)
    {
        inUse.Remove(node);
        uses[node] = uses.GetValueOrDefault(node) + 1;
        if (node.Exists() && !free.Contains(node)) free.Add(node);
    }

    public void Release(Node node, bool active)
    {
        if (node.Exists()) node.Active = active;
        Release(node);
    }

    /// <summary>Hides and takes back an object after a time, unless it has been taken back by then.</summary>
    public void ReleaseAfter(Node node, float seconds)
    {
        if (seconds <= 0) return;
        var use = uses.GetValueOrDefault(node);
        TaskHost.Instance.Run(TaskUtils.DelayedCall(seconds, () =>
        {
            if (node.Exists() && uses.GetValueOrDefault(node) == use) Release(node, active: false);
        }));
    }

    public void ReleaseAll()
    {
        while (inUse.Count > 0) Release(inUse[0], active: false);
    }

    Node? TakeFree()
    {
        while (free.Count > 0)
        {
            var node = free[0];
            free.RemoveAt(0);
            if (!node.Exists()) continue;
            inUse.Add(node);
            node.Active = true;
            return node;
        }
        return null;
    }
}
