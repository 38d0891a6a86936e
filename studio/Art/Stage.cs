using System.Xml.Linq;
using Hitline.Base;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>A stage in the colours of its files, or in another light. The water keeps its own, as notes are read on it.</summary>
/// <param name="Stage">Its folder.</param>
/// <param name="Colours">Colours to take for others.</param>
sealed record StageLight(string Stage, IReadOnlyDictionary<string, string>? Colours = null)
{
    const string Water = "5-water";

    public Drawing Layer(string source, string name) =>
        new(Path.Combine(source, "stages", Stage, name + ".svg"), name == Water ? null : Colours);
}

/// <summary>
/// A stage: a folder of SVG files that lie over each other, the one with the lowest number at the back. The game gets
/// them twice: cut to a portrait screen, and as wide as a landscape screen shows them.
/// </summary>
static class Stage
{
    static readonly SKPoint Middle = new(540, 960);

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

    /// <summary>First letters of the layers that the screen alone shows.</summary>
    public const char Moon = '2', Front = '6';

    /// <summary>Nothing of the layers behind the water shows below this.</summary>
    const float Waterline = 910;

    /// <summary>A shape of the screen: what it shows of the drawing, how large, and the room that the camera has to move.</summary>
    sealed record View(string Suffix, SKRect Screen, float Scale, SKSize Room);

    static readonly View Portrait = new("", new(0, 0, 1080, 1920), 1, new(120, 60));
    static readonly View Landscape = new("-wide", new(-723, Measures.WideTop, 1803, 1605), Measures.WideScale, new(60, 40));

    public static void Write(string source, string pages, string records, string name, StageLight light)
    {
        var water = light.Layer(source, "5-water").Root.Elements().First(Drawing.IsShape);
        var backdrop = new BackdropRecord
        {
            water = Color.Hex((string)water.Attribute("fill")!), around = $"stage-{name}-around",
            layers = Cut(source, pages, name, light, Portrait), wide = Cut(source, pages, name, light, Landscape),
        };
        RecordFiles.Write(backdrop, Path.Combine(records, name + ".json"));
        DrawAround(source, pages, light, backdrop.around);
    }

    /// <summary>The whole drawing in one picture, for windows of another shape than the screen.</summary>
    static void DrawAround(string source, string pages, StageLight light, string file)
    {
        var box = light.Layer(source, "1-sky").Box;
        var all = new PictureSet((int)(box.Width * BackdropRecord.AroundDensity), (int)(box.Height * BackdropRecord.AroundDensity), 0,
            new() { [file] = new(light.Stage, [box.Left, box.Top, box.Width, box.Height], [], light.Colours, IsAround: true) });
        using var picture = all.Draw(source, pages, "").Single().Picture;
        Png.Write(Path.Combine(pages, file + ".png"), picture);
    }

    static List<BackdropLayer> Cut(string source, string pages, string name, StageLight light, View view)
    {
        string[] atlases = [$"stage-{name}{view.Suffix}", $"stage-{name}-2{view.Suffix}"];
        var pieces = atlases.Select(_ => new List<Piece>()).ToArray();
        List<BackdropLayer> layers = [];
        foreach (var (layer, share, front, page) in Layers)
        {
            var drawing = light.Layer(source, layer);
            var box = SKRect.Inflate(view.Screen, view.Room.Width, view.Room.Height);
            if (!front) box.Bottom = Waterline;
            // Named groups are things by themselves: what hangs sways, and corners go to the corners of any screen.
            var loose = drawing.Groups.ToList();
            Add(layer[2..], [.. drawing.Root.Elements().Where(Drawing.IsShape).Except(loose)], box, Middle, Middle);
            foreach (var group in loose)
            {
                if (drawing.Numbers(group, "data-pivot") is not [var x, var y])
                    throw drawing.Fault($"gives '{Drawing.Name(group)}' no data-pivot");
                var corner = new SKPoint(x < Middle.X ? view.Screen.Left : view.Screen.Right, view.Screen.Bottom);
                if (front) Add(Drawing.Name(group), [group], drawing.Box, new(x, y), corner);
                else Add(Drawing.Name(group), [group], box, new(x, y), new(x, y));
            }

            void Add(string sprite, XElement[] shapes, SKRect box, SKPoint pivot, SKPoint at)
            {
                if (shapes.Length == 0) return;
                var picture = drawing.Draw(shapes, box, view.Scale);
                if (Piece.VisibleBounds(picture).IsEmpty) return;
                pieces[page].Add(new Piece(sprite, picture, new((pivot.X - box.Left) * view.Scale, (pivot.Y - box.Top) * view.Scale)).Trimmed());
                layers.Add(new()
                {
                    atlas = atlases[page], sprite = sprite, at = new(World(at.X - Middle.X), World(Middle.Y - at.Y)), share = share, front = front,
                    overNotes = sprite.StartsWith("corner"), sway = sprite.StartsWith("hanging") ? 3 : 0,
                });
            }
        }
        for (var page = 0; page < atlases.Length; page++) Atlas.Write(pages, atlases[page], view.Scale, pieces[page]);
        return layers;
    }

    static float World(float units) => MathF.Round(units / Measures.PixelsPerUnit, 4);
}
