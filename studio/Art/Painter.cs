using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Draws characters and stages from the files that the game reads, on a canvas in world units with y up.</summary>
static class Painter
{
    /// <summary>Draws a character with its feet at the canvas's origin.</summary>
    public static void Draw(SKCanvas canvas, string pages, PuppetRecord puppet, PuppetPose pose)
    {
        var page = new SpritePage(pages, puppet.atlas);
        Dictionary<string, SKMatrix> matrices = new() { [""] = SKMatrix.Identity };
        foreach (var part in puppet.parts)
        {
            var move = pose.TransformOf(part.name);
            var matrix = matrices[part.name] = matrices[part.parent]
                .PreConcat(SKMatrix.CreateTranslation(part.at.X + move.x, part.at.Y + move.y))
                .PreConcat(SKMatrix.CreateRotationDegrees(move.turn))
                .PreConcat(SKMatrix.CreateScale(move.scaleX, move.scaleY));
            if (part.sprite.Length == 0 || part.face && !pose.faces.Contains(part.name)) continue;
            canvas.Save();
            canvas.Concat(matrix);
            page.Draw(canvas, part.sprite);
            canvas.Restore();
        }
    }

    /// <summary>Draws a stage with the middle of the screen at the canvas's origin.</summary>
    public static void Draw(SKCanvas canvas, string pages, IEnumerable<BackdropLayer> layers)
    {
        foreach (var layer in layers)
        {
            canvas.Save();
            canvas.Translate(layer.at.X, layer.at.Y);
            new SpritePage(pages, layer.atlas).Draw(canvas, layer.sprite);
            canvas.Restore();
        }
    }
}
