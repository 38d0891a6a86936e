using System.IO.Compression;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>A frame of a film: the number of its picture, and the light on it.</summary>
sealed record FilmFrame(int Picture, SKColor Light);

/// <summary>Packs pictures into a film file. content/films/README.md describes the format.</summary>
/// <param name="draw">Draws the picture with the given number, covering the whole canvas.</param>
sealed class FilmPacker(int width, int height, int pictures, Action<SKCanvas, int> draw)
{
    const uint Magic = 0x314D4C46; // FLM1
    const int PicturesInGroup = 25, Samples = 10;
    /// <summary>Brotli settings: the best compression, with a window that holds the last few pictures.</summary>
    const int Effort = 11, Window = 22;

    readonly SKColor[] glows = new SKColor[pictures];

    public void Write(string file, int rate, List<FilmFrame> frames)
    {
        var palette = new Palette(Sample());
        var groups = new byte[(pictures + PicturesInGroup - 1) / PicturesInGroup][];
        Parallel.For(0, groups.Length, new() { MaxDegreeOfParallelism = 3 },
            group => groups[group] = Pack(group * PicturesInGroup, palette));

        using var writer = new BinaryWriter(File.Create(file));
        writer.Write(Magic);
        foreach (var number in (int[])[width, height, rate, PicturesInGroup]) writer.Write((ushort)number);
        for (var i = 0; i < 256; i++)
        {
            var colour = i < palette.Colours.Count ? Bits(SKPMColor.UnPreMultiply(palette.Colours[i])) : 0;
            writer.Write(colour);
        }
        writer.Write(frames.Count);
        foreach (var (picture, light) in frames)
        {
            var glow = glows[picture];
            writer.Write((ushort)picture);
            writer.Write(Bits(light));
            var shine = new SKColor(
                (byte)(glow.Red * light.Red / 255), (byte)(glow.Green * light.Green / 255), (byte)(glow.Blue * light.Blue / 255));
            writer.Write(Bits(shine));
        }
        writer.Write(groups.Length);
        foreach (var group in groups) writer.Write(group.Length);
        foreach (var group in groups) writer.Write(group);
        var megabytes = writer.BaseStream.Length / 1e6;
        Console.WriteLine($"{Path.GetFileName(file)}: {pictures} pictures of {width} x {height}, {megabytes:F1} MB");
    }

    /// <summary>Returns pictures from all over the film, one below the other, to choose the palette from.</summary>
    SKBitmap Sample()
    {
        var sheet = new SKBitmap(width, height * Samples);
        using var canvas = new SKCanvas(sheet);
        for (var i = 0; i < Samples; i++)
        {
            draw(canvas, i * pictures / Samples);
            canvas.Translate(0, height);
        }
        return sheet;
    }

    byte[] Pack(int first, Palette palette)
    {
        var count = Math.Min(PicturesInGroup, pictures - first);
        var numbers = new byte[count * width * height];
        using var picture = new SKBitmap(width, height);
        using var canvas = new SKCanvas(picture);
        for (var i = 0; i < count; i++)
        {
            draw(canvas, first + i);
            var target = numbers.AsSpan(i * width * height, width * height);
            palette.Number(MemoryMarshal.Cast<byte, SKPMColor>(picture.GetPixelSpan()), target);
            glows[first + i] = Glow(target, palette);
        }
        var packed = new byte[BrotliEncoder.GetMaxCompressedLength(numbers.Length)];
        if (!BrotliEncoder.TryCompress(numbers, packed, out var length, Effort, Window))
            throw new InvalidDataException("A film can't be compressed.");
        return packed[..length];
    }

    /// <summary>
    /// Returns the colour of a picture's light on the water. Saturated colours count far more than grey and dark ones.
    /// </summary>
    static SKColor Glow(ReadOnlySpan<byte> numbers, Palette palette)
    {
        Span<int> counts = stackalloc int[256];
        foreach (var number in numbers) counts[number]++;
        double red = 0, green = 0, blue = 0, all = 0;
        for (var i = 0; i < palette.Colours.Count; i++)
        {
            var colour = palette.Colours[i];
            var brightest = Math.Max(colour.Red, Math.Max(colour.Green, colour.Blue));
            var darkest = Math.Min(colour.Red, Math.Min(colour.Green, colour.Blue));
            var weight = counts[i] * Math.Pow(brightest - darkest + 1, 3);
            red += colour.Red * weight;
            green += colour.Green * weight;
            blue += colour.Blue * weight;
            all += weight;
        }
        return new((byte)(red / all), (byte)(green / all), (byte)(blue / all));
    }

    static uint Bits(SKColor colour) => (uint)(colour.Red | colour.Green << 8 | colour.Blue << 16 | 255 << 24);
}
