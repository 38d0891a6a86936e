namespace Hitline.Engine;

/// <summary>Searches for components and children. They start with the object itself, and then go depth first.</summary>
public sealed partial class Node
{
    /// <summary>Returns the first component of a type on this object.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found) return found;
        return null;
    }

    /// <summary>Returns the first component of a type on this object or below it.</summary>
    public T? Find<T>(bool withHidden = false) where T : class
    {
        if (!withHidden && !active) return null;
        if (Get<T>() is { } here) return here;
        foreach (var child in children)
            if (child.Find<T>(withHidden) is { } below) return below;
        return null;
    }

    /// <summary>Returns all components of a type on this object and below it.</summary>
    public IEnumerable<T> FindAll<T>(bool withHidden = false) where T : class
    {
        if (!withHidden && !active) yield break;
        foreach (var component in components)
            if (component is T found) yield return found;
        foreach (var child in children)
            foreach (var found in child.FindAll<T>(withHidden)) yield return found;
    }

    /// <summary>Returns the first component of a type on this object or above it.</summary>
    public T? FindAbove<T>() where T : class
    {
        for (var node = this; node is not null; node = node.Parent)
            if (node.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Returns a child by its name, or a deeper one by a path with slashes. Finds hidden ones, too.</summary>
    public Node? Child(string path)
    {
        var node = this;
        foreach (var name in path.Split('/'))
        {
            node = node.children.Find(child => child.Name == name);
            if (node is null) return null;
        }
        return node;
    }
}
