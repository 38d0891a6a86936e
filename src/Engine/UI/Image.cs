using System.Numerics;

namespace Hitline.Engine;

/// <summary>Fills its rectangle with a sprite, or with a plain colour if it has no sprite.</summary>
public sealed class Image : Visual
{
    public Sprite? Sprite { get; set; }

    /// <summary>Fraction of the width that is shown, from the left, 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    /// <summary>Whether the picture keeps its proportions. It is then centred in the rectangle.</summary>
    public bool KeepRatio { get; set; }

    protected internal override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        var sprite = Sprite ?? Sprite.White;
        var area = Node.MakeArea();
        var (left, bottom, right, top) = (area.Left, area.Bottom, area.Right, area.Top);
        if (KeepRatio && sprite.Size is { X: > 0, Y: > 0 })
        {
            var scale = Math.Min((right - left) / sprite.Size.X, (top - bottom) / sprite.Size.Y);
            var spare = new Vector2(right - left, top - bottom) - sprite.Size * scale;
            left += spare.X / 2;
            right -= spare.X / 2;
            bottom += spare.Y / 2;
            top -= spare.Y / 2;
        }
        var rgba = DrawList.Pack(Color);
        if (!sprite.Border.IsEmpty) PaintSliced(list, matrix, sprite, left, bottom, right, top, rgba);
        else if (Fill >= 1) list.Add(sprite, matrix, left, bottom, right, top, rgba);
        else if (Fill > 0)
        {
            var shownRight = left + (right - left) * Fill;
            var spriteRight = sprite.Left + (sprite.Right - sprite.Left) * Fill;
            list.Add(
                sprite.Texture, matrix, left, bottom, shownRight, top,
                sprite.Left, sprite.Top, spriteRight, sprite.Bottom, rgba);
        }
    }

    // Draws a nine-slice sprite: the corners keep their size, the edges stretch in one direction, the middle in both.
    // Anything beyond the filled part is left out.
    void PaintSliced(
        DrawList list, in Matrix3x2 matrix, Sprite sprite, float left, float bottom, float right, float top, uint rgba)
    {
        var border = sprite.Border;
        var density = (sprite.Right - sprite.Left) / sprite.Size.X;
        var horizontal = (right - left) / (border.Left + border.Right + 0.01f);
        var vertical = (top - bottom) / (border.Top + border.Bottom + 0.01f);
        var shrink = Math.Min(1, Math.Min(horizontal, vertical));
        ReadOnlySpan<float> xs = [left, left + border.Left * shrink, right - border.Right * shrink, right];
        ReadOnlySpan<float> ys = [top, top - border.Top * shrink, bottom + border.Bottom * shrink, bottom];
        ReadOnlySpan<float> us =
            [sprite.Left, sprite.Left + border.Left * density, sprite.Right - border.Right * density, sprite.Right];
        ReadOnlySpan<float> vs =
            [sprite.Top, sprite.Top + border.Top * density, sprite.Bottom - border.Bottom * density, sprite.Bottom];
        var end = left + (right - left) * Fill;
        for (var column = 0; column < 3 && xs[column] < end; column++)
        {
            var (x0, x1, u0, u1) = (xs[column], xs[column + 1], us[column], us[column + 1]);
            if (x1 <= x0) continue;
            if (x1 > end)
            {
                u1 = u0 + (u1 - u0) * (end - x0) / (x1 - x0);
                x1 = end;
            }
            for (var row = 0; row < 3; row++)
                if (ys[row] > ys[row + 1])
                    list.Add(sprite.Texture, matrix, x0, ys[row + 1], x1, ys[row], u0, vs[row], u1, vs[row + 1], rgba);
        }
    }
}
