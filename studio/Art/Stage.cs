using System.Xml.Linq;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// A stage: a folder of SVG files that lie over each other, the one with the lowest number at the back. The pivot of all
/// its sprites is the middle of the screen, so that each layer is in its place when it stands at the stage's origin.
/// </summary>
static class Stage
{
    const float Density = 1;
    static readonly SKPoint Middle = new(540, 960);

    /// <summary>What a portrait screen can show, with room for the camera to move.</summary>
    const float Left = -120, Right = 1200, Top = -80, Bottom = 1980;

    /// <summary>The layers, how much of the camera's movement each shows, whether it hides the singers, and its page.</summary>
    static readonly (string Name, float Share, bool Front, int Page)[] Layers =
    [
        ("1-sky", 0, false, 0),
        ("2-moon", 0.1f, false, 1),
        ("3-far", 0.3f, false, 1),
        ("4-deck", 1, false, 0),
        ("5-water", 0, true, 1),
        ("6-front", 0, true, 1),
    ];

    /// <summary>Nothing of the layers behind the water shows below this.</summary>
    const float Waterline = 910;

    public static void Write(string source, string pages, string records, string name)
    {
        string[] atlases = [$"stage-{name}", $"stage-{name}-2"];
        var pieces = atlases.Select(_ => new List<Piece>()).ToArray();
        List<string> lines = [];
        foreach (var (layer, share, front, page) in Layers)
        {
            var drawing = new Drawing(Path.Combine(source, "stages", name, layer + ".svg"));
            var box = new SKRect(Left, Top, Right, front ? Bottom : Waterline);
            foreach (var (sprite, shapes) in Sprites(drawing, layer))
            {
                var picture = drawing.Draw(shapes, box, Density);
                pieces[page].Add(new Piece(sprite, picture, new((Middle.X - Left) * Density, (Middle.Y - Top) * Density)).Trimmed());
                lines.Add($$"""{ "atlas": "{{atlases[page]}}", "sprite": "{{sprite}}", "share": {{share}}, "front": {{(front ? "true" : "false")}} }""");
            }
        }
        for (var page = 0; page < atlases.Length; page++) Atlas.Write(pages, atlases[page], Density, pieces[page]);
        File.WriteAllText(Path.Combine(records, name + ".json"), $"{{\n  \"layers\": [\n    {string.Join(",\n    ", lines)}\n  ]\n}}\n");
    }

    /// <summary>A layer is one sprite, unless it has named groups: these may stand elsewhere on a screen of another shape.</summary>
    static IEnumerable<(string Name, IEnumerable<XElement> Shapes)> Sprites(Drawing drawing, string layer) =>
        drawing.Groups.Any()
            ? drawing.Groups.Select(group => (Drawing.Name(group), (IEnumerable<XElement>)[group]))
            : [(layer[2..], drawing.Root.Elements().Where(Drawing.IsShape))];
}
