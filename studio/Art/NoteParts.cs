using System.Xml.Linq;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// Makes all sprites of the notes (heads, ribbons, targets) from one drawing per lane, which holds an outline and then its
/// details. Attributes of a drawing: data-colours, its main colour, a darker and a lighter one; data-ribbon, how far below the
/// middle the ribbon begins; data-moves, the transform of each further frame of an animated head; data-flows, for a ribbon that
/// is animated as the parts file defines it.
/// </summary>
static class NoteParts
{
    /// <summary>The colours that the parts file uses, which each note's own colours replace.</summary>
    static readonly string[] defaults = ["#FFE98F", "#D9A93A", "#FFF8D6"];

    /// <summary>Replaces the drawing of each note by all its parts, named "PART-LANE".</summary>
    /// <param name="file">The SVG file with the parts, into which each note's outline and details are inserted.</param>
    public static void Fill(Drawing notes, string file) =>
        notes.Root.ReplaceNodes(notes.Groups.ToList().SelectMany(note => Of(notes, note, file)).ToList());

    static IEnumerable<XElement> Of(Drawing notes, XElement note, string file)
    {
        var colours = ((string?)note.Attribute("data-colours") ?? "").Split(',');
        if (colours.Length != defaults.Length)
            throw notes.Fault($"must give '{Drawing.Name(note)}' {defaults.Length} data-colours");
        var outline = note.Elements().First();
        if (notes.Numbers(outline, "stroke-width") is [var width]) outline = Around(outline, width);
        var details = new XElement(note.Name, new XAttribute("id", "details"), note.Elements().Skip(1));

        var drawing = new Drawing(file, defaults.Zip(colours).ToDictionary());
        foreach (var part in drawing.Groups)
        {
            var name = Drawing.Name(part);
            part.SetAttributeValue("id", $"{name}-{Drawing.Name(note)}");
            if (name.StartsWith("hold") && notes.Numbers(note, "data-ribbon") is [var below]
                && drawing.Numbers(part, "data-pivot") is [var x, var y])
                part.SetAttributeValue("data-pivot", $"{x},{y + below}");
            part.AddFirst(new XElement(note.Name.Namespace + "defs", outline, details));
            yield return part;
            string[] changes = [];
            if (name.StartsWith("head")) changes = ChangesOf(note);
            else if (note.Attribute("data-flows") is not null) changes = ChangesOf(part.Descendants().FirstOrDefault(IsMoving));
            for (var i = 0; i < changes.Length; i++) yield return Picture(part, i + 2, changes[i]);
        }
    }

    static bool IsMoving(XElement element) => element.Attribute("data-moves") is not null;

    static string[] ChangesOf(XElement? moving) => ((string?)moving?.Attribute("data-moves"))?.Split(';') ?? [];

    /// <summary>
    /// Returns a further animation frame of a part, with the change applied to its moving element or, without one, to the whole
    /// part.
    /// </summary>
    static XElement Picture(XElement part, int number, string change)
    {
        var picture = new XElement(part);
        picture.SetAttributeValue("id", $"{Drawing.Name(part)}-{number}");
        if (picture.Descendants().FirstOrDefault(IsMoving) is { } moving)
        {
            moving.SetAttributeValue("transform", change);
            return picture;
        }
        var transform = new XAttribute("transform", $"translate(100 100) {change} translate(-100 -100)");
        picture.ReplaceNodes(new XElement(part.Name, transform, part.Elements()));
        return picture;
    }

    /// <summary>Converts a stroked line to a filled shape, which can have an outline.</summary>
    static XElement Around(XElement line, float width)
    {
        using var brush = new SKPaint
        {
            Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
        };
        using var path = SKPath.ParseSvgPathData((string)line.Attribute("d")!);
        using var around = brush.GetFillPath(path).Simplify();
        return new(line.Name, line.Attribute("id"), new XAttribute("d", around.ToSvgPathData()));
    }
}
