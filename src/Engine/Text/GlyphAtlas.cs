namespace Hitline.Engine;

/// <summary>Stores the glyphs of all fonts, in white, in rows on shared textures.</summary>
static class GlyphAtlas
{
    const int Side = 1024;
    const int Gap = 1;

    static PixelTexture? page;
    static int x, y, rowHeight;

    public static (Texture Page, int X, int Y) Add(ReadOnlySpan<byte> coverage, int width, int height)
    {
        if (width > Side - 2 * Gap || height > Side - 2 * Gap) return AddPage(coverage, width, height);
        if (x + width + Gap > Side)
        {
            x = Gap;
            y += rowHeight + Gap;
            rowHeight = 0;
        }
        if (page is null || y + height + Gap > Side)
        {
            page = new(Side, Side);
            x = y = Gap;
            rowHeight = 0;
        }
        var glyph = (page, x, y);
        Copy(page, coverage, x, y, width, height);
        x += width + Gap;
        rowHeight = Math.Max(rowHeight, height);
        return glyph;
    }

    static (Texture, int, int) AddPage(ReadOnlySpan<byte> coverage, int width, int height)
    {
        var newPage = new PixelTexture(width, height);
        Copy(newPage, coverage, 0, 0, width, height);
        return (newPage, 0, 0);
    }

    static void Copy(PixelTexture target, ReadOnlySpan<byte> coverage, int x, int y, int width, int height)
    {
        var pixels = target.EditRows(y, height);
        for (var row = 0; row < height; row++)
        {
            var line = pixels.Slice(((y + row) * target.Width + x) * 4, width * 4);
            for (var column = 0; column < width; column++)
                line.Slice(column * 4, 4).Fill(coverage[row * width + column]);
        }
    }
}
