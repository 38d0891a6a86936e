using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Packs rectangles onto the smallest page that holds them all.</summary>
static class Packer
{
    const int MaxSide = 2048;

    /// <returns>The upper left corner of each size, and the page's size.</returns>
    public static (SKPointI[] Positions, SKSizeI Page) Pack(IReadOnlyList<SKSizeI> sizes)
    {
        (SKPointI[] Positions, SKSizeI Page)? best = null;
        for (var width = 64; width <= MaxSide; width += 64)
        {
            if (Pack(sizes, width) is not { } tried || tried.Page.Height > MaxSide) continue;
            if (best == null || Area(tried.Page) < Area(best.Value.Page)) best = tried;
        }
        return best ?? throw new InvalidDataException($"The sprites do not fit on a page of {MaxSide} x {MaxSide} pixels.");
    }

    static int Area(SKSizeI page) => page.Width * page.Height;

    /// <summary>
    /// Places each rectangle, tallest first, as high up as the earlier ones allow. Returns null if one is wider than the page.
    /// </summary>
    static (SKPointI[] Positions, SKSizeI Page)? Pack(IReadOnlyList<SKSizeI> sizes, int width)
    {
        var positions = new SKPointI[sizes.Count];
        var skyline = new int[width];
        var tallestFirst = Enumerable.Range(0, sizes.Count)
            .OrderByDescending(i => sizes[i].Height)
            .ThenByDescending(i => sizes[i].Width);
        foreach (var i in tallestFirst)
        {
            var size = sizes[i];
            if (size.Width > width) return null;
            var position = new SKPointI(0, int.MaxValue);
            for (var x = 0; x <= width - size.Width; x++)
            {
                var y = 0;
                foreach (var taken in skyline.AsSpan(x, size.Width)) y = Math.Max(y, taken);
                if (y < position.Y) position = new(x, y);
            }
            skyline.AsSpan(position.X, size.Width).Fill(position.Y + size.Height);
            positions[i] = position;
        }
        return (positions, new(width, skyline.Max()));
    }
}
