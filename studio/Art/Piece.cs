using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>A picture that is to become a sprite of an atlas.</summary>
/// <param name="Pivot">The point that sits on the object, in pixels of the picture, y down; it may lie outside.</param>
/// <param name="Slice">Borders that keep their width when the sprite is stretched: top, right, bottom, left, in screen pixels.</param>
sealed record Piece(string Name, SKBitmap Picture, SKPoint Pivot, float[]? Slice = null)
{
    /// <summary>Without its transparent edges.</summary>
    public Piece Trimmed()
    {
        var bounds = VisibleBounds(Picture);
        if (bounds.IsEmpty) throw new InvalidDataException($"The sprite '{Name}' shows nothing.");
        return this with { Picture = Cut(Picture, bounds), Pivot = new(Pivot.X - bounds.Left, Pivot.Y - bounds.Top) };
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
