using Hitline.Base;
using Hitline.Desktop.CommandLine;
using Microsoft.Xna.Framework.Graphics;

namespace Hitline.Desktop.Window;

/// <summary>Pictures that were asked for, saved as soon as their time has come.</summary>
sealed class Shots(IEnumerable<Shot> wanted)
{
    readonly Queue<Shot> waiting = new(wanted.OrderBy(shot => shot.Seconds));

    public bool AreDue(double seconds) => waiting.TryPeek(out var next) && next.Seconds <= seconds;

    public void Save(double seconds, RenderTarget2D picture)
    {
        while (AreDue(seconds))
        {
            var file = Path.GetFullPath(waiting.Dequeue().File);
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                using var stream = File.Create(file);
                picture.SaveAsPng(stream, picture.Width, picture.Height);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The picture {file} can't be saved: {error.Message}");
            }
        }
    }
}
