using System.Numerics;

namespace Hitline.Engine;

public static class NodeHelpers
{
    /// <summary>Becomes the last child of a parent where it stands, with a local scale of 1.</summary>
    public static void SetParentUnitScale(this Node child, Node parent)
    {
        child.SetParent(parent);
        child.SiblingIndex = parent.Children.Count - 1;
        child.LocalScale = Vector2.One;
    }

    /// <summary>Destroys, at the end of the frame, the object of every active component of a kind here and below.</summary>
    public static void DestroyChildrenWith<T>(this Node node) where T : Component
    {
        foreach (var component in node.FindAll<T>().ToList()) component.Node.Destroy();
    }

    /// <summary>Destroys every child at the end of the frame.</summary>
    public static void DestroyChildren(this Node node)
    {
        foreach (var child in node.Children) child.Destroy();
    }

    public static void RemoveComponentImmediate<T>(this Node node) where T : Component
    {
        if (node.Get<T>() is { } component) Lives.End(component);
    }

    /// <summary>Puts the object and all below it on a layer.</summary>
    public static void SetLayer(this Node node, int layer)
    {
        node.Layer = layer;
        foreach (var child in node.Children) child.SetLayer(layer);
    }

    public static T GetOrAddComponent<T>(this Node node) where T : Component, new() => node.Get<T>() ?? node.Add<T>();

    /// <summary>Switches off what the scene has bound to a button, and removes what was added since.</summary>
    public static void ClearButtonListeners(this Button button)
    {
        button.ClickEnabled = false;
        button.RemoveAllAdded();
    }

    /// <summary>Keeps the image's width and gives it the height that fits its picture.</summary>
    public static void FitHeightToSprite(this Image image)
    {
        var area = image.Node.MakeArea();
        if (image.Sprite is not { } sprite || area.Width == 0 || area.Height == 0) return;
        area.SetActual(new(area.Width, area.Width * sprite.Size.Y / sprite.Size.X));
    }
}
