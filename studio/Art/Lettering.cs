using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// Gives the words of a sheet another style. Each word is one shape that is drawn several times; the last copy is its face.
/// </summary>
static partial class Lettering
{
    /// <summary>Letter height for which the ornaments are designed; they scale with the actual height.</summary>
    const float Height = 83;

    /// <summary>The colours of fire. The burning part of a letter takes the colour that follows the letter's own.</summary>
    static readonly string[] embers = ["#FFF3DC", "#FFE98F", "#FFB02E", "#FF7F3F", "#D9344A", "#8A1C3C"];

    public static void Write(Drawing words, string manner)
    {
        Action<XElement, XElement> write = manner switch
        {
            "ember" => Burn,
            "paper" => Cut,
            _ => throw words.Fault($"can't have letters in the unknown style '{manner}'"),
        };
        foreach (var word in words.Groups)
        {
            var shape = word.Descendants().First(element => element.Name.LocalName == "path");
            var face = word.Descendants().Last(element => element.Name.LocalName == "use");
            write(shape, face);
        }
    }

    /// <summary>Sets the lower part of each letter on fire, with a wavy edge, and adds sparks above the last letter.</summary>
    static void Burn(XElement shape, XElement face)
    {
        var letters = Letters((string)shape.Attribute("d")!);
        var colour = embers[Array.IndexOf(embers, (string?)face.Attribute("fill")) + 1];
        foreach (var letter in letters)
        {
            var box = letter.Bounds;
            var unit = UnitOf(letter);
            var wave = $"q{6 * unit} {-8 * unit} {12 * unit} 0t{12 * unit} 0";
            var waves = string.Concat(Enumerable.Repeat(wave, 1 + (int)(box.Width / 24 / unit)));
            var edge = box.Bottom - 0.4f * box.Height;
            using var fire = SKPath.ParseSvgPathData($"M{box.Left} {edge}{waves}V{box.Bottom}H{box.Left}Z");
            using var burnt = letter.Op(fire, SKPathOp.Intersect);
            face.Parent!.Add(Shape(face, burnt, colour));
        }
        if (letters is not [_, .., var last]) return;
        foreach (var (x, y) in new[] { (0, 20), (22, 24) })
        {
            var size = UnitOf(last);
            var top = new SKPoint(last.Bounds.MidX + x * size, last.Bounds.Top - y * size);
            var (right, down) = (5 * size, 7 * size);
            using var spark = SKPath.ParseSvgPathData(
                $"M{top.X} {top.Y}l{right} {down}l{-right} {down}l{-right} {-down}Z");
            face.Parent!.Add(Shape(face, spark, embers[1]));
        }
    }

    /// <summary>
    /// Turns the letters into paper cut-outs without curves. The first letter has a folded corner, the last one a pin.
    /// </summary>
    static void Cut(XElement shape, XElement face)
    {
        var letters = Letters(CurveUpToItsEnd().Replace((string)shape.Attribute("d")!, "L"));
        var unit = UnitOf(letters[0]);
        List<XElement> ornaments = [];
        if (letters is [var first, .., var last])
        {
            // The fold runs down to the right; the corner beyond it is mirrored across it.
            var fold = first.Points.Max(point => point.X - point.Y) - 20 * unit;
            using var beyond = SKPath.ParseSvgPathData($"M{fold - 999} -999L{fold + 999} 999V-999Z");
            using var corner = first.Op(beyond, SKPathOp.Intersect);
            letters[0] = first.Op(beyond, SKPathOp.Difference);
            corner.Transform(new SKMatrix(0, 1, fold, 1, 0, -fold, 0, 0, 1));
            ornaments.Add(Shape(face, corner, "#EBD7AE"));

            var pin = PinPosition(7 * unit, last);
            ornaments.Add(new(face.Name.Namespace + "circle",
                new XAttribute("cx", pin.X), new XAttribute("cy", pin.Y), new XAttribute("r", 7 * unit),
                new XAttribute("fill", "#F0B540")));
        }
        var outline = string.Concat(letters.Select(letter => letter.ToSvgPathData()));
        shape.ReplaceWith(new XElement(shape.Name,
            shape.Attribute("id"), new XAttribute("d", outline), new XAttribute("fill-rule", "evenodd")));
        var word = face.Parent!;
        word.Elements(face.Name).Remove();
        var shadow = Copy("#06111D", new XAttribute("transform", $"translate({-6 * unit} {6 * unit})"));
        word.Add(shadow, Copy("#FFF3DC"), ornaments);

        XElement Copy(string colour, XAttribute? transform = null) =>
            new(face.Name, face.Attribute("href"), new XAttribute("fill", colour), transform);
    }

    /// <summary>Returns the highest point of a letter with enough paper around it for a pin of the given radius.</summary>
    static SKPoint PinPosition(float radius, SKPath letter)
    {
        var around = Enumerable.Range(0, 8)
            .Select(turn => turn * MathF.PI / 4)
            .Select(angle => new SKPoint(1.6f * radius * MathF.Cos(angle), 1.6f * radius * MathF.Sin(angle)))
            .ToArray();
        var box = letter.Bounds;
        for (var y = box.Top; y < box.Bottom; y++)
            for (var x = box.Left; x < box.Right; x++)
                if (around.All(point => letter.Contains(x + point.X, y + point.Y))) return new(x, y);
        return new(box.MidX, box.MidY);
    }

    static float UnitOf(SKPath letter) => letter.Bounds.Height / Height;

    /// <summary>Splits a word's path into its letters, each with its holes and dots.</summary>
    static List<SKPath> Letters(string word)
    {
        List<SKPath> letters = [];
        foreach (var outline in word.Split('M', StringSplitOptions.RemoveEmptyEntries))
        {
            var drawn = SKPath.ParseSvgPathData("M" + outline);
            var middle = drawn.Bounds.MidX;
            var index = letters.FindIndex(letter => letter.Bounds.Left < middle && middle < letter.Bounds.Right);
            if (index < 0) letters.Add(drawn);
            else letters[index] = SKPath.ParseSvgPathData($"{letters[index].ToSvgPathData()}M{outline}");
        }
        return letters;
    }

    static XElement Shape(XElement beside, SKPath path, string colour) =>
        new(beside.Name.Namespace + "path",
            new XAttribute("d", path.ToSvgPathData()), new XAttribute("fill", colour), new XAttribute("fill-rule", "evenodd"));

    [GeneratedRegex("Q[^ ]+ [^ ]+ ")] private static partial Regex CurveUpToItsEnd();
}
