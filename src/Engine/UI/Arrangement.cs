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

/// <summary>Children side by side, or one below the other.</summary>
public sealed class Row : Arrangement
{
    public bool Vertical { get; init; }
    public float Gap { get; set; }

    /// <summary>Where the children stand across the row, and where the whole row stands along it: 0 start, 1 end.</summary>
    public float Across { get; set; }
    public float Along { get; set; }

    public override void Arrange()
    {
        var (length, width) = (-Gap, 0f);
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            var size = Turned(child.Area!.Actual);
            length += size.X + Gap;
            width = Math.Max(width, size.Y);
        }
        length = Math.Max(0, length);
        Fit(Turned(new(length, width)));
        var area = Node.MakeArea();
        var room = Turned(new(area.Width - Padding.Left - Padding.Right, area.Height - Padding.Top - Padding.Bottom));
        var at = Math.Max(0, room.X - length) * Along;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            var size = Turned(child.Area!.Actual);
            var place = Turned(new(at, (room.Y - size.Y) * Across));
            Put(child, Padding.Left + place.X, Padding.Top + place.Y);
            at += size.X + Gap;
        }
    }

    Vector2 Turned(Vector2 size) => Vertical ? new(size.Y, size.X) : size;
}

/// <summary>Children of one size in rows, from the upper left.</summary>
public sealed class Grid : Arrangement
{
    public required int Columns { get; init; }
    public required Vector2 Cell { get; init; }
    public Vector2 Gap { get; set; }

    public override void Arrange()
    {
        var count = 0;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (!Counts(child)) continue;
            child.Area!.Size = Cell;
            Put(child, Padding.Left + count % Columns * (Cell.X + Gap.X), Padding.Top + count / Columns * (Cell.Y + Gap.Y));
            count++;
        }
        var rows = (count + Columns - 1) / Columns;
        Fit(new(Columns * (Cell.X + Gap.X) - Gap.X, Math.Max(0, rows * (Cell.Y + Gap.Y) - Gap.Y)));
    }
}
