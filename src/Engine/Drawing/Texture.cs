using Hitline.Base;
using StbImageSharp;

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

    /// <summary>The pixels of a copy of half its size.</summary>
    public byte[] Halve()
    {
        var (pixels, row, width, height) = (Pixels, Width * 4, Width / 2, Height / 2);
        var half = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
        {
            var from = pixels.AsSpan(y * 2 * row, row * 2);
            var to = half.AsSpan(y * width * 4, width * 4);
            for (var i = 0; i < to.Length; i++)
            {
                var at = i / 4 * 8 + i % 4;
                to[i] = (byte)((from[at] + from[at + 4] + from[at + row] + from[at + row + 4] + 2) / 4);
            }
        }
        return half;
    }
}

/// <summary>A texture filled by code: a glyph page, a plain white dot, a picture from the web.</summary>
public sealed class PixelTexture : Texture
{
    /// <summary>Steps in which a JPG may come into focus; usual ones have ten. Each takes a few bytes, and as long as a whole picture.</summary>
    const int MostSteps = 50;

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

    /// <summary>Decodes the bytes of a picture file, on any thread.</summary>
    /// <exception cref="FormatException">They are no picture, or one that is larger than anything a game shows.</exception>
    public static PixelTexture Decode(byte[] file)
    {
        try
        {
            if (!(PngFile.Is(file) ? PngFile.FitsItsSize(file) : IsPlainJpg(file))
                || ImageInfo.FromStream(new PictureStream(file)) is not { Width: > 0 and <= PngFile.MostSide, Height: > 0 and <= PngFile.MostSide })
                throw new FormatException("That is no picture that can be shown.");
            var picture = ImageResult.FromStream(new PictureStream(file), ColorComponents.RedGreenBlueAlpha);
            return new(picture.Width, picture.Height, Multiply(picture.Data));
        }
        catch (Exception error) when (error is not FormatException)
        {
            throw new FormatException("That is no whole picture.", error); // the decoder fails in many ways
        }
    }

    static bool IsPlainJpg(ReadOnlySpan<byte> file) => file is [0xFF, 0xD8, ..] && file.Count((ReadOnlySpan<byte>)[0xFF, 0xDA]) <= MostSteps;

    /// <summary>The picture, or a smaller one that is still finer than the screen.</summary>
    /// <param name="shown">Its width there, in pixels.</param>
    public PixelTexture FineFor(float shown)
    {
        var picture = this;
        while (picture.Width >= 2 * shown && picture is { Width: > 1, Height: > 1 }) picture = new(picture.Width / 2, picture.Height / 2, picture.Halve());
        picture.IsFine = picture is { Width: > 1, Height: > 1 };
        return picture;
    }

    public override Range ChangedRows => changedFrom..changedTo;
    public override byte[] Pixels => pixels;
    public override void Copied() => (changedFrom, changedTo) = (Height, 0);

    /// <summary>All pixels, of which only some rows will be written; the host copies them before the next drawing.</summary>
    public Span<byte> Change(int top, int rows)
    {
        Version++;
        (changedFrom, changedTo) = (Math.Min(changedFrom, top), Math.Max(changedTo, top + rows));
        return pixels;
    }

    /// <summary>Multiplies the colour of each pixel by its alpha.</summary>
    internal static byte[] Multiply(byte[] pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var alpha = pixels[i + 3];
            if (alpha == 255) continue;
            for (var channel = i; channel < i + 3; channel++)
                pixels[channel] = (byte)((pixels[channel] * alpha + 127) / 255);
        }
        return pixels;
    }
}

/// <summary>Nobody gets past its end: decoders that have skipped it would look for it for ever.</summary>
sealed class PictureStream(byte[] file) : MemoryStream(file)
{
    public override long Seek(long offset, SeekOrigin from) => Position = Math.Min(base.Seek(offset, from), Length);
}
