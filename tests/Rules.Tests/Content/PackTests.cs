using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using Hitline.Base;
using Hitline.Rules.Content;

namespace Hitline.Rules.Tests.Content;

public sealed class PackTests
{
    static readonly (string Kind, string Name, byte[] Data)[] song =
    [
        ("stage", "song-hard", Bytes("""{ "backdrop": "cave" }""")),
        ("chart", "song", Bytes("""{ "song": { "bpm": 100, "notes": [{ "sectionNotes": [] }] } }""")),
        ("music", "song_Inst", [0xFF, 0xFB, 0x90, 0]),
        ("picture", "stage-song", Picture(4096)),
    ];

    static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    /// <summary>Makes a PNG file whose header claims the given size.</summary>
    static byte[] Picture(ushort width, ushort height = 1, params byte[] pixels) =>
        [0x89, .. "PNG\r\n\x1A\n"u8, 0, 0, 0, 13, .. "IHDR"u8,
            0, 0, (byte)(width >> 8), (byte)width, 0, 0, (byte)(height >> 8), (byte)height,
            .. new byte[9], .. pixels, 0, 0, 0, 0, .. "IEND"u8, 0, 0, 0, 0];

    static string Many(string entry, string between = ",") => string.Join(between, Enumerable.Repeat(entry, 2001));

    static string PageOf(int sprites)
    {
        var entries = Enumerable.Range(0, sprites).Select(number => $"\"{number}\": {{}}");
        return $$"""{ "sprites": { {{string.Join(',', entries)}} } }""";
    }

