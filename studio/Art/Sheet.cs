using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// An SVG file in which every top-level group is a sprite. Attributes of a group, in the file's units: data-box, its area;
/// data-pivot, its anchor point, by default the middle; data-slice, the borders that are never stretched; data-scale, its size on
/// the screen compared with the file.
/// </summary>
/// <param name="Scale">Screen pixels per unit of the file.</param>
/// <param name="Trim">Whether to cut away transparent edges. Not for sprites that a layout places by their size.</param>
/// <param name="Colours">Replacement colours by original colour.</param>
/// <param name="Parts">For notes: the SVG file with the parts to make from each group.</param>
/// <param name="Letters">For words: the style of their letters, "ember" or "paper".</param>
/// <param name="Ornaments">
/// An SVG file whose groups are drawn over those of the same names, and whose attributes replace theirs.
/// </param>
/// <param name="Only">Names of the sprites to take; null for all.</param>
sealed record Sheet(string File, float Scale = 1, bool Trim = false, IReadOnlyDictionary<string, string>? Colours = null,
    string? Parts = null, string? Letters = null, string? Ornaments = null, string[]? Only = null)
{
    public IEnumerable<SpriteImage> Cut(string folder, float density)
    {
        var drawing = new Drawing(Path.Combine(folder, File), Colours);
        if (Parts != null) NoteParts.Fill(drawing, Path.Combine(folder, Parts));
        if (Letters != null) Lettering.Write(drawing, Letters);
        if (Ornaments != null) drawing.AddOrnaments(new(Path.Combine(folder, Ornaments)));
        foreach (var group in drawing.Groups.Where(group => Only?.Contains(Drawing.Name(group)) ?? true))
        {
            if (drawing.Numbers(group, "data-box") is not [var x, var y, var w, var h])
                throw drawing.Fault($"has no valid data-box for '{Drawing.Name(group)}'");
            var scale = density * Scale * (drawing.Numbers(group, "data-scale") is [var factor] ? factor : 1);
            var pivot = drawing.Numbers(group, "data-pivot") is [var px, var py]
                ? new SKPoint(px, py)
                : new(x + w / 2, y + h / 2);
            var slice = drawing.Numbers(group, "data-slice") is { Length: 4 } borders ? borders : null;
            var picture = drawing.Draw([group], SKRect.Create(x, y, w, h), scale);
            var image = new SpriteImage(Drawing.Name(group), picture, new((pivot.X - x) * scale, (pivot.Y - y) * scale), slice);
            yield return Trim ? image.Trimmed() : image;
        }
    }
}
