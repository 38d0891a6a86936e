using System.Text.Json;
using System.Xml.Linq;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Writes an atlas page: content/art/NAME.png, with the positions of its sprites in NAME.json or NAME.xml.</summary>
static class Atlas
{
    /// <summary>Transparent pixels around each sprite, outside the copies of its edge pixels.</summary>
    const int Gap = 1;

    /// <param name="density">Pixels of the page per pixel of the screen.</param>
    /// <param name="frames">Whether to describe the sprites in the Starling XML format instead of JSON.</param>
    public static void Write(string folder, string name, float density, IReadOnlyList<SpriteImage> images, bool frames = false)
    {
        if (images.GroupBy(image => image.Name).FirstOrDefault(same => same.Count() > 1) is { } twice)
            throw new InvalidDataException($"The atlas '{name}' has two sprites called '{twice.Key}'.");

        var edge = density > 1 ? 2 : 1; // the game also uses a half-size copy of pages with a higher density
        var around = 2 * (Gap + edge);
        var sizes = images.Select(image => new SKSizeI(image.Picture.Width + around, image.Picture.Height + around));
        var (cells, size) = Packer.Pack([.. sizes]);
        var positions = Array.ConvertAll(cells, cell => new SKPointI(cell.X + Gap + edge, cell.Y + Gap + edge));
        using var page = new SKBitmap(size.Width, size.Height);
        using (var canvas = new SKCanvas(page))
        {
            canvas.Clear();
            for (var i = 0; i < images.Count; i++) DrawWithEdge(canvas, images[i].Picture, positions[i].X, positions[i].Y, edge);
        }

        Png.Write(Path.Combine(folder, name + ".png"), page);
        Console.WriteLine($"{name}: {images.Count} sprites on {size.Width} x {size.Height}");
        if (frames)
        {
            var sprites = images.Select((image, i) => Frame(image, positions[i].X, positions[i].Y));
            var atlas = new XElement("TextureAtlas", new XAttribute("imagePath", name + ".png"), sprites);
            File.WriteAllText(Path.Combine(folder, name + ".xml"), $"{atlas}\n");
            return;
        }
        var lines = images.Select((image, i) => Describe(image, positions[i].X, positions[i].Y)).Order(StringComparer.Ordinal);
        File.WriteAllText(Path.Combine(folder, name + ".json"), $$"""
            {
              "density": {{density}},
              "pixelsPerUnit": {{Metrics.PixelsPerUnit}},
              "sprites": {
            {{string.Join(",\n", lines)}}
              }
            }

            """);
    }

    /// <summary>Describes a sprite, in a frame just large enough to have the pivot in the middle of its bottom edge.</summary>
    static XElement Frame(SpriteImage image, int x, int y)
    {
        var (w, h, pivot) = (image.Picture.Width, image.Picture.Height, image.Pivot);
        var (width, height) = (2 * Math.Max(pivot.X, w - pivot.X), Math.Max(pivot.Y, h));
        return new("SubTexture",
            new XAttribute("name", image.Name),
            new XAttribute("x", x), new XAttribute("y", y), new XAttribute("width", w), new XAttribute("height", h),
            new XAttribute("frameX", pivot.X - width / 2), new XAttribute("frameY", pivot.Y - height),
            new XAttribute("frameWidth", width), new XAttribute("frameHeight", height));
    }

    static string Describe(SpriteImage image, int x, int y)
    {
        var (w, h) = (image.Picture.Width, image.Picture.Height);
        var pivot = $"[{MathF.Round(image.Pivot.X / w, 4)}, {MathF.Round(1 - image.Pivot.Y / h, 4)}]";
        var slice = image.Slice == null ? "" : $", \"slice\": [{string.Join(", ", image.Slice)}]";
        var name = JsonSerializer.Serialize(image.Name);
        return $$"""    {{name}}: { "x": {{x}}, "y": {{y}}, "w": {{w}}, "h": {{h}}, "pivot": {{pivot}}{{slice}} }""";
    }

    /// <summary>
    /// Draws a picture and repeats its edge pixels around it, so that tiles and cut edges don't fade when they are drawn between
    /// screen pixels.
    /// </summary>
    static void DrawWithEdge(SKCanvas canvas, SKBitmap picture, int x, int y, int edge)
    {
        var (w, h) = (picture.Width, picture.Height);
        using var image = SKImage.FromBitmap(picture);
        foreach (var (fromX, acrossX, toX, width) in new[] { (0, 1, -edge, edge), (0, w, 0, w), (w - 1, 1, w, edge) })
            foreach (var (fromY, acrossY, toY, height) in new[] { (0, 1, -edge, edge), (0, h, 0, h), (h - 1, 1, h, edge) })
            {
                var from = SKRect.Create(fromX, fromY, acrossX, acrossY);
                var to = SKRect.Create(x + toX, y + toY, width, height);
                canvas.DrawImage(image, from, to, SKSamplingOptions.Default);
            }
    }
}
