namespace Hitline.Engine;

/// <summary>
/// Pixels that a host can draw: RGBA, rows from the top, colour multiplied by alpha. A host keeps its own copy under
/// <see cref="Native"/> and makes it anew when <see cref="Version"/> has changed.
/// </summary>
public abstract class Texture
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }

    /// <summary>Grows whenever the pixels change.</summary>
    public int Version { get; protected set; }

    /// <summary>What the host made of it, and of which version.</summary>
    public object? Native { get; set; }

    public int NativeVersion { get; set; } = -1;

    /// <summary>The pixels, at the moment when the host wants to copy them.</summary>
    public abstract ReadOnlySpan<byte> Pixels { get; }

    /// <summary>The host has copied the pixels; those that can be had again need not stay in memory.</summary>
    public virtual void Copied() { }
}

/// <summary>A texture filled by code: a glyph page, a plain white dot, a picture from the web.</summary>
public sealed class PixelTexture : Texture
{
    readonly byte[] pixels;

    public PixelTexture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height) = (width, height);
        this.pixels = pixels ?? new byte[width * height * 4];
    }

    /// <summary>A single white dot, for plain coloured areas.</summary>
    public static PixelTexture White { get; } = new(1, 1, [255, 255, 255, 255]);

    public override ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>The pixels to write into; the host copies them before the next drawing.</summary>
    public Span<byte> Change()
    {
        Version++;
        return pixels;
    }
}
