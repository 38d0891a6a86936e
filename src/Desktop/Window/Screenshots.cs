using Hitline.Base;
using Hitline.Desktop.CommandLine;
using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;

namespace Hitline.Desktop.Window;

/// <summary>Saves the screenshots that were requested on the command line or by the game, as soon as they are due.</summary>
sealed class Screenshots(IEnumerable<Screenshot> wanted)
{
    readonly Queue<Screenshot> waiting = new(wanted.OrderBy(shot => shot.Seconds));

    public bool AreDue(double seconds) => Snapshots.ArePending || IsNextDue(seconds);

    public void Save(double seconds, RenderTarget2D picture)
    {
        while (IsNextDue(seconds)) Save(picture, waiting.Dequeue().File);
        while (Snapshots.TryTake(out var part))
        {
            var top = picture.Height - part.Bottom - part.Height;
            var area = Rectangle.Intersect(picture.Bounds, new(part.Left, top, part.Width, part.Height));
            if (area.IsEmpty) continue;
            var pixels = new Color[area.Width * area.Height];
            picture.GetData(0, area, pixels, 0, pixels.Length);
            using var cut = new Texture2D(picture.GraphicsDevice, area.Width, area.Height);
            cut.SetData(pixels);
            Save(cut, part.File);
        }
    }

    bool IsNextDue(double seconds) => waiting.TryPeek(out var next) && next.Seconds <= seconds;

    static void Save(Texture2D picture, string name)
    {
        var file = Path.GetFullPath(name);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            using var stream = File.Create(file);
            picture.SaveAsPng(stream, picture.Width, picture.Height);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The screenshot {file} can't be saved: {error.Message}");
        }
    }
}
