using System.Runtime.InteropServices;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// The 256 colours that represent a picture best. Flat drawings show no visible loss, and atlas pages load many times faster.
/// </summary>
sealed class Palette
{
    const int MaxColours = 256;

    readonly List<SKPMColor> colours = [];
    readonly Dictionary<SKPMColor, byte> nearest = [];

    public Palette(SKBitmap picture)
    {
        Dictionary<SKPMColor, int> counts = [];
        var pixels = MemoryMarshal.Cast<byte, SKPMColor>(picture.GetPixelSpan());
        foreach (var colour in pixels) CollectionsMarshal.GetValueRefOrAddDefault(counts, colour, out _)++;

        // Keep adding the colour that is represented worst, judged by its area and its distance to the colours chosen so far.
        var all = counts.OrderByDescending(colour => colour.Value).ThenBy(colour => (uint)colour.Key).ToArray();
        var distance = new int[all.Length];
        Array.Fill(distance, int.MaxValue);
        for (var worst = 0; worst >= 0 && colours.Count < MaxColours;)
        {
            var chosen = all[worst].Key;
            var index = (byte)colours.Count;
            colours.Add(chosen);
            worst = -1;
            var maxNeed = 0.0;
            for (var i = 0; i < all.Length; i++)
            {
                var now = Distance(all[i].Key, chosen);
                if (now < distance[i])
                {
                    distance[i] = now;
                    nearest[all[i].Key] = index;
                }
                var need = (double)all[i].Value * distance[i];
                if (need > maxNeed)
                {
                    maxNeed = need;
                    worst = i;
                }
            }
        }
    }

    public IReadOnlyList<SKPMColor> Colours => colours;

    public byte this[SKPMColor colour] => nearest[colour];

    /// <summary>Writes the palette index of every pixel. The picture may hold colours that the palette wasn't made for.</summary>
    public void Number(ReadOnlySpan<SKPMColor> picture, Span<byte> numbers)
    {
        for (var i = 0; i < picture.Length; i++)
        {
            var isRepeated = i > 0 && picture[i] == picture[i - 1];
            numbers[i] = isRepeated ? numbers[i - 1] : Nearest(picture[i]);
        }
    }

    byte Nearest(SKPMColor colour)
    {
        if (nearest.TryGetValue(colour, out var known)) return known;
        var best = 0;
        for (var i = 1; i < colours.Count; i++)
            if (Distance(colours[i], colour) < Distance(colours[best], colour)) best = i;
        return (byte)best;
    }

    static int Distance(SKPMColor a, SKPMColor b)
    {
        int red = a.Red - b.Red, green = a.Green - b.Green, blue = a.Blue - b.Blue, alpha = a.Alpha - b.Alpha;
        return red * red + green * green + blue * blue + alpha * alpha;
    }
}
