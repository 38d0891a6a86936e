using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Draws contact sheets, which show the finished art at a glance.</summary>
static class ContactSheet
{
    const int CellWidth = 420, CellHeight = 480, FeetY = 440, Header = 50;

    /// <summary>Draws every pose of every character.</summary>
    public static void WriteCast(string pages, string cast, string file)
    {
        var puppets = Directory.GetFiles(cast, "*.puppet.json")
            .Order(StringComparer.Ordinal)
            .Select(RecordFiles.Read<PuppetRecord>)
            .ToList();
        var poses = puppets.SelectMany(puppet => puppet.poses.Keys).Distinct().ToList();
        using var sheet = new SKBitmap(poses.Count * CellWidth, puppets.Count * CellHeight + Header);
        using var canvas = new SKCanvas(sheet);
        using var ink = new SKPaint { Color = SKColors.White };
        using var font = new SKFont(SKTypeface.FromFile("content/fonts/Nunito-Bold.ttf"), 36);
        canvas.Clear(new SKColor(0x1B, 0x4A, 0x77));
        for (var column = 0; column < poses.Count; column++)
        {
            var middle = column * CellWidth + CellWidth / 2;
            canvas.DrawText(poses[column], middle, 40, SKTextAlign.Center, font, ink);
            for (var row = 0; row < puppets.Count; row++)
            {
                if (!puppets[row].poses.TryGetValue(poses[column], out var pose)) continue;
                canvas.Save();
                canvas.Translate(middle, row * CellHeight + Header + FeetY);
                canvas.Scale(Metrics.PixelsPerUnit, -Metrics.PixelsPerUnit);
                Painter.Draw(canvas, pages, puppets[row], pose);
                canvas.Restore();
            }
        }
        Save(sheet, file);
    }

    /// <summary>Draws each stage on a portrait and on a landscape screen, at half size.</summary>
    public static void WriteStages(string pages, string stages, string file)
    {
        var files = Directory.GetFiles(stages, "*.json").Order(StringComparer.Ordinal).ToArray();
        using var sheet = new SKBitmap(540 + 960, files.Length * 960);
        using var canvas = new SKCanvas(sheet);
        for (var row = 0; row < files.Length; row++)
        {
            var backdrop = RecordFiles.Read<BackdropRecord>(files[row]);
            Show(backdrop.layers, SKRect.Create(0, row * 960, 540, 960), 1);
            Show(backdrop.wide, SKRect.Create(540, row * 960, 960, 540), 0.76f);
        }
        Save(sheet, file);

        void Show(List<BackdropLayer> layers, SKRect screen, float scale)
        {
            canvas.Save();
            canvas.ClipRect(screen);
            // On a landscape screen, the camera looks at a slightly higher part of the stage.
            canvas.Translate(screen.MidX, scale == 1 ? screen.MidY : screen.Top - 70 + 480 * scale);
            canvas.Scale(scale * Metrics.PixelsPerUnit / 2, -scale * Metrics.PixelsPerUnit / 2);
            Painter.Draw(canvas, pages, layers);
            canvas.Restore();
        }
    }

    static void Save(SKBitmap sheet, string file)
    {
        using var png = File.Create(file);
        sheet.Encode(png, SKEncodedImageFormat.Png, 90);
        Console.WriteLine(file);
    }
}
