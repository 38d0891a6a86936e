using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>A picture that is to become a sprite of an atlas.</summary>
/// <param name="Pivot">The sprite's anchor point, in pixels of the picture with y down; it may lie outside the picture.</param>
/// <param name="Slice">
/// Borders that keep their width when the sprite is stretched: top, right, bottom, left, in screen pixels.
/// </param>
sealed record SpriteImage(string Name, SKBitmap Picture, SKPoint Pivot, float[]? Slice = null)
{
    /// <summary>Returns the sprite without its transparent edges.</summary>
    public SpriteImage Trimmed()
    {
        var bounds = VisibleBounds(Picture);
        if (bounds.IsEmpty) throw new InvalidDataException($"The sprite '{Name}' is empty.");
        return this with { Picture = Cut(Picture, bounds), Pivot = new(Pivot.X - bounds.Left, Pivot.Y - bounds.Top) };
    }

    /// <summary>Combines two sprites in one picture. The second is smaller and stands in front, at the lower right.</summary>
    public static SpriteImage Combine(string name, SpriteImage behind, SpriteImage front)
    {
        const float size = 0.7f;
        var area = SKRect.Create(
            behind.Picture.Width * 0.3f, behind.Picture.Height * 0.75f, front.Picture.Width * size, front.Picture.Height * size);
        var picture = new SKBitmap(
            (int)Math.Max(behind.Picture.Width, area.Right), (int)Math.Max(behind.Picture.Height, area.Bottom));
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.DrawBitmap(behind.Picture, 0, 0, SKSamplingOptions.Default);
        canvas.DrawBitmap(front.Picture, area, new SKSamplingOptions(SKCubicResampler.Mitchell));
        return new(name, picture, new(picture.Width / 2f, picture.Height / 2f));
    }

    public static SKBitmap Cut(SKBitmap picture, SKRectI bounds)
    {
        var cut = new SKBitmap();
        picture.ExtractSubset(cut, bounds);
        return cut;
    }

    public static SKRectI VisibleBounds(SKBitmap picture)
    {
        var pixels = picture.GetPixelSpan();
        int left = picture.Width, top = picture.Height, right = 0, bottom = 0;
        for (var y = 0; y < picture.Height; y++)
        {
            for (var x = 0; x < picture.Width; x++)
            {
                if (pixels[y * picture.RowBytes + x * 4 + 3] == 0) continue;
                (left, right) = (Math.Min(left, x), Math.Max(right, x + 1));
                (top, bottom) = (Math.Min(top, y), y + 1);
            }
        }
        return right == 0 ? SKRectI.Empty : new(left, top, right, bottom);
    }
}
