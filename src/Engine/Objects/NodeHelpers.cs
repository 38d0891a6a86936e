namespace Hitline.Engine;

public static class NodeHelpers
{
    /// <summary>Destroys every child at the end of the frame.</summary>
    public static void DestroyChildren(this Node node)
    {
        foreach (var child in node.Children) child.Destroy();
    }

    /// <summary>Puts the object and all below it on a layer.</summary>
    public static void SetLayer(this Node node, int layer)
    {
        node.Layer = layer;
        foreach (var child in node.Children) child.SetLayer(layer);
    }

    public static T GetOrAddComponent<T>(this Node node) where T : Component, new() => node.Get<T>() ?? node.Add<T>();
}
