using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// A character in a picture: where its feet stand on the stage's drawing, and its size compared with that in a song.
/// </summary>
/// <param name="Pose">The name of the pose. Films can have several, separated by spaces, which take turns.</param>
/// <param name="Without">Name of a part to leave out, such as a hat.</param>
sealed record Actor(string Who, string Pose, float X, float Y = 800, float Size = 1, bool Mirrored = false, string Without = "")
{
    /// <summary>Draws the character on a canvas in the drawing's units.</summary>
    public void Draw(SKCanvas canvas, string pages, string cast, int turn = 0)
    {
        var puppet = RecordFiles.Read<PuppetRecord>(Path.Combine(cast, Who + ".puppet.json"));
        var poses = Pose.Split(' ');
        foreach (var part in puppet.parts)
            if (part.name == Without) part.sprite = "";
        canvas.Save();
        canvas.Translate(X, Y);
        canvas.Scale(Mirrored ? -Size : Size, Size);
        canvas.Scale(Metrics.PixelsPerUnit, -Metrics.PixelsPerUnit);
        Painter.Draw(canvas, pages, puppet, puppet.poses[poses[turn % poses.Length]]);
        canvas.Restore();
    }
}

/// <summary>A picture of a stage with characters on it.</summary>
/// <param name="View">The part of the stage's drawing to show: x, y, width, height.</param>
/// <param name="Colours">Replacements for colours of the stage, by the original colour.</param>
/// <param name="IsAround">
/// Whether the picture fills the window around the screen. It then lacks the things in the middle and at the lower corners.
/// </param>
sealed record Scene(
    string Stage, float[] View, Actor[] Cast, IReadOnlyDictionary<string, string>? Colours = null, bool IsAround = false);

/// <summary>
/// Pictures of the same size that share an atlas page, such as loading pictures and ads. studio/art/pictures.json lists them.
/// </summary>
/// <param name="Corner">Radius of the rounded corners, in pixels.</param>
sealed record PictureSet(int Width, int Height, float Corner, Dictionary<string, Scene> Pictures)
{
    public IEnumerable<SpriteImage> Draw(string source, string pages, string cast)
    {
        var middle = new SKPoint(Width / 2f, Height / 2f);
        return Pictures.Select(picture => new SpriteImage(picture.Key, Draw(picture.Value, source, pages, cast), middle));
    }

    SKBitmap Draw(Scene scene, string source, string pages, string cast)
    {
        var picture = new SKBitmap(Width, Height);
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.ClipRoundRect(new SKRoundRect(SKRect.Create(Width, Height), Corner), antialias: true);
        var view = SKRect.Create(scene.View[0], scene.View[1], scene.View[2], scene.View[3]);
        var scale = Width / view.Width;
        var files = Directory.GetFiles(Path.Combine(source, "stages", scene.Stage), "*.svg");
        foreach (var file in files.Order(StringComparer.Ordinal))
        {
            if (Path.GetFileName(file).StartsWith("5-")) DrawCast();
            if (scene.IsAround && Path.GetFileName(file)[0] is Stage.Moon or Stage.Front) continue;
            var layer = new StageLight(scene.Stage, scene.Colours).Layer(source, Path.GetFileNameWithoutExtension(file));
            var shapes = layer.Root.Elements()
                .Where(shape => Drawing.IsShape(shape) && !(scene.IsAround && Drawing.IsGlow(shape)));
            using var drawn = layer.Draw(shapes, view, scale);
            canvas.DrawBitmap(drawn, 0, 0, SKSamplingOptions.Default);
        }
        return picture;

        void DrawCast()
        {
            canvas.Save();
            canvas.Scale(scale);
            canvas.Translate(-view.Left, -view.Top);
            foreach (var actor in scene.Cast) actor.Draw(canvas, pages, cast);
            canvas.Restore();
        }
    }
}
