using Hitline.Base;
using StbImageSharp;

namespace Hitline.Engine;

/// <summary>
/// Pixels that a host can draw: RGBA with premultiplied alpha, in rows from the top. The host keeps its own copy in
/// <see cref="Native"/> and renews it when <see cref="Version"/> has changed.
/// </summary>
public abstract class Texture : IShared
{
    public int Width { get; protected set; }
    public int Height { get; protected set; }

    /// <summary>
    /// Whether the texture has a higher resolution than the screen. Where it is shrunk a lot, hosts draw a half-size copy,
    /// as its outlines would look jagged otherwise.
    /// </summary>
    public bool IsHighResolution { get; set; }

    /// <summary>Increases whenever the pixels change.</summary>
    public int Version { get; protected set; }

    /// <summary>The host's own copy, made from the pixels of <see cref="NativeVersion"/>.</summary>
    public object? Native { get; set; }

    public int NativeVersion { get; set; } = -1;

    /// <summary>Rows that changed since the host last copied the pixels.</summary>
    public virtual Range ChangedRows => ..Height;

    /// <summary>The pixels, for the host to copy. Some textures only decode or draw them when this is read.</summary>
    public abstract byte[] Pixels { get; }

    /// <summary>Called when the host has copied the pixels; textures that can restore them may release them.</summary>
    public virtual void OnUploaded() { }

    /// <summary>Returns the pixels of a copy with half the width and height.</summary>
    public byte[] Halve()
    {
        var pixels = Pixels;
        var row = Width * 4;
        var (width, height) = (Width / 2, Height / 2);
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

/// <summary>A texture filled by code: a page of glyphs, a white pixel or a downloaded picture.</summary>
public sealed class PixelTexture : Texture
{
    /// <summary>
    /// The most scans allowed in a progressive JPG; usual ones have ten. A scan may have only a few bytes, but takes as
    /// long to decode as a whole picture.
    /// </summary>
    const int MaxJpgScans = 50;

    readonly byte[] pixels;
    int changedFrom, changedTo;

    public PixelTexture(int width, int height, byte[]? pixels = null)
    {
        (Width, Height) = (width, height);
        this.pixels = pixels ?? new byte[width * height * 4];
        changedTo = height;
    }

    /// <summary>A single white pixel, for plain coloured areas.</summary>
    public static PixelTexture White { get; } = new(1, 1, [255, 255, 255, 255]);

    /// <summary>Decodes the bytes of a picture file. Can be called on any thread.</summary>
    /// <exception cref="FormatException">The bytes aren't a picture, or the picture is too large.</exception>
    public static PixelTexture Decode(byte[] file)
    {
        try
        {
            var isSafe = PngFile.IsPng(file) ? PngFile.IsSafeToDecode(file) : IsSafeJpg(file);
            if (!isSafe || !HasSupportedSize(file))
                throw new FormatException("The file isn't a supported picture, or the picture is too large.");
            var picture = ImageResult.FromStream(new PictureStream(file), ColorComponents.RedGreenBlueAlpha);
            return new(picture.Width, picture.Height, PremultiplyAlpha(picture.Data));
        }
        catch (Exception error) when (error is not FormatException)
        {
            // The decoder throws many kinds of exceptions
            throw new FormatException("The picture is damaged or incomplete.", error);
        }
    }

    static bool IsSafeJpg(ReadOnlySpan<byte> file)
    {
        ReadOnlySpan<byte> startOfScan = [0xFF, 0xDA];
        return file is [0xFF, 0xD8, ..] && file.Count(startOfScan) <= MaxJpgScans;
    }

    static bool HasSupportedSize(byte[] file)
    {
        if (ImageInfo.FromStream(new PictureStream(file)) is not { } head) return false;
        return head.Width is > 0 and <= PngFile.MaxSide && head.Height is > 0 and <= PngFile.MaxSide;
    }

    /// <summary>Returns the picture, or a smaller copy that still has a higher resolution than the screen.</summary>
    /// <param name="shown">The width at which it is shown, in screen pixels.</param>
    public PixelTexture DownscaleFor(float shown)
    {
        var picture = this;
        while (picture.Width >= 2 * shown && picture is { Width: > 1, Height: > 1 })
            picture = new(picture.Width / 2, picture.Height / 2, picture.Halve());
        picture.IsHighResolution = picture is { Width: > 1, Height: > 1 };
        return picture;
    }

    public override Range ChangedRows => changedFrom..changedTo;
    public override byte[] Pixels => pixels;
    public override void OnUploaded() => (changedFrom, changedTo) = (Height, 0);

    /// <summary>Returns all pixels, but only the given rows may be written. The host copies them before it draws again.</summary>
    public Span<byte> EditRows(int top, int rows)
    {
        Version++;
        changedFrom = Math.Min(changedFrom, top);
        changedTo = Math.Max(changedTo, top + rows);
        return pixels;
    }

    /// <summary>Multiplies the colour of each pixel by its alpha, in place.</summary>
    internal static byte[] PremultiplyAlpha(byte[] pixels)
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

/// <summary>A stream that can't be moved beyond its end, where some decoders would search for data forever.</summary>
sealed class PictureStream(byte[] file) : MemoryStream(file)
{
    public override long Seek(long offset, SeekOrigin from) => Position = Math.Min(base.Seek(offset, from), Length);
}
