using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Lays out the children of its object. Widths are passed down and heights are passed up: each child is given its width and
/// returns the height that it needs. Hidden children and empty texts take no space. Only the outermost group runs by
/// itself, once a frame after everything else has moved; it calls those directly inside it.
/// </summary>
public abstract class LayoutGroup : Component
{
    static readonly List<LayoutGroup> all = [];

    /// <summary>Space between two children.</summary>
    public float Gap { get; init; }
    /// <summary>Space kept free along the edges.</summary>
    public Border Padding { get; init; }
    /// <summary>Smallest height of the whole group.</summary>
    public float MinHeight { get; set; }

    protected internal override void OnShow() => all.Add(this);

    protected internal override void OnHide() => all.Remove(this);

    /// <summary>Places the children within a width, and returns the size of the whole group.</summary>
    protected abstract Vector2 PlaceChildren(float width, float minHeight);

    /// <summary>Lays out the outermost group, whose object has its own position and size.</summary>
    protected abstract void Arrange();

    // The list has outer arrangements before those inside their children, which get their sizes from them.
    internal static void ArrangeAll()
    {
        for (var i = 0; i < all.Count; i++)
            if (!all[i].IsInner) Guard.Run(all[i], static one => one.Arrange());
    }

    internal static void Reset() => all.Clear();

    bool IsInner => Node.Area?.IsFloating == false && Node.Parent?.Get<LayoutGroup>() is { IsActive: true };

    protected static bool IsIncluded(Node child) =>
        child is { Active: true, IsDestroyed: false, Area.IsFloating: false } && child.Visual is not Label { IsEmpty: true };

    /// <summary>Gives a child its width, and returns the height that it needs.</summary>
    protected static float SizeChild(Node child, float width, float minHeight = 0)
    {
        var area = child.Area!;
        float height;
        if (child.Get<LayoutGroup>() is { IsActive: true } inner)
            height = inner.PlaceChildren(width, Math.Max(minHeight, inner.MinHeight)).Y;
        else if (child.Visual is Label text) height = Math.Max(minHeight, text.HeightAt(width));
        else height = area.Size.Y;
        area.AnchorMin = area.AnchorMax = new(0, 1);
        area.Size = new(width, height);
        return height;
    }

    /// <summary>Places a child's upper left corner, measured right and down from the object's own upper left corner.</summary>
    protected static void PlaceChild(Node child, float x, float y)
    {
        var area = child.Area!;
        area.Position = new(x + area.Pivot.X * area.Size.X, -y - (1 - area.Pivot.Y) * area.Size.Y);
    }
}
