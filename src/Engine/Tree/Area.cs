using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// The rectangle of an interface control. It is anchored to two points of the parent's rectangle, given as fractions from its
/// bottom left. <see cref="Size"/> is added to the distance between these anchors, and <see cref="Position"/> is the offset
/// from the anchored point to the control's pivot.
/// </summary>
public sealed class Area
{
    readonly Node node;
    Vector2 from = new(0.5f), to = new(0.5f), pivot = new(0.5f), position, size = new(100);
    Vector2 actualSize;

    internal Area(Node node)
    {
        this.node = node;
        node.MarkMoved();
    }

    /// <summary>Lower left anchor on the parent, 0 to 1.</summary>
    public Vector2 AnchorMin { get => from; set => Change(ref from, value); }

    /// <summary>Upper right anchor on the parent, 0 to 1.</summary>
    public Vector2 AnchorMax { get => to; set => Change(ref to, value); }

    /// <summary>The control's own point that is positioned, and around which it is rotated and scaled, 0 to 1.</summary>
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    public Vector2 Position { get => position; set => Change(ref position, value); }

    public Vector2 Size { get => size; set => Change(ref size, value); }

    /// <summary>In a row: weight with which the control shares the width that the others leave; 0 for its own width.</summary>
    internal float Flex { get; set; }

    /// <summary>Whether the control keeps its position when its parent arranges its children.</summary>
    internal bool IsFloating { get; set; }

    /// <summary>The resulting width and height.</summary>
    public Vector2 ActualSize
    {
        get
        {
            _ = node.WorldMatrix;
            return actualSize;
        }
    }

    public float Width => ActualSize.X;
    public float Height => ActualSize.Y;

    /// <summary>The edges in the control's local space.</summary>
    public float Left => -pivot.X * Width;
    public float Bottom => -pivot.Y * Height;
    public float Right => Left + Width;
    public float Top => Bottom + Height;

    /// <summary>Whether a screen position lies in the rectangle, even if that is rotated.</summary>
    public bool Contains(Vector2 screenPoint)
    {
        var (x, y) = (ActualSize.X, ActualSize.Y);
        var local = node.ToLocal(screenPoint);
        return x > 0 && y > 0 && local.X >= Left && local.X < Right && local.Y >= Bottom && local.Y < Top;
    }

    /// <summary>Sets the resulting width and height, whatever the anchors are.</summary>
    public void SetActualSize(Vector2 wanted) => Size += wanted - ActualSize;

    /// <summary>Anchors all four edges to those of the parent, moved inwards by these margins.</summary>
    public Area Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        Size = new(-left - right, -bottom - top);
        Position = new(left * (1 - pivot.X) - right * pivot.X, bottom * (1 - pivot.Y) - top * pivot.Y);
        return this;
    }

    internal Area CopyFor(Node copy) =>
        new(copy) { from = from, to = to, pivot = pivot, position = position, size = size, Flex = Flex, IsFloating = IsFloating };

    /// <summary>Computes the resulting size. Returns the position of the pivot, relative to the parent's pivot.</summary>
    internal Vector2 UpdatePosition(Area? parent)
    {
        if (parent is null)
        {
            actualSize = size;
            return position;
        }
        var lowerLeft = (from - parent.pivot) * parent.actualSize;
        var span = (to - from) * parent.actualSize;
        actualSize = span + size;
        return lowerLeft + span * pivot + position;
    }

    void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        node.MarkMoved();
    }
}
