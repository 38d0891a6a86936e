/*
 * Draws a puppet in one pass over its parts, which are both a tree and a back-to-front list. Each
 * part's matrix is built on its parent's and kept by name for the parts that follow, then its
 * sprite is cut from the atlas page and drawn with that matrix.
 */
using System.Text.Json;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Draws characters from nothing but the files that the game reads.</summary>
static class PuppetPainter
{
    /// <summary>Feet at the canvas's origin, in screen pixels.</summary>
    public static void Draw(SKCanvas canvas, string pages, Puppet puppet, Pose pose)
    {
        using var page = SKImage.FromEncodedData(Path.Combine(pages, puppet.Atlas + ".png"));
        using var atlas = JsonDocument.Parse(File.ReadAllText(Path.Combine(pages, puppet.Atlas + ".json")));
        var density = atlas.RootElement.GetProperty("density").GetSingle();
        // The empty name is the root. Its negative y scale turns units with y up into pixels with
        // y down.
        Dictionary<string, SKMatrix> places = new() { [""] = SKMatrix.CreateScale(Atlas.PixelsPerUnit, -Atlas.PixelsPerUnit) };
        foreach (var part in puppet.Parts)
        {
            var move = pose.Parts.GetValueOrDefault(part.Name, [0, 0, 0, 1, 1]);
            // A point is scaled first, then turned, then moved, and children inherit all three. A
            // parent that hasn't been placed yet makes the lookup throw.
            var place = places[part.Name] = places[part.Parent]
                .PreConcat(SKMatrix.CreateTranslation(part.At[0] + move[1], part.At[1] + move[2]))
                .PreConcat(SKMatrix.CreateRotationDegrees(move[0]))
                .PreConcat(SKMatrix.CreateScale(move[3], move[4]));
            // Skipped parts already have their place, so their children can still be drawn.
            if (part.Sprite == null || part.Face && !pose.Faces.Contains(part.Name)) continue;

            var sprite = atlas.RootElement.GetProperty("sprites").GetProperty(part.Sprite);
            float Get(string name) => sprite.GetProperty(name).GetSingle();
            var (width, height, pivot) = (Get("w"), Get("h"), sprite.GetProperty("pivot"));
            canvas.Save();
            canvas.Concat(place);
            // Cancels the root's scale and flip, leaving atlas pixels divided by density: at
            // density 2, a sprite 100 pixels wide covers 50.
            canvas.Scale(1 / density / Atlas.PixelsPerUnit, -1 / density / Atlas.PixelsPerUnit);
            // The pivot is a fraction with y counted from the bottom. For height 80 and pivot y
            // 0.25, the picture moves up by 60.
            canvas.Translate(-width * pivot[0].GetSingle(), -height * (1 - pivot[1].GetSingle()));
            canvas.DrawImage(page, SKRect.Create(Get("x"), Get("y"), width, height), SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear));
            canvas.Restore();
        }
    }
}
