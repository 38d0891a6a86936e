using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// A film of a stage whose scenery passes by. Groups of its drawings with a "data-pace" move, the nearest ones at 1, and
/// come again after "data-repeat" units. studio/art/films.json lists the films.
/// </summary>
/// <param name="Density">Pixels for each unit of the drawing.</param>
/// <param name="Step">Units of the shortest way that the nearest things move.</param>
/// <param name="Rate">Moments a second.</param>
/// <param name="Pace">Second, and by how many steps each moment goes on then; between two it changes evenly.</param>
/// <param name="Light">Second, and red, green and blue of the light, 0 to 255, likewise.</param>
/// <param name="Loop">Steps after which all things stand as they did at first; none for a way that leads on.</param>
/// <param name="View">The part of the drawing to show: x, y, width, height. Without it, what runs behind singers.</param>
/// <param name="Cast">Stand on the bank, behind the nearest things.</param>
/// <param name="Beat">Seconds until they change their poses.</param>
sealed record FilmMaker(
    string Stage, float Density, int Step, int Rate, float Seconds, float[][] Pace, float[][] Light, int Loop = int.MaxValue,
    float[]? View = null, Actor[]? Cast = null, float Beat = 1)
{
    const int Turns = 2;

    static readonly string[] layers = ["1-sky", "2-moon", "3-far"];

    readonly SKRect view = View is [var x, var y, var width, var height] ? SKRect.Create(x, y, width, height)
        : SKRect.Create(Measures.FilmLeft, Measures.FilmTop, Measures.FilmWidth, Measures.FilmHeight);

    /// <summary>
    /// A drawing as long as its repeat, of which so many units lie beside the film at first; or one that stands still.
    /// Some are seen only when it's their turn.
    /// </summary>
    sealed record Plane(SKBitmap Drawn, float Pace = 0, float Start = 0, int? Turn = null);

    /// <summary>How far the way has led, and whose turn it is. What looks the same is one picture.</summary>
    readonly record struct Shot(int Steps, int Turn);

    public void Write(string source, string pages, string cast, string file)
    {
        List<Shot> shots = [];
        List<FilmMoment> moments = [];
        for (var (moment, way) = (0, 0f); moment < (int)(Seconds * Rate); moment++)
        {
            var second = (float)moment / Rate;
            var shot = new Shot((int)way % Loop, Cast is null ? 0 : (int)(second / Beat) % Turns);
            if (!shots.Contains(shot)) shots.Add(shot);
            moments.Add(new(shots.IndexOf(shot), new(Part(1), Part(2), Part(3))));
            way += Between(Pace, second, 1);

            byte Part(int index) => (byte)MathF.Round(Between(Light, second, index));
        }

        List<Plane> planes = [.. layers.SelectMany(layer => Planes(new StageLight(Stage).Layer(source, layer)))];
        if (Cast is not null) planes.InsertRange(planes.Count - 1, [.. Enumerable.Range(0, Turns).Select(turn => DrawCast(planes[^2], turn, pages, cast))]);
        new FilmPacker((int)(view.Width * Density), (int)(view.Height * Density), shots.Count, (canvas, picture) => Draw(canvas, planes, shots[picture]))
            .Write(file, Rate, moments);
    }

    IEnumerable<Plane> Planes(Drawing layer)
    {
        var shapes = layer.Root.Elements().Where(Drawing.IsShape).ToList();
        var still = shapes.Where(shape => shape.Attribute("data-pace") is null).ToList();
        if (still.Count > 0) yield return new(layer.Draw(still, view, Density));
        foreach (var group in shapes.Except(still))
        {
            if (layer.Numbers(group, "data-repeat") is not [var length]) throw layer.Fault("has a group with a data-pace and no data-repeat");
            var drawn = layer.Draw([group], SKRect.Create(layer.Box.Left, view.Top, length, view.Height), Density);
            if (drawn.Width != length * Density) throw layer.Fault($"has a group that would show a seam: {length} units are no whole pixels at a density of {Density}");
            yield return new(drawn, layer.Numbers(group, "data-pace")[0], view.Left - layer.Box.Left);
        }
    }

    /// <summary>Everyone in the poses of a turn, on a plane that moves like the ground on which they stand.</summary>
    Plane DrawCast(Plane ground, int turn, string pages, string cast)
    {
        const float room = 400;
        var drawn = new SKBitmap((int)((Cast!.Max(actor => actor.X) + 2 * room - view.Left + view.Width) * Density), (int)(view.Height * Density));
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
            // By whole pixels, so that what has moved looks the same and needn't be stored again
            var shift = (int)MathF.Round((plane.Start + shot.Steps * Step * plane.Pace) * Density) % plane.Drawn.Width;
            for (var x = -shift; x < view.Width * Density; x += plane.Drawn.Width) canvas.DrawBitmap(plane.Drawn, x, 0, SKSamplingOptions.Default);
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
