using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Xml.Linq;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// A film of a stage whose scenery passes by. Groups of its drawings with a "data-pace" move, the nearest ones at 1, and
/// come again after "data-repeat" units. studio/art/films.json lists the films, content/films/README.md tells their layout.
/// </summary>
/// <param name="Density">Pixels for each unit of the drawing.</param>
/// <param name="Step">Units by which the nearest things move from one picture to the next.</param>
/// <param name="Pictures">After so many all things stand as they did at first.</param>
/// <param name="Rate">Moments a second.</param>
/// <param name="Pace">Second, and by how many pictures each moment goes on then; between two it changes evenly.</param>
/// <param name="Light">Second, and red, green and blue of the light, 0 to 255, likewise.</param>
sealed record FilmMaker(string Stage, float Density, int Step, int Pictures, int Rate, float Seconds, float[][] Pace, float[][] Light)
{
    const uint Mark = 0x314D4C46; // FLM1
    const int PicturesInGroup = 25, Samples = 10;
    /// <summary>Of the packing: as small as can be, with the last few pictures to copy from.</summary>
    const int Effort = 11, Window = 22;

    static readonly SKRect wall = SKRect.Create(Measures.FilmLeft, Measures.FilmTop, Measures.FilmWidth, Measures.FilmHeight);

    static readonly string[] layers = ["1-sky", "2-moon", "3-far"];

    /// <summary>A drawing as long as its repeat, of which so many units lie beside the film at first; or one that stands still.</summary>
    sealed record Plane(SKBitmap Drawn, float Pace = 0, float Start = 0);

    public void Write(string source, string file)
    {
        List<Plane> planes = [.. layers.SelectMany(layer => Planes(new StageLight(Stage).Layer(source, layer)))];
        var palette = new Palette(Sample(planes));
        var groups = new byte[(Pictures + PicturesInGroup - 1) / PicturesInGroup][];
        var colours = new SKColor[Pictures];
        Parallel.For(0, groups.Length, new() { MaxDegreeOfParallelism = 3 }, group => groups[group] = Pack(group * PicturesInGroup, planes, palette, colours));

        using var writer = new BinaryWriter(File.Create(file));
        writer.Write(Mark);
        foreach (var number in (int[])[Width, Height, Rate, PicturesInGroup]) writer.Write((ushort)number);
        for (var i = 0; i < 256; i++) writer.Write(i < palette.Colours.Count ? Bits(SKPMColor.UnPreMultiply(palette.Colours[i])) : 0);
        writer.Write((int)(Seconds * Rate));
        var at = 0f;
        for (var moment = 0; moment < (int)(Seconds * Rate); moment++)
        {
            var second = (float)moment / Rate;
            var light = new SKColor(Part(1), Part(2), Part(3));
            var picture = (int)at % Pictures;
            writer.Write((ushort)picture);
            writer.Write(Bits(light));
            writer.Write(Bits(new((byte)(colours[picture].Red * light.Red / 255), (byte)(colours[picture].Green * light.Green / 255), (byte)(colours[picture].Blue * light.Blue / 255))));
            at += Between(Pace, second, 1);

            byte Part(int index) => (byte)MathF.Round(Between(Light, second, index));
        }
        writer.Write(groups.Length);
        foreach (var group in groups) writer.Write(group.Length);
        foreach (var group in groups) writer.Write(group);
        Console.WriteLine($"{Path.GetFileName(file)}: {Pictures} pictures of {Width} x {Height}, {writer.BaseStream.Length / 1e6:F1} MB");
    }

    int Width => (int)(wall.Width * Density);
    int Height => (int)(wall.Height * Density);

    IEnumerable<Plane> Planes(Drawing layer)
    {
        var shapes = layer.Root.Elements().Where(Drawing.IsShape).ToList();
        var still = shapes.Where(shape => shape.Attribute("data-pace") is null).ToList();
        if (still.Count > 0) yield return new(layer.Draw(still, wall, Density));
        foreach (var group in shapes.Except(still))
        {
            if (layer.Numbers(group, "data-repeat") is not [var length]) throw layer.Fault("has a group with a data-pace and no data-repeat");
            yield return new(layer.Draw([group], SKRect.Create(layer.Box.Left, wall.Top, length, wall.Height), Density), layer.Numbers(group, "data-pace")[0], wall.Left - layer.Box.Left);
        }
    }

    void Draw(SKCanvas canvas, List<Plane> planes, int picture)
    {
        foreach (var (drawn, pace, start) in planes)
        {
            // By whole pixels, so that what has moved looks the same and needn't be stored again
            var shift = (int)MathF.Round((start + picture * Step * pace) * Density) % drawn.Width;
            for (var x = -shift; x < Width; x += drawn.Width) canvas.DrawBitmap(drawn, x, 0, SKSamplingOptions.Default);
        }
    }

    /// <summary>Some pictures from all over the film, one below the other.</summary>
    SKBitmap Sample(List<Plane> planes)
    {
        var sheet = new SKBitmap(Width, Height * Samples);
        using var canvas = new SKCanvas(sheet);
        for (var i = 0; i < Samples; i++)
        {
            Draw(canvas, planes, i * Pictures / Samples);
            canvas.Translate(0, Height);
        }
        return sheet;
    }

    byte[] Pack(int first, List<Plane> planes, Palette palette, SKColor[] colours)
    {
        var count = Math.Min(PicturesInGroup, Pictures - first);
        var numbers = new byte[count * Width * Height];
        using var picture = new SKBitmap(Width, Height);
        using var canvas = new SKCanvas(picture);
        for (var i = 0; i < count; i++)
        {
            Draw(canvas, planes, first + i);
            var target = numbers.AsSpan(i * Width * Height, Width * Height);
            palette.Number(MemoryMarshal.Cast<byte, SKPMColor>(picture.GetPixelSpan()), target);
            colours[first + i] = Glow(target, palette);
        }
        var packed = new byte[BrotliEncoder.GetMaxCompressedLength(numbers.Length)];
        if (!BrotliEncoder.TryCompress(numbers, packed, out var length, Effort, Window)) throw new InvalidDataException("A film can't be packed.");
        return packed[..length];
    }

    /// <summary>The colour of a picture's light on the water: what glows in colour counts far more than grey and dark.</summary>
    static SKColor Glow(ReadOnlySpan<byte> numbers, Palette palette)
    {
        Span<int> counts = stackalloc int[256];
        foreach (var number in numbers) counts[number]++;
        double red = 0, green = 0, blue = 0, all = 0;
        for (var i = 0; i < palette.Colours.Count; i++)
        {
            var colour = palette.Colours[i];
            var strength = Math.Max(colour.Red, Math.Max(colour.Green, colour.Blue)) - Math.Min(colour.Red, Math.Min(colour.Green, colour.Blue));
            var share = counts[i] * Math.Pow(strength + 1, 3);
            (red, green, blue, all) = (red + colour.Red * share, green + colour.Green * share, blue + colour.Blue * share, all + share);
        }
        return new((byte)(red / all), (byte)(green / all), (byte)(blue / all));
    }

    static uint Bits(SKColor colour) => (uint)(colour.Red | colour.Green << 8 | colour.Blue << 16 | 255 << 24);

    static float Between(float[][] keys, float second, int index)
    {
        var after = Array.FindIndex(keys, key => key[0] > second);
        if (after < 0) return keys[^1][index];
        if (after == 0) return keys[0][index];
        var (from, to) = (keys[after - 1], keys[after]);
        return from[index] + (to[index] - from[index]) * (second - from[0]) / (to[0] - from[0]);
    }
}
