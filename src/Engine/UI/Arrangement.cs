using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Places the children of its object. Widths come from above and heights from below: each child is given its width and
/// answers the height that it needs. Hidden children and empty texts take no room. Only the outermost arrangement works
/// by itself, once a frame after everything else has moved; it calls those directly inside it.
/// </summary>
public abstract class Arrangement : Component
{
    static readonly List<Arrangement> all = [];

    /// <summary>From one child to the next.</summary>
    public float Gap { get; init; }
    /// <summary>Room kept free along the edges.</summary>
    public Border Padding { get; init; }
    /// <summary>The lowest height of the whole.</summary>
    public float Least { get; set; }

    protected internal override void OnShow() => all.Add(this);

    protected internal override void OnHide() => all.Remove(this);

    /// <summary>Places the children within a width, and answers the size of the whole.</summary>
    protected abstract Vector2 Place(float width, float least);

    /// <summary>As the outermost one: the object has a place of its own.</summary>
    protected abstract void Arrange();

    // Outer ones were shown before those in their boxes, which get their sizes from them.
    internal static void ArrangeAll()
    {
        for (var i = 0; i < all.Count; i++)
            if (!all[i].IsInner) Guard.Run(all[i], static one => one.Arrange());
    }

    internal static void Reset() => all.Clear();

    bool IsInner => Node is { Area.IsApart: false, Parent: { } parent } && parent.Get<Arrangement>() is { IsActive: true };

    protected static bool Counts(Node child) =>
        child is { Active: true, IsDestroyed: false, Area.IsApart: false } && child.Visual is not Label { IsEmpty: true };

    /// <summary>Gives a child its width, and answers the height that it needs.</summary>
    protected static float HeightAt(Node child, float width, float least = 0)
    {
        var area = child.Area!;
        var height = child.Get<Arrangement>() is { IsActive: true } inner ? inner.Place(width, Math.Max(least, inner.Least)).Y
            : child.Visual is Label text ? Math.Max(least, text.HeightAt(width))
            : area.Size.Y;
        (area.From, area.To, area.Size) = (new(0, 1), new(0, 1), new(width, height));
        return height;
    }

    /// <summary>Puts a child's upper left corner at a place measured from the object's own.</summary>
    protected static void Put(Node child, float x, float y)
    {
        var area = child.Area!;
        area.Position = new(x + area.Pivot.X * area.Size.X, -y - (1 - area.Pivot.Y) * area.Size.Y);
    }
}
