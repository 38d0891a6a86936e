using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using System.Xml;
using System.Xml.Linq;

namespace Hitline.Base;

/// <summary>
/// Says where the sprites of a page of art lie: NAME.json, or NAME.xml in the Starling form, which programs for drawing
/// frame by frame write.
/// </summary>
public static class ArtPage
{
    /// <summary>Pixels of an upright screen, 1080 × 1920, for one unit of the world.</summary>
    public const float PixelsPerUnit = 192;

    const int MostSprites = 2000;

    public static string FileOf(string name, Folder content) => content.Has($"art/{name}.xml") && !content.Has($"art/{name}.json") ? $"art/{name}.xml" : $"art/{name}.json";

    /// <exception cref="FormatException">It isn't there, or makes no sense.</exception>
    public static Json Read(string file, Folder content) => Parse(file, content.Read(file) ?? throw new FormatException("the file is missing"));

    public static bool CanBeRead(string name, Folder content)
    {
        var file = FileOf(name, content);
        try
        {
            Read(file, content);
            return true;
        }
        catch (FormatException error)
        {
            Log.ErrorOnce($"{file}: {error.Message}");
            return false;
        }
    }

    /// <exception cref="FormatException">It makes no sense.</exception>
    public static Json Parse(string file, byte[] bytes)
    {
        var page = file.EndsWith(".xml", StringComparison.Ordinal) ? FromStarling(bytes) : Json.Parse(bytes);
        return page["sprites"].Count <= MostSprites ? page : throw new FormatException($"it has more than {MostSprites} sprites");
    }

    static Json FromStarling(byte[] xml)
    {
        JsonObject sprites = [];
        try
        {
            using var reader = XmlReader.Create(new MemoryStream(xml));
            foreach (var frame in XDocument.Load(reader).Descendants("SubTexture").Take(MostSprites + 1))
            {
                var name = (string?)frame.Attribute("name") ?? "";
                for (var same = 2; sprites.ContainsKey(name); same++) name = $"{(string?)frame.Attribute("name")}-{same}";
                sprites[name] = Describe(frame);
            }
        }
        catch (XmlException error)
        {
            throw new FormatException(error.Message);
        }
        return Json.Parse(Encoding.UTF8.GetBytes(new JsonObject { ["pixelsPerUnit"] = PixelsPerUnit, ["sprites"] = sprites }.ToJsonString()));
    }

    /// <summary>Frames stand on the middle of their lower edge; of what was trimmed the whole frame counts.</summary>
    static JsonObject Describe(XElement frame)
    {
        float Get(string name, float usual = 0) => frame.Attribute(name) is not { } number ? usual
            : float.TryParse(number.Value, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : throw new FormatException($"{number} is no number");
        var (width, height) = (Get("width"), Get("height"));
        var (frameWidth, frameHeight) = (Get("frameWidth", width), Get("frameHeight", height));
        return new()
        {
            ["x"] = Get("x"), ["y"] = Get("y"), ["w"] = width, ["h"] = height,
            ["pivot"] = width > 0 && height > 0 ? new JsonArray((frameWidth / 2 + Get("frameX")) / width, (height - frameHeight - Get("frameY")) / height) : null,
        };
    }
}
