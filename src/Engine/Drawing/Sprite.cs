using System.Numerics;

namespace Hitline.Engine;

/// <summary>Widths of the edges that keep their size when a sprite is stretched (nine-slice), in screen pixels.</summary>
public readonly record struct Border(float Top, float Right, float Bottom, float Left)
{
    public bool IsEmpty => Top == 0 && Right == 0 && Bottom == 0 && Left == 0;
}

/// <summary>A rectangular part of a texture.</summary>
public sealed class Sprite : IShared
{
    public Sprite(string name, Texture texture, float x, float y, float width, float height)
    {
        (Name, Texture) = (name, texture);
        (Left, Top, Right, Bottom) = (x, y, x + width, y + height);
        Size = new(width, height);
    }

    /// <summary>Bright placeholder for a missing picture, so that the gap is noticed.</summary>
    public static Sprite Missing { get; } =
        new("missing", new PixelTexture(1, 1, [255, 0, 255, 255]), 0, 0, 1, 1) { Size = new(100, 100) };

    /// <summary>A single white pixel, to be tinted and stretched.</summary>
    public static Sprite White { get; } = new("plain", PixelTexture.White, 0, 0, 1, 1);

    public string Name { get; }
    public Texture Texture { get; }

    /// <summary>The atlas that the sprite belongs to, if any. This keeps the atlas alive while the sprite is in use.</summary>
    public Atlas? Atlas { get; init; }

    /// <summary>Edges of the sprite in the texture, in texture pixels, with y down.</summary>
    public float Left { get; }
    public float Top { get; }
    public float Right { get; }
    public float Bottom { get; }

    /// <summary>Width and height in pixels of the 1080 × 1920 screen.</summary>
    public Vector2 Size { get; init; }

    /// <summary>The point of the sprite at the object's position, as a fraction of its size from the lower left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Screen pixels per world unit.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    public Border Border { get; init; }

    public override string ToString() => Name;
}
