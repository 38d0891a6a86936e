using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Draws characters and stages from nothing but the files that the game reads. The canvas is the world: units, y up.</summary>
static class Painter
{
    /// <summary>Feet at the canvas's origin.</summary>
    public static void Draw(SKCanvas canvas, string pages, Puppet puppet, Pose pose)
    {
        var page = new SpritePage(pages, puppet.Atlas);
        Dictionary<string, SKMatrix> places = new() { [""] = SKMatrix.Identity };
        foreach (var part in puppet.Parts)
        {
            var move = pose.Parts.GetValueOrDefault(part.Name, [0, 0, 0, 1, 1]);
            var place = places[part.Name] = places[part.Parent]
                .PreConcat(SKMatrix.CreateTranslation(part.At[0] + move[1], part.At[1] + move[2]))
                .PreConcat(SKMatrix.CreateRotationDegrees(move[0]))
                .PreConcat(SKMatrix.CreateScale(move[3], move[4]));
            if (part.Sprite == null || part.Face && !pose.Faces.Contains(part.Name)) continue;
            canvas.Save();
            canvas.Concat(place);
            page.Draw(canvas, part.Sprite);
            canvas.Restore();
        }
    }

    /// <summary>The middle of the screen at the canvas's origin.</summary>
    public static void Draw(SKCanvas canvas, string pages, IEnumerable<Layer> layers)
    {
        foreach (var layer in layers)
        {
            canvas.Save();
            canvas.Translate(layer.At[0], layer.At[1]);
            new SpritePage(pages, layer.Atlas).Draw(canvas, layer.Sprite);
            canvas.Restore();
        }
    }
}
