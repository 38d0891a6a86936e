using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Content;

/// <summary>A kind of file that a pack can contain: its path in the content folder, and how it is checked.</summary>
/// <param name="Check">Receives name and data of a file, and throws a <see cref="FormatException"/> if they are invalid.</param>
public sealed partial record PackedKind(string Name, string Folder, string Ending, Action<string, byte[]> Check)
{
    /// <summary>Limit for records and texts, because the game creates objects for every entry and line.</summary>
    const int MaxTextBytes = 2 << 20;

    /// <summary>Programs and settings are excluded on purpose. Longer endings must come before shorter ones.</summary>
    public static readonly IReadOnlyList<PackedKind> All =
    [
        new("stage", "maps", ".json", CheckRecord<StageRecord>),
        new("dialogue", "maps", ".txt", CheckText),
        new("chart", "Level", ".json", (name, data) => SongChart.Read(name, data)),
        new("music", "MusicData", ".mp3", (_, data) =>
            CheckStart(data, "ID3"u8.ToArray(), [0xFF, 0xFB], [0xFF, 0xFA], [0xFF, 0xF3], [0xFF, 0xF2])),
        new("backdrop", "stages", ".json", CheckRecord<BackdropRecord>),
        new("puppet", "cast", ".puppet.json", CheckRecord<PuppetRecord>),
        new("voice", "cast", CastRecord.VoiceEnding, (_, data) => ParseRecord(data)),
        new("character", "cast", ".json", CheckRecord<CastRecord>),
        new("choices", "characters/collections", ".json", CheckRecord<ChoiceRecord>),
        new("looks", "cosmetics", ".json", CheckRecord<ChoiceRecord>),
        new("sound", "Audio", ".ogg", (_, data) => CheckStart(data, "OggS"u8.ToArray())),
        new("page", "art", ".json", CheckPage),
        new("frames", "art", ".xml", CheckPage),
        new("picture", "art", ".png", CheckPicture),
    ];

    /// <summary>Returns the path of a file of this kind. The name can't lead out of the folder.</summary>
    public string PathOf(string name) => $"{Folder}/{name}{Ending}";

    /// <summary>
    /// Whether a name contains an id as a separate part: "wingbeat-hard" contains "wingbeat", and "cast-rio" contains "rio".
    /// </summary>
    public static bool HasId(string name, string id) =>
        PlainName().IsMatch(name) && Regex.IsMatch(name, $"(^|[-_]){Regex.Escape(id)}([-_]|$)", RegexOptions.CultureInvariant);

    /// <summary>
    /// Returns the ids in the game that contain this one: "klatch-hat" contains "klatch", but is another character, whose files
    /// must not be replaced by the pack of Klatch.
    /// </summary>
    public static List<string> IdsContaining(string id)
    {
        var files = Base.Folder.Content.List("cast", ".json");
        var characters = files.Select(Path.GetFileNameWithoutExtension).OfType<string>();
        var songs = SongData.Load("SongData").listSong.Select(song => song.id);
        return [.. characters.Concat(songs).Where(other => other != id && HasId(other, id))];
    }

    [GeneratedRegex(@"^[\w-]+\z")]
    private static partial Regex PlainName();

    static void CheckRecord<T>(string name, byte[] data) where T : class
    {
        CheckObject(name, data);
        var reader = new RecordReader(name);
        reader.Read<T>(Json.Parse(data));
        if (reader.Problems.Count > 0) throw new FormatException(reader.Problems[0]);
    }

    static void CheckObject(string name, byte[] data)
    {
        if (!ParseRecord(data).IsObject) throw new FormatException("it isn't a JSON object");
    }

    static Json ParseRecord(byte[] data)
    {
        CheckSize(data);
        return Json.Parse(data);
    }

    static void CheckPage(string name, byte[] data)
    {
        CheckSize(data);
        if (!AtlasFile.Parse(name, data).IsObject) throw new FormatException("it isn't a JSON object");
    }

    static void CheckSize(byte[] data)
    {
        if (data.Length > MaxTextBytes)
            throw new FormatException($"it has {data.Length >> 20} MB; the maximum is {MaxTextBytes >> 20}");
    }

    static void CheckText(string name, byte[] data)
    {
        CheckSize(data);
        if (data.Contains((byte)0) || !System.Text.Unicode.Utf8.IsValid(data))
            throw new FormatException("it isn't valid text");
    }

    static void CheckPicture(string name, byte[] data)
    {
        CheckStart(data, [.. PngFile.Magic]);
        if (data.Length < 24) throw new FormatException("it is incomplete");
        var (width, height) = PngFile.SizeOf(data);
        if (width > PngFile.MaxSide || height > PngFile.MaxSide)
            throw new FormatException($"it has {width} x {height} pixels; the maximum is {PngFile.MaxSide} per side");
        if (!PngFile.IsSafeToDecode(data))
            throw new FormatException($"it is damaged, or contains more than the {width} x {height} pixels it claims to have");
    }

    static void CheckStart(byte[] data, params ReadOnlySpan<byte[]> starts)
    {
        foreach (var start in starts)
            if (data.AsSpan().StartsWith(start)) return;
        throw new FormatException("its content doesn't match its file type");
    }
}
