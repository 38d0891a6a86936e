using System.Numerics;

namespace Hitline.Engine;

/// <summary>Shows a sprite in the world.</summary>
public sealed class SpriteView : Visual
{
    public Sprite? Sprite { get; set; }

    /// <summary>Width and height to which the sprite is stretched, in world units; 0 keeps the sprite's own size.</summary>
    public Vector2 Size { get; set; }

    /// <summary>The resulting width and height in world units, before the object's scale.</summary>
    public Vector2 UnitSize => Sprite is null ? Vector2.Zero : new(
        Size.X != 0 ? Size.X : Sprite.Size.X / Sprite.PixelsPerUnit,
        Size.Y != 0 ? Size.Y : Sprite.Size.Y / Sprite.PixelsPerUnit);

    /// <summary>The lower left and the upper right corner, in world coordinates.</summary>
    public (Vector2 Min, Vector2 Max) Bounds
    {
        get
        {
            if (Sprite is null) return (Node.Position, Node.Position);
            var size = UnitSize;
            var low = -size * Sprite.Pivot;
            var a = Node.ToWorld(low);
            var b = Node.ToWorld(low + size);
            var c = Node.ToWorld(low + new Vector2(size.X, 0));
            var d = Node.ToWorld(low + new Vector2(0, size.Y));
            var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
            var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
            return (min, max);
        }
    }

    protected internal override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        if (Sprite is not { } sprite) return;
        var size = UnitSize;
        var (left, bottom) = (-size.X * sprite.Pivot.X, -size.Y * sprite.Pivot.Y);
        list.Add(sprite, matrix, left, bottom, left + size.X, bottom + size.Y, DrawList.Pack(Color));
    }
}
