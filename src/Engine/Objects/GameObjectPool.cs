using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A component that knows the pool to which its object returns.</summary>
public abstract class PoolItem : Component
{
    public GameObjectPool? pool;
}

/// <summary>Keeps copies of a template for reuse.</summary>
public sealed class GameObjectPool(Action<Node>? onCopy = null) : IShared
{
    readonly List<Node> free = [];
    readonly List<Node> inUse = [];

    // How often each object has been returned, so that a delayed return doesn't take an object away from its next user.
    readonly Dictionary<Node, int> uses = [];

    public Node? template { get; private set; }

    public IReadOnlyList<Node> Free => free;

    /// <summary>Objects that were handed out or added, in this order.</summary>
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

    /// <summary>Returns a free object and shows it. If none is left: a new copy with <paramref name="grow"/>, or null.</summary>
    public Node? Get(bool grow)
    {
        if (TakeFree() is { } taken) return taken;
        if (!grow) return null;
        var existing = inUse.Find(static node => node.Exists());
        var source = template.OrNull() ?? existing;
        var parent = existing?.Parent ?? template.OrNull()?.Parent;
        if (source is null || parent is null) return null;
        Log.Debug($"getInCache overloaded : {source.Name} : {inUse.Count}");
        AddInstance(source, parent);
        return TakeFree();
    }

    public void AddInUse(Node node) => inUse.Add(node);

    /// <summary>Takes an object back without hiding it.</summary>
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

    /// <summary>Hides and takes back an object after some seconds, unless that has happened by then. 0 does nothing.</summary>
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
