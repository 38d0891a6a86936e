using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>Every pose of every character on one picture, to be looked at.</summary>
static class ContactSheet
{
    const int CellWidth = 420, CellHeight = 480, FeetY = 440, Header = 50;

    public static void Write(string pages, string cast, string file)
    {
        var puppets = Directory.GetFiles(cast, "*.puppet.json").Order(StringComparer.Ordinal).Select(Puppet.Read).ToList();
        var poses = puppets.SelectMany(puppet => puppet.Poses.Keys).Distinct().ToList();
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
                if (!puppets[row].Poses.TryGetValue(poses[column], out var pose)) continue;
                canvas.Save();
                canvas.Translate(middle, row * CellHeight + Header + FeetY);
                PuppetPainter.Draw(canvas, pages, puppets[row], pose);
                canvas.Restore();
            }
        }
        using var png = File.Create(file);
        sheet.Encode(png, SKEncodedImageFormat.Png, 90);
        Console.WriteLine($"{file} shows {puppets.Count} characters in {poses.Count} poses");
    }
}
