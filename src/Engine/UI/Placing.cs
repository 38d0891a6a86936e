using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Words to describe where a control stands, so that a screen reads from top to bottom. Distances lead inwards from the
/// named edge or corner of the parent.
/// </summary>
public static class Placing
{
    public static Node Sized(this Node node, float width, float height)
    {
        node.MakeArea().Size = new(width, height);
        return node;
    }

    /// <summary>In an arrangement, for what has no text of its own.</summary>
    public static Node Tall(this Node node, float height) => node.Sized(node.MakeArea().Size.X, height);

    /// <summary>In a row: takes the width that the others leave; several share it.</summary>
    public static Node Rest(this Node node, float share = 1)
    {
        node.MakeArea().Rest = share;
        return node;
    }

    /// <summary>Stays where it hangs, although its parent arranges the others: pins, stripes, marks.</summary>
    public static Node Apart(this Node node)
    {
        node.MakeArea().IsApart = true;
        return node;
    }

    public static Node Center(this Node node, float x = 0, float y = 0) => node.Hang(new(0.5f, 0.5f), x, y);

    public static Node Top(this Node node, float down, float x = 0) => node.Hang(new(0.5f, 1), x, -down);

    public static Node Bottom(this Node node, float up, float x = 0) => node.Hang(new(0.5f, 0), x, up);

    public static Node Left(this Node node, float inwards, float y = 0) => node.Hang(new(0, 0.5f), inwards, y);

    public static Node Right(this Node node, float inwards, float y = 0) => node.Hang(new(1, 0.5f), -inwards, y);

    public static Node TopLeft(this Node node, float x, float down) => node.Hang(new(0, 1), x, -down);

    public static Node TopRight(this Node node, float inwards, float down) => node.Hang(new(1, 1), -inwards, -down);

    public static Node BottomLeft(this Node node, float x, float up) => node.Hang(new(0, 0), x, up);

    public static Node BottomRight(this Node node, float inwards, float up) => node.Hang(new(1, 0), -inwards, up);

    /// <summary>Covers the parent but for these margins.</summary>
    public static Node Stretch(this Node node, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        node.MakeArea().Fill(left, bottom, right, top);
        return node;
    }

    /// <summary>As wide as the parent but for the margins, at a distance from its upper edge.</summary>
    public static Node TopBar(this Node node, float height, float down = 0, float margin = 0) => node.Bar(1, height, -down, margin);

    /// <summary>As wide as the parent but for the margins, at a distance from its lower edge.</summary>
    public static Node BottomBar(this Node node, float height, float up = 0, float margin = 0) => node.Bar(0, height, up, margin);

    static Node Bar(this Node node, float edge, float height, float y, float margin)
    {
        var area = node.MakeArea();
        (area.From, area.To, area.Pivot) = (new(0, edge), new(1, edge), new(0.5f, edge));
        (area.Size, area.Position) = (new(-2 * margin, height), new(0, y));
        return node;
    }

    // The control's own point of the same name lies on the parent's.
    static Node Hang(this Node node, Vector2 point, float x, float y)
    {
        var area = node.MakeArea();
        (area.From, area.To, area.Pivot, area.Position) = (point, point, point, new(x, y));
        return node;
    }
}