    /// <summary>Makes the compressed pixel data of a PNG file, which unpacks to the given number of bytes.</summary>
    static byte[] Pixels(int count)
    {
        var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true)) stream.Write(new byte[count]);
        var length = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(length, (int)packed.Length);
        return [.. length, .. "IDAT"u8, .. packed.ToArray(), 0, 0, 0, 0];
    }

    /// <summary>Makes the song's pack, with changes to its list and its archive.</summary>
    static byte[] Pack(Action<PackList>? inList = null, Action<ZipArchive>? inArchive = null,
        params (string Kind, string Name, byte[] Data)[] more)
    {
        var result = new MemoryStream();
        using (var archive = new ZipArchive(result, ZipArchiveMode.Create, leaveOpen: true))
        {
            var list = new PackList { format = PackList.CurrentFormat, id = "song" };
            foreach (var (kind, name, data) in song.Concat(more))
            {
                list.files.Add(new() { kind = kind, name = name, size = data.Length, sum = PackFile.HashOf(data) });
                Add(archive, list.files[^1].Path ?? name, data);
            }
            inList?.Invoke(list);
            Add(archive, PackFile.List, Bytes(RecordWriter.ToJson(list)));
            inArchive?.Invoke(archive);
        }
        return result.ToArray();
    }

    static ZipArchiveEntry Add(ZipArchive archive, string name, byte[] data)
    {
        var entry = archive.CreateEntry(name);
        using var stream = entry.Open();
        stream.Write(data);
        return entry;
    }

    [Fact]
    public void The_files_of_a_valid_pack_are_returned_by_their_content_paths()
    {
        var files = PackFile.Open(Pack(), "song");
        Assert.Equal(["maps/song-hard.json", "Level/song.json", "MusicData/song_Inst.mp3", "art/stage-song.png"], files.Keys);
        Assert.Equal(song.Select(file => file.Data), files.Values);
    }

    public static TheoryData<string, byte[]> Bad => new()
    {
        { "can't be read as a pack", Bytes("<html>Please log in.</html>") },
        { "can't be read as a pack", Pack()[..^40] },
        { "has format 2", Pack(list => list.format = 2) },
        { "the pack of 'other', not of 'song'", Pack(list => list.id = "other") },
        {
            "contains '../../preferences.txt', which isn't in its list",
            Pack(inArchive: archive => Add(archive, "../../preferences.txt", [1]))
        },
        { "The name of maps/../song.json doesn't contain the id", Pack(more: ("stage", "../song", song[0].Data)) },
        { "The name of maps/pay-the-crow.json doesn't contain the id", Pack(more: ("stage", "pay-the-crow", song[0].Data)) },
        { "the unknown kind 'program'", Pack(more: ("program", "song", [1])) },
        { "maps/song.json is a link", Pack(
            list => list.files.Add(new() { kind = "stage", name = "song", size = 11, sum = PackFile.HashOf("/etc/passwd"u8) }),
            archive => Add(archive, "maps/song.json", Bytes("/etc/passwd")).ExternalAttributes = 0xA1FF << 16) },
        { "Level/song.json is larger than", Pack(list => list.files[1].size = 4) },
        { "has more than 128 MB", Pack(list => list.files[1].size = 1L << 40) },
        { "has more than 128 MB", Pack(list => (list.files[1].size, list.files[2].size) = (1L << 40, -1L << 40)) },
        { "size or checksum", Pack(list => list.files[1].sum = PackFile.HashOf([1])) },
        { "maps/song-easy.json is missing", Pack(list => list.files.Add(new() { kind = "stage", name = "song-easy" })) },
        { "Level/song.json is listed twice", Pack(list => list.files.Add(list.files[1])) },
        {
            "isn't a valid music file: its content doesn't match its file type",
            Pack(more: ("music", "song_Voices", Bytes("<html>")))
        },
        { "isn't a valid picture file: it has 60000 x 1 pixels", Pack(more: ("picture", "song", Picture(60000))) },
        { "isn't a valid chart file", Pack(more: ("chart", "song-easy", song[0].Data)) },
        { "isn't a valid stage file", Pack(more: ("stage", "song", song[1].Data)) },
        // Small packs that could take gigabytes of memory or crash the game
        {
            "has a part 'head' whose parent 'head'",
            Pack(more: ("puppet", "song", Bytes("""{ "parts": [{ "name": "head", "parent": "head" }] }""")))
        },
        { "has parts without a name", Pack(more: ("puppet", "song", Bytes("""{ "parts": [{ "parent": "" }] }"""))) },
        {
            "isn't a valid voice file: it has 3 MB",
            Pack(more: ("voice", "song", Bytes($"[{string.Join(',', Enumerable.Repeat(0, 3 << 19))}]")))
        },
        { "isn't a valid dialogue file: it has 3 MB", Pack(more: ("dialogue", "song", new byte[3 << 20])) },
        { "script.things: [{},{}", Pack(more: ("stage", "song", Bytes($$"""{ "script": { "things": [{{Many("{}")}}] } }"""))) },
        { "has more than 2000 sprites", Pack(more: ("page", "song", Bytes(PageOf(sprites: 2001)))) },
        {
            "has more than 2000 sprites",
            Pack(more: ("frames", "song", Bytes($"<TextureAtlas>{Many("<SubTexture/>", "")}</TextureAtlas>")))
        },
        {
            """x="NaN" isn't a valid number""",
            Pack(more: ("frames", "song", Bytes("""<TextureAtlas><SubTexture name="z" x="NaN"/></TextureAtlas>""")))
        },
        {
            "more than 100 million pixels",
            Pack(more: [.. Enumerable.Range(0, 6).Select(i => ("picture", $"song-{i}", Picture(4096, 4096)))])
        },
        { "more than the 4 x 1 pixels", Pack(more: ("picture", "song", Picture(4, 1, Pixels(1 << 20)))) },
        { "more than the 4096 x 9 pixels", Pack(more: ("picture", "song", Picture(4096, 9, Pixels(1 << 20)))) },
        { "has more than 500 files", Pack(inArchive: archive =>
        {
            for (var i = 0; i < 500; i++) archive.CreateEntry($"{i}");
        }) },
        { "has more than 500 files", Pack(inArchive: archive =>
        {
            for (var i = 0; i < 500; i++) archive.CreateEntry($"{i}");
            archive.Comment = "PK\x05\x06"; // looks like the end of the archive, so that nothing after it is read
        }) },
        { "has more than 500 files", [.. Pack()[..^12], 0xFF, 0xFF, .. Pack()[^10..]] }, // stores the number of files elsewhere
    };

    [Theory]
    [MemberData(nameof(Bad))]
    public void A_pack_with_any_fault_is_rejected_as_a_whole_with_a_reason(string reason, byte[] data)
    {
        var error = Assert.Throws<FormatException>(() => PackFile.Open(data, "song"));
        Assert.Contains(reason, error.Message);
    }

    [Fact]
    public void A_pack_cannot_add_files_to_a_shipped_song()
    {
        var data = Pack(list =>
        {
            list.id = "crow";
            list.files = list.files[^1..];
        }, more: ("stage", "pay-the-crow-hell", song[0].Data));
        Assert.Contains("belongs to 'pay-the-crow'", Assert.Throws<FormatException>(() => PackFile.Open(data, "crow")).Message);
    }
}
