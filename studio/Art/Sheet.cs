using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// An SVG file with many sprites: every group that stands directly in it is one. What a group says, in the file's units:
/// data-box, its place; data-pivot, the point that sits on the object, else the middle; data-slice, borders that are
/// never stretched; data-scale, its size on the screen compared with the file.
/// </summary>
/// <param name="Scale">Screen pixels for each unit of the file.</param>
/// <param name="Trim">Cut away transparent edges. Not for what a layout places by its size.</param>
/// <param name="Colours">Colours to take for others.</param>
/// <param name="Parts">Another file: what to make of each group, if these are notes.</param>
/// <param name="Letters">What the letters are made of, if they are words: "ember" or "paper".</param>
/// <param name="Ornaments">Another file: what lies over the groups of the same names, in the same places. It says their data-box anew.</param>
/// <param name="Only">The sprites to take; all when none are named.</param>
sealed record Sheet(string File, float Scale = 1, bool Trim = false, IReadOnlyDictionary<string, string>? Colours = null,
    string? Parts = null, string? Letters = null, string? Ornaments = null, string[]? Only = null)
{
    public IEnumerable<Piece> Cut(string folder, float density)
    {
        var drawing = new Drawing(Path.Combine(folder, File), Colours);
        if (Parts != null) NoteParts.Fill(drawing, Path.Combine(folder, Parts));
        if (Letters != null) Lettering.Write(drawing, Letters);
        if (Ornaments != null) drawing.Adorn(new(Path.Combine(folder, Ornaments)));
        foreach (var group in drawing.Groups.Where(group => Only?.Contains(Drawing.Name(group)) ?? true))
        {
            if (drawing.Numbers(group, "data-box") is not [var x, var y, var w, var h])
                throw drawing.Fault($"gives '{Drawing.Name(group)}' no data-box");
            var scale = density * Scale * (drawing.Numbers(group, "data-scale") is [var own] ? own : 1);
            var pivot = drawing.Numbers(group, "data-pivot") is [var px, var py] ? new SKPoint(px, py) : new(x + w / 2, y + h / 2);
            var slice = drawing.Numbers(group, "data-slice") is { Length: 4 } borders ? borders : null;
            var picture = drawing.Draw([group], SKRect.Create(x, y, w, h), scale);
            var piece = new Piece(Drawing.Name(group), picture, new((pivot.X - x) * scale, (pivot.Y - y) * scale), slice);
            yield return Trim ? piece.Trimmed() : piece;
        }
    }
}
