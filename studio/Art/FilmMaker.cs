using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// Makes a film of a stage whose scenery scrolls by. Groups of its drawings with a "data-pace" move at that speed, where the
/// nearest have 1, and repeat after "data-repeat" units. studio/art/films.json lists the films.
/// </summary>
/// <param name="Density">Pixels per unit of the drawing.</param>
/// <param name="Step">How far the nearest things move in one step, in units.</param>
/// <param name="Rate">Frames per second.</param>
/// <param name="Pace">
/// Keyframes of the speed: the time in seconds, and the steps per frame. Values in between are interpolated.
/// </param>
/// <param name="Light">Keyframes of the light: the time in seconds, then red, green and blue from 0 to 255.</param>
/// <param name="Loop">Steps after which everything is back where it began. By default the scenery never repeats.</param>
/// <param name="View">The part of the drawing to show: x, y, width, height. Null for what is visible behind the singers.</param>
/// <param name="Cast">Characters on the bank, behind the nearest things; null for none.</param>
/// <param name="Beat">Seconds between the characters' changes of pose.</param>
sealed record FilmMaker(
    string Stage, float Density, int Step, int Rate, float Seconds, float[][] Pace, float[][] Light, int Loop = int.MaxValue,
    float[]? View = null, Actor[]? Cast = null, float Beat = 1)
{
    const int Turns = 2;

    static readonly string[] layers = ["1-sky", "2-moon", "3-far"];

    readonly SKRect view = View is [var x, var y, var width, var height] ? SKRect.Create(x, y, width, height)
        : SKRect.Create(Metrics.FilmLeft, Metrics.FilmTop, Metrics.FilmWidth, Metrics.FilmHeight);

    /// <summary>
    /// A layer of the film. With a pace, it is as wide as its repeat and scrolls from Start on; otherwise it stands still. If
    /// Turn is set, the layer is visible only while the characters are in that pose.
    /// </summary>
    sealed record Plane(SKBitmap Drawn, float Pace = 0, float Start = 0, int? Turn = null);

    /// <summary>
    /// What a picture shows: how many steps the scenery has moved, and which pose the characters are in. Frames with equal shots
    /// share one picture.
    /// </summary>
    readonly record struct Shot(int Steps, int Turn);

    public void Write(string source, string pages, string cast, string file)
    {
        List<Shot> shots = [];
        List<FilmFrame> frames = [];
        var distance = 0f;
        for (var moment = 0; moment < (int)(Seconds * Rate); moment++)
        {
            var second = (float)moment / Rate;
            var shot = new Shot((int)distance % Loop, Cast is null ? 0 : (int)(second / Beat) % Turns);
            if (!shots.Contains(shot)) shots.Add(shot);
            frames.Add(new(shots.IndexOf(shot), new(Part(1), Part(2), Part(3))));
            distance += Between(Pace, second, 1);

            byte Part(int index) => (byte)MathF.Round(Between(Light, second, index));
        }

        List<Plane> planes = [.. layers.SelectMany(layer => Planes(new StageLight(Stage).Layer(source, layer)))];
        if (Cast is not null)
        {
            var cards = Enumerable.Range(0, Turns).Select(turn => DrawCast(planes[^2], turn, pages, cast)).ToList();
            planes.InsertRange(planes.Count - 1, cards);
        }
        var packer = new FilmPacker(
            (int)(view.Width * Density), (int)(view.Height * Density), shots.Count,
            (canvas, picture) => Draw(canvas, planes, shots[picture]));
        packer.Write(file, Rate, frames);
    }

    IEnumerable<Plane> Planes(Drawing layer)
    {
        var shapes = layer.Root.Elements().Where(Drawing.IsShape).ToList();
        var still = shapes.Where(shape => shape.Attribute("data-pace") is null).ToList();
        if (still.Count > 0) yield return new(layer.Draw(still, view, Density));
        foreach (var group in shapes.Except(still))
        {
            if (layer.Numbers(group, "data-repeat") is not [var length])
                throw layer.Fault("has a group with data-pace but without data-repeat");
            var drawn = layer.Draw([group], SKRect.Create(layer.Box.Left, view.Top, length, view.Height), Density);
            if (drawn.Width != length * Density)
                throw layer.Fault("has a group that would show a seam:"
                    + $" {length} units aren't a whole number of pixels at a density of {Density}");
            yield return new(drawn, layer.Numbers(group, "data-pace")[0], view.Left - layer.Box.Left);
        }
    }

    /// <summary>Draws all characters in one of their poses, on a layer that moves with the ground they stand on.</summary>
    Plane DrawCast(Plane ground, int turn, string pages, string cast)
    {
        const float room = 400;
        var width = Cast!.Max(actor => actor.X) + 2 * room - view.Left + view.Width;
        var drawn = new SKBitmap((int)(width * Density), (int)(view.Height * Density));
        using var canvas = new SKCanvas(drawn);
        canvas.Clear();
        canvas.Scale(Density);
        canvas.Translate(room - view.Left, -view.Top);
        foreach (var actor in Cast!) actor.Draw(canvas, pages, cast, turn);
        return new(drawn, ground.Pace, room, turn);
    }

    void Draw(SKCanvas canvas, List<Plane> planes, Shot shot)
    {
        foreach (var plane in planes)
        {
            if (plane.Turn is { } turn && turn != shot.Turn) continue;
            // Whole pixels only, so that scenery that has moved looks the same and needn't be stored again
            var shift = (int)MathF.Round((plane.Start + shot.Steps * Step * plane.Pace) * Density) % plane.Drawn.Width;
            for (var x = -shift; x < view.Width * Density; x += plane.Drawn.Width)
                canvas.DrawBitmap(plane.Drawn, x, 0, SKSamplingOptions.Default);
        }
    }

    static float Between(float[][] keys, float second, int index)
    {
        var after = Array.FindIndex(keys, key => key[0] > second);
        if (after < 0) return keys[^1][index];
        if (after == 0) return keys[0][index];
        var (from, to) = (keys[after - 1], keys[after]);
        return from[index] + (to[index] - from[index]) * (second - from[0]) / (to[0] - from[0]);
    }
}
