using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Pixels that a host can draw: RGBA, rows from the top, colour multiplied by alpha. A host keeps its own copy under
/// <see cref="Native"/> and makes it anew when <see cref="Version"/> has changed.
/// </summary>
public abstract class Texture : IShared
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }

    /// <summary>Drawn finer than the screen. Where it is shrunk much, hosts show a copy of half its size, else its outlines look jagged.</summary>
    public bool IsFine { get; set; }

    /// <summary>Grows whenever the pixels change.</summary>
    public int Version { get; protected set; }

    /// <summary>What the host made of it, and of which version.</summary>
    public object? Native { get; set; }

    public int NativeVersion { get; set; } = -1;

    /// <summary>Rows that changed since the host last copied the pixels.</summary>
    public virtual Range ChangedRows => ..Height;

    /// <summary>The pixels, at the moment when the host wants to copy them.</summary>
    public abstract byte[] Pixels { get; }

    /// <summary>The host has copied the pixels; those that can be had again need not stay in memory.</summary>
    public virtual void Copied() { }
}

/// <summary>A texture filled by code: a glyph page, a plain white dot, a picture from the web.</summary>
public sealed class PixelTexture : Texture
{
    readonly byte[] pixels;
    int changedFrom, changedTo;

    public PixelTexture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height) = (width, height);
        this.pixels = pixels ?? new byte[width * height * 4];
        changedTo = height;
    }

    /// <summary>A single white dot, for plain coloured areas.</summary>
    public static PixelTexture White { get; } = new(1, 1, [255, 255, 255, 255]);

    public override Range ChangedRows => changedFrom..changedTo;
    public override byte[] Pixels => pixels;
    public override void Copied() => (changedFrom, changedTo) = (Height, 0);

    /// <summary>The pixels to write into; the host copies them before the next drawing.</summary>
    public Span<byte> Change() => Change(0, Height);

    /// <summary>All pixels, of which only some rows will be written.</summary>
    public Span<byte> Change(int top, int rows)
    {
        Version++;
        (changedFrom, changedTo) = (Math.Min(changedFrom, top), Math.Max(changedTo, top + rows));
        return pixels;
    }
}
