using System.Numerics;
using System.Runtime.InteropServices;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A corner of a quad, in the memory layout that graphics libraries expect. The colour's bytes are red, green, blue and
/// alpha, with premultiplied alpha.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex
{
    public float X, Y, Z;
    public uint Rgba;
    public float U, V;
}

/// <summary>Consecutive quads with the same texture and clipping rectangle.</summary>
public struct Batch
{
    public Texture Texture;

    /// <summary>In screen pixels, y up.</summary>
    public Clip Clip;

    public int FirstQuad;
    public int QuadCount;
}

/// <summary>A clipping rectangle on the screen, outside of which nothing is drawn.</summary>
public readonly record struct Clip(float Left, float Bottom, float Right, float Top)
{
    public static readonly Clip None = new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    public Clip Within(Clip other) => new(
        Math.Max(Left, other.Left), Math.Max(Bottom, other.Bottom), Math.Min(Right, other.Right), Math.Min(Top, other.Top));

    public bool IsEmpty => Right <= Left || Top <= Bottom;
}

/// <summary>
/// Everything that a frame shows, in drawing order: quads in screen pixels (x right, y up), kept in arrays that are reused.
/// Each quad has four corners: bottom left, top left, top right, bottom right.
/// </summary>
public sealed class DrawList
{
    Vertex[] vertices = new Vertex[4096];
    Batch[] batches = new Batch[64];
    int quadCount, batchCount;

    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, quadCount * 4);
    public Vertex[] VertexArray => vertices;
    public ReadOnlySpan<Batch> Batches => batches.AsSpan(0, batchCount);
    public int QuadCount => quadCount;

    /// <summary>Clipping rectangle of the quads that are added next.</summary>
    public Clip Clip { get; set; } = Clip.None;

    /// <summary>Opacity of the quads that are added next, 0 to 1.</summary>
    public float Opacity { get; set; } = 1;

    public void Clear()
    {
        Array.Clear(batches, 0, batchCount); // releases textures that are no longer in use
        quadCount = 0;
        batchCount = 0;
        Clip = Clip.None;
        Opacity = 1;
    }

    /// <summary>Converts a colour to the format of <see cref="Vertex.Rgba"/>.</summary>
    public static uint Pack(Color color)
    {
        var alpha = Math.Clamp(color.A, 0, 1) * 255;
        return (uint)(Math.Clamp(color.R, 0, 1) * alpha + 0.5f)
            | (uint)(Math.Clamp(color.G, 0, 1) * alpha + 0.5f) << 8
            | (uint)(Math.Clamp(color.B, 0, 1) * alpha + 0.5f) << 16
            | (uint)(alpha + 0.5f) << 24;
    }

    /// <summary>Adds a rectangle in the object's local space, placed by its matrix. u and v are texture pixels, v down.</summary>
    public void Add(
        Texture texture, in Matrix3x2 matrix, float left, float bottom, float right, float top,
        float u0, float v0, float u1, float v1, uint rgba)
    {
        if (Opacity < 1) rgba = Fade(rgba, Opacity);
        if (rgba >> 24 == 0) return;
        var at = ReserveQuad(texture);
        var (du, dv) = (1f / texture.Width, 1f / texture.Height);
        float xl = left * matrix.M11 + matrix.M31, yl = left * matrix.M12 + matrix.M32;
        float xr = right * matrix.M11 + matrix.M31, yr = right * matrix.M12 + matrix.M32;
        float xb = bottom * matrix.M21, yb = bottom * matrix.M22;
        float xt = top * matrix.M21, yt = top * matrix.M22;
        var quad = vertices.AsSpan(at, 4);
        quad[0] = new() { X = xl + xb, Y = yl + yb, Rgba = rgba, U = u0 * du, V = v1 * dv };
        quad[1] = new() { X = xl + xt, Y = yl + yt, Rgba = rgba, U = u0 * du, V = v0 * dv };
        quad[2] = new() { X = xr + xt, Y = yr + yt, Rgba = rgba, U = u1 * du, V = v0 * dv };
        quad[3] = new() { X = xr + xb, Y = yr + yb, Rgba = rgba, U = u1 * du, V = v1 * dv };
    }

    /// <summary>Adds a coloured quad between any four points in the object's local space, in the order of its corners.</summary>
    public void Add(in Matrix3x2 matrix, Vector2 a, Vector2 b, Vector2 c, Vector2 d, uint rgba)
    {
        if (Opacity < 1) rgba = Fade(rgba, Opacity);
        if (rgba >> 24 == 0) return;
        var at = ReserveQuad(PixelTexture.White); // may replace the array
        var quad = vertices.AsSpan(at, 4);
        quad[0] = At(a, matrix);
        quad[1] = At(b, matrix);
        quad[2] = At(c, matrix);
        quad[3] = At(d, matrix);

        Vertex At(Vector2 point, in Matrix3x2 by)
        {
            point = Vector2.Transform(point, by);
            return new() { X = point.X, Y = point.Y, Rgba = rgba, U = 0.5f, V = 0.5f };
        }
    }

    /// <summary>Adds a whole sprite, stretched over a rectangle in the object's local space.</summary>
    public void Add(Sprite sprite, in Matrix3x2 matrix, float left, float bottom, float right, float top, uint rgba) =>
        Add(sprite.Texture, matrix, left, bottom, right, top, sprite.Left, sprite.Top, sprite.Right, sprite.Bottom, rgba);

    /// <summary>Copies some quads from another list, without moving them.</summary>
    internal void Add(DrawList other, int first, int end)
    {
        foreach (var batch in other.Batches)
        {
            Clip = batch.Clip;
            var from = Math.Max(first, batch.FirstQuad);
            var until = Math.Min(end, batch.FirstQuad + batch.QuadCount);
            for (var quad = from; quad < until; quad++)
            {
                var at = ReserveQuad(batch.Texture);
                var to = vertices.AsSpan(at, 4);
                other.Vertices.Slice(quad * 4, 4).CopyTo(to);
                if (Opacity < 1)
                    foreach (ref var corner in to) corner.Rgba = Fade(corner.Rgba, Opacity);
            }
        }
    }

    static uint Fade(uint rgba, float brightness)
    {
        const uint RedAndBlue = 0x00FF00FF;
        var factor = (uint)(Math.Max(0, brightness) * 256);
        var redAndBlue = ((rgba & RedAndBlue) * factor >> 8) & RedAndBlue;
        var greenAndAlpha = ((rgba >> 8) & RedAndBlue) * factor & ~RedAndBlue;
        return redAndBlue | greenAndAlpha;
    }

    int ReserveQuad(Texture texture)
    {
        if (quadCount * 4 == vertices.Length) Array.Resize(ref vertices, vertices.Length * 2);
        if (batchCount == 0 || batches[batchCount - 1].Texture != texture || batches[batchCount - 1].Clip != Clip)
        {
            if (batchCount == batches.Length) Array.Resize(ref batches, batches.Length * 2);
            batches[batchCount++] = new() { Texture = texture, Clip = Clip, FirstQuad = quadCount };
        }
        batches[batchCount - 1].QuadCount++;
        return quadCount++ * 4;
    }
}
