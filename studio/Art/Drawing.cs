using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Hitline.Studio.Art;

/// <summary>An SVG file whose groups and shapes can be drawn separately.</summary>
sealed class Drawing
{
    static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    /// <summary>Upper limit of a picture's size, far above that of any page or film.</summary>
    const int MaxSide = 16_384;

    readonly string file;

    /// <param name="colours">Replacement colours by original colour, both written as in the file.</param>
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
            throw Fault($"can't be read as a drawing: {error.Message.TrimEnd('.')}");
        }
        Box = Numbers(Root, "viewBox") is [var x, var y, var w, var h]
            ? SKRect.Create(x, y, w, h)
            : throw Fault("has no viewBox");
    }

    public XElement Root { get; }
    public SKRect Box { get; }

    /// <summary>The named top-level groups.</summary>
    public IEnumerable<XElement> Groups => Root.Elements(Svg + "g").Where(group => Name(group) != "");

    public XElement Group(string name) =>
        Root.Descendants(Svg + "g").FirstOrDefault(group => Name(group) == name) ?? throw Fault($"has no group '{name}'");

    /// <summary>Puts the groups of another file on top of the groups with the same names.</summary>
    public void AddOrnaments(Drawing ornaments)
    {
        foreach (var ornament in ornaments.Groups)
        {
            var group = Group(Name(ornament));
            var below = new XElement(group.Name, group.Attribute("transform"), group.Elements());
            group.ReplaceWith(new XElement(ornament.Name, ornament.Attributes(), below, ornament.Elements()));
        }
        Root.Add(ornaments.Shared);
    }

    /// <summary>The file's definitions, which any group can use.</summary>
    IEnumerable<XElement> Shared => Root.Elements(Svg + "defs");

    public static bool IsShape(XElement element) => element.Name != Svg + "title";

    /// <summary>Whether the element is light that an object on another layer casts on this one.</summary>
    public static bool IsGlow(XElement element) => element.Attribute("data-glow") != null;

    public static string Name(XElement element) => (string?)element.Attribute("id") ?? "";

    /// <summary>Returns the numbers of an attribute such as data-box="0,0,20,10"; empty if it is missing.</summary>
    public float[] Numbers(XElement element, string attribute)
    {
        var texts = ((string?)element.Attribute(attribute) ?? "").Split([',', ' '], StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(texts, Parse);

        float Parse(string text) =>
            float.TryParse(text, out var number) ? number : throw Fault($"has '{text}' in {attribute}, which isn't a number");
    }

    /// <summary>Draws only the given shapes.</summary>
    /// <param name="box">The area to show, in the file's units.</param>
    /// <param name="scale">Pixels per unit.</param>
    public SKBitmap Draw(IEnumerable<XElement> shapes, SKRect box, float scale)
    {
        var (width, height) = (MathF.Ceiling(box.Width * scale), MathF.Ceiling(box.Height * scale));
        if (width is not (>= 0 and <= MaxSide) || height is not (>= 0 and <= MaxSide))
            throw Fault($"has a picture with an invalid size of {width} x {height} pixels");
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

    /// <summary>Replaces all colours in a single pass, so that two colours can be swapped.</summary>
    static string Recolour(string text, IReadOnlyDictionary<string, string> colours) =>
        System.Text.RegularExpressions.Regex.Replace(
            text, "#[0-9A-Fa-f]{6}", found => colours.GetValueOrDefault(found.Value, found.Value));
}
