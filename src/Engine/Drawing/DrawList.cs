using System.Numerics;
using System.Runtime.InteropServices;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A corner of a quad as graphics libraries take it. Colour bytes are red, green, blue, alpha, multiplied by alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Corner
{
    public float X, Y, Z;
    public uint Rgba;
    public float U, V;
}

/// <summary>A row of quads with one texture, cut off at one rectangle.</summary>
public struct Batch
{
    public Texture Texture;

    /// <summary>In screen pixels, y up.</summary>
    public Clip Clip;

    public int FirstQuad;
    public int Quads;
}

/// <summary>A rectangle on the screen outside of which nothing is drawn.</summary>
public readonly record struct Clip(float Left, float Bottom, float Right, float Top)
{
    public static readonly Clip None = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    public Clip Within(Clip other) => new(
        Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));

    public bool IsEmpty => Right <= Left || Top <= Bottom;
}

/// <summary>
/// All that a frame shows, in the order in which it is drawn: quads in pixels of the screen (x right, y up) in arrays
/// that are used again. Each quad has four corners: bottom left, top left, top right, bottom right.
/// </summary>
public sealed class DrawList
{
    Corner[] corners = new Corner[4096];
    Batch[] batches = new Batch[64];
    int quads, batchCount;

    public ReadOnlySpan<Corner> Corners => corners.AsSpan(0, quads * 4);
    public Corner[] CornerArray => corners;
    public ReadOnlySpan<Batch> Batches => batches.AsSpan(0, batchCount);
    public int Quads => quads;

    /// <summary>Applies to the quads that follow.</summary>
    public Clip Clip { get; set; } = Clip.None;

    /// <summary>Fades the quads that follow.</summary>
    public float Opacity { get; set; } = 1;

    public void Clear()
    {
        Array.Clear(batches, 0, batchCount); // keeps no texture that has gone
        (quads, batchCount, Clip, Opacity) = (0, 0, Clip.None, 1);
    }

    /// <summary>A colour as the corners carry it.</summary>
    public static uint Pack(Color color)
    {
        var alpha = Math.Clamp(color.A, 0, 1) * 255;
        return (uint)(Math.Clamp(color.R, 0, 1) * alpha + 0.5f)
            | (uint)(Math.Clamp(color.G, 0, 1) * alpha + 0.5f) << 8
            | (uint)(Math.Clamp(color.B, 0, 1) * alpha + 0.5f) << 16
            | (uint)(alpha + 0.5f) << 24;
    }

    /// <summary>A rectangle of the object's own space, placed by its matrix; u and v are in pixels of the texture, v down.</summary>
    public void Add(
        Texture texture, in Matrix3x2 place, float left, float bottom, float right, float top,
        float u0, float v0, float u1, float v1, uint rgba)
    {
        if (Opacity < 1) rgba = Fade(rgba, Opacity);
        if (rgba >> 24 == 0) return;
        var at = Take(texture);
        var (du, dv) = (1f / texture.Width, 1f / texture.Height);
        float xl = left * place.M11 + place.M31, yl = left * place.M12 + place.M32;
        float xr = right * place.M11 + place.M31, yr = right * place.M12 + place.M32;
        float xb = bottom * place.M21, yb = bottom * place.M22;
        float xt = top * place.M21, yt = top * place.M22;
        var quad = corners.AsSpan(at, 4);
        quad[0] = new() { X = xl + xb, Y = yl + yb, Rgba = rgba, U = u0 * du, V = v1 * dv };
        quad[1] = new() { X = xl + xt, Y = yl + yt, Rgba = rgba, U = u0 * du, V = v0 * dv };
        quad[2] = new() { X = xr + xt, Y = yr + yt, Rgba = rgba, U = u1 * du, V = v0 * dv };
        quad[3] = new() { X = xr + xb, Y = yr + yb, Rgba = rgba, U = u1 * du, V = v1 * dv };
    }

    /// <summary>A plain colour between any four points of the object's own space, in the order of the corners.</summary>
    public void Add(in Matrix3x2 place, Vector2 a, Vector2 b, Vector2 c, Vector2 d, uint rgba)
    {
        if (Opacity < 1) rgba = Fade(rgba, Opacity);
        if (rgba >> 24 == 0) return;
        var at = Take(PixelTexture.White); // may change the array
        var quad = corners.AsSpan(at, 4);
        quad[0] = At(a, place);
        quad[1] = At(b, place);
        quad[2] = At(c, place);
        quad[3] = At(d, place);

        Corner At(Vector2 point, in Matrix3x2 by)
        {
            point = Vector2.Transform(point, by);
            return new() { X = point.X, Y = point.Y, Rgba = rgba, U = 0.5f, V = 0.5f };
        }
    }

    /// <summary>A whole sprite, stretched over a rectangle of the object's own space.</summary>
    public void Add(Sprite sprite, in Matrix3x2 place, float left, float bottom, float right, float top, uint rgba) =>
        Add(sprite.Texture, place, left, bottom, right, top, sprite.Left, sprite.Top, sprite.Right, sprite.Bottom, rgba);

    /// <summary>Some quads of another list, where they stand there.</summary>
    internal void Add(DrawList other, int first, int end)
    {
        foreach (var batch in other.Batches)
        {
            Clip = batch.Clip;
            for (var quad = Math.Max(first, batch.FirstQuad); quad < Math.Min(end, batch.FirstQuad + batch.Quads); quad++)
            {
                var at = Take(batch.Texture);
                var to = corners.AsSpan(at, 4);
                other.Corners.Slice(quad * 4, 4).CopyTo(to);
                if (Opacity < 1)
                    foreach (ref var corner in to) corner.Rgba = Fade(corner.Rgba, Opacity);
            }
        }
    }

    static uint Fade(uint rgba, float share)
    {
        var factor = (uint)(Math.Max(0, share) * 256);
        return ((rgba & 0x00FF00FF) * factor >> 8 & 0x00FF00FF) | ((rgba >> 8 & 0x00FF00FF) * factor & 0xFF00FF00);
    }

    int Take(Texture texture)
    {
        if (quads * 4 == corners.Length) Array.Resize(ref corners, corners.Length * 2);
        if (batchCount == 0 || batches[batchCount - 1].Texture != texture || batches[batchCount - 1].Clip != Clip)
        {
            if (batchCount == batches.Length) Array.Resize(ref batches, batches.Length * 2);
            batches[batchCount++] = new() { Texture = texture, Clip = Clip, FirstQuad = quads };
        }
        batches[batchCount - 1].Quads++;
        return quads++ * 4;
    }
}
