using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Hitline.Studio.Art;

/// <summary>An SVG file, of which any part can be drawn alone.</summary>
sealed class Drawing
{
    static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    /// <summary>Far more than a page or a film takes.</summary>
    const int Largest = 16_384;

    readonly string file;

    /// <param name="colours">Colours to take for others, both as the file writes them.</param>
    public Drawing(string file, IReadOnlyDictionary<string, string>? colours = null)
    {
        this.file = file;
        var text = File.ReadAllText(file);
        if (colours != null) text = Recolour(text, colours);
        try
        {
            Root = XElement.Parse(text);
        }
        catch (XmlException error)
        {
            throw Fault($"is no whole drawing: {error.Message.TrimEnd('.')}");
        }
        Box = Numbers(Root, "viewBox") is [var x, var y, var w, var h] ? SKRect.Create(x, y, w, h) : throw Fault("has no viewBox");
    }

    public XElement Root { get; }
    public SKRect Box { get; }

    /// <summary>The named groups that stand directly in the file.</summary>
    public IEnumerable<XElement> Groups => Root.Elements(Svg + "g").Where(group => Name(group) != "");

    public XElement Group(string name) =>
        Root.Descendants(Svg + "g").FirstOrDefault(group => Name(group) == name) ?? throw Fault($"has no group '{name}'");

    /// <summary>Draws the groups of another file over those of the same names.</summary>
    public void Adorn(Drawing ornaments)
    {
        foreach (var ornament in ornaments.Groups)
        {
            var own = Group(Name(ornament));
            own.ReplaceWith(new XElement(ornament.Name, ornament.Attributes(), new XElement(own.Name, own.Attribute("transform"), own.Elements()), ornament.Elements()));
        }
        Root.Add(ornaments.Shared);
    }

    /// <summary>Shapes that several groups use.</summary>
    IEnumerable<XElement> Shared => Root.Elements(Svg + "defs");

    public static bool IsShape(XElement element) => element.Name != Svg + "title";

    /// <summary>Light that something of another layer throws here.</summary>
    public static bool IsGlow(XElement element) => element.Attribute("data-glow") != null;

    public static string Name(XElement element) => (string?)element.Attribute("id") ?? "";

    /// <summary>The numbers of an attribute such as data-box="0,0,20,10"; none if it is missing.</summary>
    public float[] Numbers(XElement element, string attribute) =>
        ((string?)element.Attribute(attribute) ?? "").Split([',', ' '], StringSplitOptions.RemoveEmptyEntries)
            .Select(text => float.TryParse(text, out var number) ? number : throw Fault($"has no number '{text}' in {attribute}"))
            .ToArray();

    /// <summary>Draws the shapes and nothing else.</summary>
    /// <param name="box">The part of the file to show, in the file's own units.</param>
    /// <param name="scale">Pixels for each of these units.</param>
    public SKBitmap Draw(IEnumerable<XElement> shapes, SKRect box, float scale)
    {
        var (width, height) = (MathF.Ceiling(box.Width * scale), MathF.Ceiling(box.Height * scale));
        if (width is not (>= 0 and <= Largest) || height is not (>= 0 and <= Largest)) throw Fault($"asks for a picture of {width} x {height} pixels");
        var page = new XElement(Svg + "svg", new XAttribute("viewBox", $"{box.Left} {box.Top} {box.Width} {box.Height}"),
            new XAttribute("width", box.Width), new XAttribute("height", box.Height), Shared, shapes);
        using var svg = new SKSvg();
        var picture = svg.FromSvg(page.ToString(SaveOptions.DisableFormatting)) ?? throw Fault("can't be drawn");
        var bitmap = new SKBitmap((int)width, (int)height);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(scale);
        canvas.DrawPicture(picture);
        return bitmap;
    }

    public InvalidDataException Fault(string what) => new($"{file} {what}.");

    /// <summary>All at once, so that two colours can change places.</summary>
    static string Recolour(string text, IReadOnlyDictionary<string, string> colours) =>
        System.Text.RegularExpressions.Regex.Replace(text, "#[0-9A-Fa-f]{6}", found => colours.GetValueOrDefault(found.Value, found.Value));
}
