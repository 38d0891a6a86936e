using System.Xml.Linq;
using Hitline.Base;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// A stage in its original colours or in another light. The water always keeps its colours, so that notes stay readable on it.
/// </summary>
/// <param name="Stage">Name of the stage's folder.</param>
/// <param name="Colours">Replacement colours by original colour.</param>
sealed record StageLight(string Stage, IReadOnlyDictionary<string, string>? Colours = null)
{
    const string Water = "5-water";

    public Drawing Layer(string source, string name) =>
        new(Path.Combine(source, "stages", Stage, name + ".svg"), name == Water ? null : Colours);
}

/// <summary>
/// Makes a stage from a folder of SVG files, its layers, with the lowest number at the back. The game gets two versions: one for
/// portrait and one for landscape screens.
/// </summary>
static class Stage
{
    static readonly SKPoint Middle = new(540, 960);

    /// <summary>
    /// The layers, from back to front: name, how much of the camera's movement each shows, whether it hides the singers, and its
    /// atlas page.
    /// </summary>
    static readonly (string Name, float Share, bool Front, int Page)[] Layers =
    [
        ("1-sky", 0, false, 0),
        ("2-moon", 0.1f, false, 1),
        ("3-far", 0.3f, false, 1),
        ("4-deck", 1, false, 0),
        ("5-water", 0, true, 1),
        ("6-front", 0, true, 1),
    ];

    /// <summary>
    /// First characters of the layers that only the screen shows, not the picture that fills the window around it.
    /// </summary>
    public const char Moon = '2', Front = '6';

    /// <summary>Bottom edge of the layers behind the water, which hides what lies below; in units of the drawing.</summary>
    const float Waterline = 910;

    /// <summary>
    /// A screen format: the area of the drawing that it shows, its scale, and the room that the camera has to move.
    /// </summary>
    sealed record View(string Suffix, SKRect Screen, float Scale, SKSize Room);

    static readonly View Portrait = new("", new(0, 0, 1080, 1920), 1, new(120, 60));
    static readonly View Landscape = new("-wide", new(-723, Metrics.WideTop, 1803, 1605), Metrics.WideScale, new(60, 40));

    public static void Write(string source, string pages, string records, string name, StageLight light)
    {
        var water = light.Layer(source, "5-water").Root.Elements().First(Drawing.IsShape);
        var backdrop = new BackdropRecord
        {
            water = Color.Hex((string)water.Attribute("fill")!),
            around = $"stage-{name}-around",
            layers = Cut(source, pages, name, light, Portrait),
            wide = Cut(source, pages, name, light, Landscape),
        };
        RecordFiles.Write(backdrop, Path.Combine(records, name + ".json"));
        DrawAround(source, pages, light, backdrop.around);
    }

    /// <summary>Draws the whole stage as one picture, for windows that show more than the screen.</summary>
    static void DrawAround(string source, string pages, StageLight light, string file)
    {
        var box = light.Layer(source, "1-sky").Box;
        var width = (int)(box.Width * BackdropRecord.AroundDensity);
        var height = (int)(box.Height * BackdropRecord.AroundDensity);
        var scene = new Scene(light.Stage, [box.Left, box.Top, box.Width, box.Height], [], light.Colours, IsAround: true);
        var all = new PictureSet(width, height, Corner: 0, new() { [file] = scene });
        using var picture = all.Draw(source, pages, "").Single().Picture;
        Png.Write(Path.Combine(pages, file + ".png"), picture);
    }

    static List<BackdropLayer> Cut(string source, string pages, string name, StageLight light, View view)
    {
        string[] atlases = [$"stage-{name}{view.Suffix}", $"stage-{name}-2{view.Suffix}"];
        var images = atlases.Select(_ => new List<SpriteImage>()).ToArray();
        List<BackdropLayer> layers = [];
        foreach (var (layer, share, front, page) in Layers)
        {
            var drawing = light.Layer(source, layer);
            var box = SKRect.Inflate(view.Screen, view.Room.Width, view.Room.Height);
            if (!front) box.Bottom = Waterline;
            // Named groups become separate sprites: hanging ones sway, and corners go to the corners of any screen.
            var loose = drawing.Groups.ToList();
            Add(layer[2..], [.. drawing.Root.Elements().Where(Drawing.IsShape).Except(loose)], box, Middle, Middle);
            foreach (var group in loose)
            {
                if (drawing.Numbers(group, "data-pivot") is not [var x, var y])
                    throw drawing.Fault($"has no valid data-pivot for '{Drawing.Name(group)}'");
                var corner = new SKPoint(x < Middle.X ? view.Screen.Left : view.Screen.Right, view.Screen.Bottom);
                if (front) Add(Drawing.Name(group), [group], drawing.Box, new(x, y), corner);
                else Add(Drawing.Name(group), [group], box, new(x, y), new(x, y));
            }

            void Add(string sprite, XElement[] shapes, SKRect box, SKPoint pivot, SKPoint at)
            {
                if (shapes.Length == 0) return;
                var picture = drawing.Draw(shapes, box, view.Scale);
                if (SpriteImage.VisibleBounds(picture).IsEmpty) return;
                var anchor = new SKPoint((pivot.X - box.Left) * view.Scale, (pivot.Y - box.Top) * view.Scale);
                images[page].Add(new SpriteImage(sprite, picture, anchor).Trimmed());
                layers.Add(new()
                {
                    atlas = atlases[page],
                    sprite = sprite,
                    at = new(World(at.X - Middle.X), World(Middle.Y - at.Y)),
                    share = share,
                    front = front,
                    overNotes = sprite.StartsWith("corner"),
                    sway = sprite.StartsWith("hanging") ? 3 : 0,
                });
            }
        }
        for (var page = 0; page < atlases.Length; page++) Atlas.Write(pages, atlases[page], view.Scale, images[page]);
        return layers;
    }

    static float World(float units) => MathF.Round(units / Metrics.PixelsPerUnit, 4);
}
