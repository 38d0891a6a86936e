using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using Hitline.Base;

namespace Hitline.Rules.Content;

/// <summary>
/// The format of a pack: a zip archive with files of the content folder and a list of them. A pack contains only data, and only
/// files whose names contain its id. If any file is invalid, the whole pack is rejected.
/// </summary>
public static class PackFile
{
    public const string List = "pack.json";

    /// <summary>Maximum size of all files together, unpacked.</summary>
    public const int MaxBytes = 128 << 20;
    const int MaxFiles = 500, MaxListBytes = 1 << 20;

    /// <summary>Maximum number of pixels of all pictures together. Each pixel takes four bytes in memory.</summary>
    const long MaxPixels = 100_000_000;

    /// <summary>Returns the files of a pack by their paths in the content folder.</summary>
    /// <exception cref="FormatException">The data is broken or isn't the pack with that id; the message says why.</exception>
    public static Dictionary<string, byte[]> Open(byte[] data, string id)
    {
        try
        {
            if (HasTooMany(data)) throw new FormatException($"It has more than {MaxFiles} files.");
            using var archive = new ZipArchive(new MemoryStream(data));
            return Read(archive, id);
        }
        catch (Exception error) when (error is InvalidDataException or NotSupportedException or IOException)
        {
            throw new FormatException($"It can't be read as a pack: {error.Message}", error);
        }
    }

    static Dictionary<string, byte[]> Read(ZipArchive archive, string id)
    {
        if (archive.GetEntry(List) is not { } entry) throw new FormatException($"It has no {List}.");
        var list = RecordReader.ReadLeniently<PackList>(Json.Parse(Unpack(entry, MaxListBytes)));
        if (list.format != PackList.CurrentFormat)
            throw new FormatException(
                $"It has format {list.format}, but this version of the game reads only format {PackList.CurrentFormat}.");
        if (list.id != id) throw new FormatException($"It is the pack of '{list.id}', not of '{id}'.");
        if (list.files.Exists(file => file.size is < 0 or > MaxBytes) || list.files.Sum(file => file.size) > MaxBytes)
            throw new FormatException($"It has more than {MaxBytes >> 20} MB.");

        var others = PackedKind.IdsContaining(id);
        var pixels = 0L;
        Dictionary<string, byte[]> files = new(StringComparer.OrdinalIgnoreCase); // some file systems ignore case
        foreach (var file in list.files)
        {
            var path = file.Path ?? throw new FormatException($"It lists '{file.name}' of the unknown kind '{file.kind}'.");
            if (!PackedKind.HasId(file.name, id)) throw new FormatException($"The name of {path} doesn't contain the id '{id}'.");
            if (others.Find(other => PackedKind.HasId(file.name, other)) is { } owner)
                throw new FormatException($"{path} belongs to '{owner}'.");
            var data = ReadFile(archive, path, file);
            if (!files.TryAdd(path, data)) throw new FormatException($"{path} is listed twice.");
            if (file.kind != "picture") continue;
            var (width, height) = PngFile.SizeOf(data);
            pixels += (long)width * height;
            if (pixels > MaxPixels)
                throw new FormatException($"Its pictures have more than {MaxPixels / 1_000_000} million pixels.");
        }
        foreach (var other in archive.Entries)
            if (other != entry && !files.ContainsKey(other.FullName))
                throw new FormatException($"It contains '{other.FullName}', which isn't in its list.");
        return files;
    }

    /// <summary>
    /// Whether the archive has too many files. They are counted before it is opened, as opening it allocates memory for every
    /// entry, whatever number the archive claims to have.
    /// </summary>
    static bool HasTooMany(ReadOnlySpan<byte> data)
    {
        var end = data[..Math.Max(0, data.Length - 18)].LastIndexOf("PK\x05\x06"u8); // the end record has at least 22 bytes
        if (end < 0) return false; // not a zip archive
        var part = BinaryPrimitives.ReadUInt16LittleEndian(data[(end + 4)..]);
        var files = BinaryPrimitives.ReadUInt16LittleEndian(data[(end + 10)..]);
        var at = (long)BinaryPrimitives.ReadUInt32LittleEndian(data[(end + 16)..]);
        // If there are too many files for these fields, the real numbers are stored elsewhere
        if (part == ushort.MaxValue || files == ushort.MaxValue || at == uint.MaxValue) return true;
        var count = 0;
        while (at + 46 <= data.Length && data[(int)at..].StartsWith("PK\x01\x02"u8))
        {
            var entry = data[(int)at..];
            var nameLength = BinaryPrimitives.ReadUInt16LittleEndian(entry[28..]);
            var extraLength = BinaryPrimitives.ReadUInt16LittleEndian(entry[30..]);
            var commentLength = BinaryPrimitives.ReadUInt16LittleEndian(entry[32..]);
            at += 46 + nameLength + extraLength + commentLength;
            count++;
        }
        return count > MaxFiles;
    }

    static byte[] ReadFile(ZipArchive archive, string path, PackedFile file)
    {
        var entry = archive.GetEntry(path) ?? throw new FormatException($"{path} is missing.");
        if (IsLink(entry)) throw new FormatException($"{path} is a link.");
        var data = Unpack(entry, file.size);
        if (data.Length != file.size || HashOf(data) != file.sum)
            throw new FormatException($"The size or checksum of {path} doesn't match the list.");
        try
        {
            file.Kind!.Check(path, data);
        }
        catch (FormatException error)
        {
            throw new FormatException($"{path} isn't a valid {file.kind} file: {error.Message}", error);
        }
        return data;
    }

    /// <summary>Unpacks an entry up to a maximum size, whatever size the archive claims.</summary>
    static byte[] Unpack(ZipArchiveEntry entry, long maxBytes)
    {
        using var stream = entry.Open();
        var data = new MemoryStream();
        var buffer = new byte[64 << 10];
        int count;
        while ((count = stream.Read(buffer)) > 0)
        {
            data.Write(buffer, 0, count);
            if (data.Length > maxBytes) throw new FormatException($"{entry.FullName} is larger than {maxBytes} bytes.");
        }
        return data.ToArray();
    }

    // Detects symbolic links as Unix programs store them.
    static bool IsLink(ZipArchiveEntry entry) => ((entry.ExternalAttributes >> 16) & 0xF000) == 0xA000;

    public static string HashOf(ReadOnlySpan<byte> data) => Convert.ToHexStringLower(SHA256.HashData(data));
}

/// <summary>The list of files in a pack.</summary>
public sealed class PackList
{
    public const int CurrentFormat = 1;

    public int format;
    public string id = "";
    public List<PackedFile> files = [];
}

public sealed class PackedFile
{
    /// <summary>Kind and name determine the path: a "chart" called "wingbeat" is Level/wingbeat.json.</summary>
    public string kind = "", name = "";
    public long size;
    /// <summary>SHA-256 of the data, in hexadecimal.</summary>
    public string sum = "";

    public PackedKind? Kind => PackedKind.All.FirstOrDefault(known => known.Name == kind);

    public string? Path => Kind?.PathOf(name);
}
