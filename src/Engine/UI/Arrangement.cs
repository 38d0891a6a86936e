using System.Numerics;

namespace Hitline.Engine;

/// <summary>Places the active children of its object once a frame, after everything else has moved.</summary>
public abstract class Arrangement : Component
{
    static readonly List<Arrangement> all = [];

    /// <summary>Room kept free along the edges.</summary>
    public Border Padding { get; set; }

    /// <summary>The object takes the size of what it holds.</summary>
    public bool FitsContent { get; set; }

    protected internal override void OnShow() => all.Add(this);

    protected internal override void OnHide() => all.Remove(this);

    /// <summary>Places the children now, for who needs their places in this frame.</summary>
    public abstract void Arrange();

    // Inner ones are shown after outer ones, and outer ones need their size.
    internal static void ArrangeAll()
    {
        for (var i = all.Count - 1; i >= 0; i--) Guard.Run(all[i], static one => one.Arrange());
    }

    internal static void Reset() => all.Clear();

    protected static bool Counts(Node child) => child is { Active: true, Area: not null, IsDestroyed: false };

    /// <summary>Puts a child's upper left corner at a place measured from the object's own.</summary>
    protected static void Put(Node child, float x, float y)
    {
        var area = child.Area!;
        (area.From, area.To) = (new(0, 1), new(0, 1));
        area.Position = new(x + area.Pivot.X * area.Size.X, -y - (1 - area.Pivot.Y) * area.Size.Y);
    }

    protected void Fit(Vector2 content)
    {
        if (FitsContent) Node.MakeArea().SetActual(content + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom));
    }
}
