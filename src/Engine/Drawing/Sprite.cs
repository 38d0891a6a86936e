using System.Numerics;

namespace Hitline.Engine;

/// <summary>Widths kept along the edges of a stretched picture, in screen pixels.</summary>
public readonly record struct Border(float Top, float Right, float Bottom, float Left)
{
    public bool IsEmpty => Top == 0 && Right == 0 && Bottom == 0 && Left == 0;
}

/// <summary>A part of a texture.</summary>
public sealed class Sprite : IShared
{
    public Sprite(string name, Texture texture, float x, float y, float width, float height)
    {
        (Name, Texture) = (name, texture);
        (Left, Top, Right, Bottom) = (x, y, x + width, y + height);
        Size = new(width, height);
    }

    /// <summary>Stands in for a picture that can't be had, so that the gap is seen.</summary>
    public static Sprite Missing { get; } =
        new("missing", new PixelTexture(1, 1, [255, 0, 255, 255]), 0, 0, 1, 1) { Size = new(100, 100) };

    /// <summary>One white pixel, to be coloured and stretched.</summary>
    public static Sprite Plain { get; } = new("plain", PixelTexture.White, 0, 0, 1, 1);

    public string Name { get; }
    public Texture Texture { get; }

    /// <summary>Where it comes from. A sprite in use keeps its atlas.</summary>
    public Atlas? Atlas { get; init; }

    /// <summary>Its place in the texture, in the texture's pixels, y down.</summary>
    public float Left { get; }
    public float Top { get; }
    public float Right { get; }
    public float Bottom { get; }

    /// <summary>Width and height in pixels of the 1080 × 1920 screen.</summary>
    public Vector2 Size { get; init; }

    /// <summary>The point that sits on the object, as a share of the size, from the bottom left.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>Screen pixels that make one unit of the world.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    public Border Border { get; init; }

    public override string ToString() => Name;
}
