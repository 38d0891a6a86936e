using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// Methods that place a control, named so that the code of a screen reads from top to bottom. Distances are measured
/// inwards from the named edge or corner of the parent.
/// </summary>
public static class Placing
{
    public static Node Sized(this Node node, float width, float height)
    {
        node.MakeArea().Size = new(width, height);
        return node;
    }

    /// <summary>Sets only the height, for controls without text in a layout group, which sets their width.</summary>
    public static Node Tall(this Node node, float height) => node.Sized(node.MakeArea().Size.X, height);

    /// <summary>In a row: takes the width that the others leave. Several such controls share it by weight.</summary>
    public static Node Flex(this Node node, float weight = 1)
    {
        node.MakeArea().Flex = weight;
        return node;
    }

    /// <summary>Keeps the control's position when its parent arranges its children; for pins, stripes and marks.</summary>
    public static Node Floating(this Node node)
    {
        node.MakeArea().IsFloating = true;
        return node;
    }

    public static Node Center(this Node node, float x = 0, float y = 0) => node.Anchor(new(0.5f, 0.5f), x, y);

    public static Node Top(this Node node, float down, float x = 0) => node.Anchor(new(0.5f, 1), x, -down);

    public static Node Bottom(this Node node, float up, float x = 0) => node.Anchor(new(0.5f, 0), x, up);

    public static Node Left(this Node node, float inwards, float y = 0) => node.Anchor(new(0, 0.5f), inwards, y);

    public static Node Right(this Node node, float inwards, float y = 0) => node.Anchor(new(1, 0.5f), -inwards, y);

    public static Node TopLeft(this Node node, float x, float down) => node.Anchor(new(0, 1), x, -down);

    public static Node TopRight(this Node node, float inwards, float down) => node.Anchor(new(1, 1), -inwards, -down);

    public static Node BottomLeft(this Node node, float x, float up) => node.Anchor(new(0, 0), x, up);

    public static Node BottomRight(this Node node, float inwards, float up) => node.Anchor(new(1, 0), -inwards, up);

    /// <summary>Fills the parent except for these margins.</summary>
    public static Node Stretch(this Node node, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        node.MakeArea().Fill(left, bottom, right, top);
        return node;
    }

    /// <summary>Spans the width of the parent except for the margins, at a distance from its upper edge.</summary>
    public static Node TopBar(this Node node, float height, float down = 0, float margin = 0) =>
        node.Bar(1, height, -down, margin);

    /// <summary>Spans the width of the parent except for the margins, at a distance from its lower edge.</summary>
    public static Node BottomBar(this Node node, float height, float up = 0, float margin = 0) =>
        node.Bar(0, height, up, margin);

    static Node Bar(this Node node, float edge, float height, float y, float margin)
    {
        var area = node.MakeArea();
        area.AnchorMin = new(0, edge);
        area.AnchorMax = new(1, edge);
        area.Pivot = new(0.5f, edge);
        area.Size = new(-2 * margin, height);
        area.Position = new(0, y);
        return node;
    }

    // Anchors a point of the control, such as its top left corner, to the same point of the parent.
    static Node Anchor(this Node node, Vector2 point, float x, float y)
    {
        var area = node.MakeArea();
        area.AnchorMin = area.AnchorMax = area.Pivot = point;
        area.Position = new(x, y);
        return node;
    }
}
