using System.Text.Json;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Draws every pose of every character, from nothing but the files that the game reads.</summary>
static class ContactSheet
{
    const int CellWidth = 420, CellHeight = 480, FeetY = 440;

    public static void Write(string pages, string cast, string file)
    {
        var puppets = Directory.GetFiles(cast, "*.puppet.json").Order(StringComparer.Ordinal).Select(Puppet.Read).ToList();
        var poses = puppets.SelectMany(puppet => puppet.Poses.Keys).Distinct().ToList();
        using var sheet = new SKBitmap(poses.Count * CellWidth, puppets.Count * CellHeight + 50);
        using var canvas = new SKCanvas(sheet);
        using var ink = new SKPaint { Color = SKColors.White };
        using var font = new SKFont(SKTypeface.FromFile("content/fonts/Nunito-Bold.ttf"), 36);
        canvas.Clear(new SKColor(0x1B, 0x4A, 0x77));
        for (var column = 0; column < poses.Count; column++)
        {
            canvas.DrawText(poses[column], column * CellWidth + CellWidth / 2, 40, SKTextAlign.Center, font, ink);
            for (var row = 0; row < puppets.Count; row++)
            {
                if (!puppets[row].Poses.TryGetValue(poses[column], out var pose)) continue;
                canvas.Save();
                canvas.Translate(column * CellWidth + CellWidth / 2, row * CellHeight + 50 + FeetY);
                canvas.Scale(Atlas.PixelsPerUnit, -Atlas.PixelsPerUnit);
                Draw(canvas, pages, puppets[row], pose);
                canvas.Restore();
            }
        }
        using var png = File.Create(file);
        sheet.Encode(png, SKEncodedImageFormat.Png, 90);
        Console.WriteLine($"{file} shows {puppets.Count} characters in {poses.Count} poses");
    }

    /// <summary>In the world's measures: y up, feet at the origin.</summary>
    static void Draw(SKCanvas canvas, string pages, Puppet puppet, Pose pose)
    {
        using var page = SKImage.FromEncodedData(Path.Combine(pages, puppet.Atlas + ".png"));
        using var atlas = JsonDocument.Parse(File.ReadAllText(Path.Combine(pages, puppet.Atlas + ".json")));
        var density = atlas.RootElement.GetProperty("density").GetSingle();
        Dictionary<string, SKMatrix> places = new() { [""] = SKMatrix.Identity };
        foreach (var part in puppet.Parts)
        {
            var move = pose.Parts.GetValueOrDefault(part.Name, [0, 0, 0, 1, 1]);
            var place = places[part.Name] = places[part.Parent]
                .PreConcat(SKMatrix.CreateTranslation(part.At[0] + move[1], part.At[1] + move[2]))
                .PreConcat(SKMatrix.CreateRotationDegrees(move[0]))
                .PreConcat(SKMatrix.CreateScale(move[3], move[4]));
            if (part.Sprite == null || part.Face && !pose.Faces.Contains(part.Name)) continue;

            var sprite = atlas.RootElement.GetProperty("sprites").GetProperty(part.Sprite);
            float Get(string name) => sprite.GetProperty(name).GetSingle();
            var (width, height) = (Get("w"), Get("h"));
            canvas.Save();
            canvas.Concat(place);
            canvas.Scale(1 / density / Atlas.PixelsPerUnit, -1 / density / Atlas.PixelsPerUnit);
            var pivot = sprite.GetProperty("pivot");
            canvas.Translate(-width * pivot[0].GetSingle(), -height * (1 - pivot[1].GetSingle()));
            canvas.DrawImage(page, SKRect.Create(Get("x"), Get("y"), width, height), SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear));
            canvas.Restore();
        }
    }
}
