using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using System.Xml;
using System.Xml.Linq;

namespace Hitline.Base;

/// <summary>
/// Reads the description of an art page, which says where its sprites are: NAME.json, or NAME.xml in the Starling format
/// that tools for frame-by-frame animation export.
/// </summary>
public static class AtlasFile
{
    /// <summary>Pixels per world unit on a portrait screen of 1080 × 1920.</summary>
    public const float PixelsPerUnit = 192;

    const int MaxSprites = 2000;

    public static string FileOf(string name, Folder content)
    {
        var isStarling = content.Has($"art/{name}.xml") && !content.Has($"art/{name}.json");
        return isStarling ? $"art/{name}.xml" : $"art/{name}.json";
    }

    /// <exception cref="FormatException">The file is missing or invalid.</exception>
    public static Json Read(string file, Folder content) =>
        Parse(file, content.Read(file) ?? throw new FormatException("the file is missing"));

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

    /// <exception cref="FormatException">The file is invalid.</exception>
    public static Json Parse(string file, byte[] bytes)
    {
        var page = file.EndsWith(".xml", StringComparison.Ordinal) ? FromStarling(bytes) : Json.Parse(bytes);
        if (page["sprites"].Count > MaxSprites) throw new FormatException($"it has more than {MaxSprites} sprites");
        return page;
    }

    static Json FromStarling(byte[] xml)
    {
        JsonObject sprites = [];
        try
        {
            using var reader = XmlReader.Create(new MemoryStream(xml));
            foreach (var frame in XDocument.Load(reader).Descendants("SubTexture").Take(MaxSprites + 1))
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
        JsonObject page = new() { ["pixelsPerUnit"] = PixelsPerUnit, ["sprites"] = sprites };
        return Json.Parse(page.ToJsonString());
    }

    /// <summary>The pivot is the middle of the frame's lower edge, measured before the frame was trimmed.</summary>
    static JsonObject Describe(XElement frame)
    {
        var (width, height) = (Get("width"), Get("height"));
        var (frameWidth, frameHeight) = (Get("frameWidth", width), Get("frameHeight", height));
        return new()
        {
            ["x"] = Get("x"), ["y"] = Get("y"), ["w"] = width, ["h"] = height,
            ["pivot"] = width > 0 && height > 0
                ? new JsonArray((frameWidth / 2 + Get("frameX")) / width, (height - frameHeight - Get("frameY")) / height)
                : null,
        };

        float Get(string name, float fallback = 0)
        {
            if (frame.Attribute(name) is not { } number) return fallback;
            if (float.TryParse(number.Value, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value)) return value;
            throw new FormatException($"{number} isn't a valid number");
        }
    }
}
