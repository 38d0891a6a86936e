using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;

namespace Hitline.Studio.Packs;

/// <summary>Packs songs and characters from the content folder, for a server to offer as downloads.</summary>
public static class PackStudio
{
    const string Portraits = "portraits";

    /// <summary>A fixed timestamp, so that the same content always gives the same pack, byte for byte.</summary>
    static readonly DateTimeOffset fixedTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    internal static int Make(string id, string file, string[] rest)
    {
        var newId = rest is [var first, ..] && !Enum.TryParse<Difficulty>(first, out _) ? first : id;
        try
        {
            var data = Pack(id, newId, [.. rest.Where(word => word != newId).Select(Program.ReadDifficulty)]);
            var files = PackFile.Open(data, newId); // checks the pack as the game does
            File.WriteAllBytes(file, data);
            Console.WriteLine($"{file}: {data.Length >> 10} KB\n  {string.Join("\n  ", files.Keys)}");
            var others = FindMissingFiles(files);
            if (others.Count > 0)
                Console.WriteLine("Its stage also needs these files, which must ship with the game,"
                    + $" as only files with the id '{newId}' in their names are packed:\n  {string.Join("\n  ", others)}");
            return 0;
        }
        catch (Exception error) when (error is FormatException or ArgumentException or IOException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    /// <summary>Packs all files that belong to an id, under a new id if that differs.</summary>
    /// <param name="difficulties">
    /// The difficulties to pack; files that only other difficulties need are left out. Empty for all.
    /// </param>
    /// <exception cref="FormatException">No file belongs to the id.</exception>
    public static byte[] Pack(string id, string newId, params Difficulty[] difficulties)
    {
        var files = FilesOf(id, difficulties).Select(file => (file.Kind, Rename(file.Name), Read(file.Kind, file.Name))).ToList();
        if (files.Count == 0) throw new FormatException($"content/ has no files with the id '{id}' in their names.");
        // All characters share a page of portraits, so a character that is packed alone needs a copy of it
        if (files.Exists(file => file.Kind.Name == "puppet"))
        {
            var pages = PackedKind.All.Where(kind => kind.Folder == "art" && Folder.Content.Has(kind.PathOf(Portraits)));
            files.AddRange(pages.Select(kind => (kind, $"{Portraits}-{newId}", Read(kind, Portraits))));
        }
        return Pack(newId, files);

        string Rename(string text) => Regex.Replace(text, $"(?<![A-Za-z0-9]){Regex.Escape(id)}(?![A-Za-z0-9])", newId);

        byte[] Read(PackedKind kind, string name)
        {
            var data = Folder.Content.Read(kind.PathOf(name))!;
            if (newId == id || !kind.Ending.EndsWith(".json")) return data;
            return Encoding.UTF8.GetBytes(Rename(Encoding.UTF8.GetString(data)));
        }
    }

    /// <summary>Returns the files that a pack's stages need but the pack lacks, because they belong to another id.</summary>
    public static List<string> FindMissingFiles(Dictionary<string, byte[]> files) =>
    [
        .. files.Where(file => file.Key.StartsWith("maps/") && file.Key.EndsWith(".json"))
            .SelectMany(file => RecordReader.ReadLeniently<StageRecord>(Json.Parse(file.Value)).NeededFiles)
            .Select(needed => needed.File)
            .Distinct()
            .Where(needed => !files.ContainsKey(needed))
            .Order(StringComparer.Ordinal),
    ];

    public static byte[] Pack(string id, IEnumerable<(PackedKind Kind, string Name, byte[] Data)> files)
    {
        var list = new PackList { format = PackList.CurrentFormat, id = id };
        var result = new MemoryStream();
        using (var archive = new ZipArchive(result, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (kind, name, data) in files)
            {
                list.files.Add(new() { kind = kind.Name, name = name, size = data.Length, sum = PackFile.HashOf(data) });
                Add(archive, kind.PathOf(name), data);
            }
            Add(archive, PackFile.List, Encoding.UTF8.GetBytes(RecordWriter.ToJson(list)));
        }
        return result.ToArray();
    }

    static IEnumerable<(PackedKind Kind, string Name)> FilesOf(string id, Difficulty[] difficulties)
    {
        var others = PackedKind.IdsContaining(id);
        // Files without a difficulty in their name are for all difficulties, and hell also uses those of hard
        string[] kept =
            ["", .. difficulties.Select(TextUtils.DifficultySuffix), .. difficulties.Select(TextUtils.ContentSuffix)];
        var suffixes = Enum.GetValues<Difficulty>().Select(TextUtils.DifficultySuffix);
        var leftOut = difficulties.Length == 0 ? [] : suffixes.Except(kept).ToList();
        return
            from kind in PackedKind.All
            from file in Folder.Content.List(kind.Folder, kind.Ending)
            let name = Path.GetFileName(file)[..^kind.Ending.Length]
            where PackedKind.HasId(name, id)
            where !others.Exists(other => PackedKind.HasId(name, other))
            where !leftOut.Exists(name.EndsWith)
            select (kind, name);
    }

    static void Add(ZipArchive archive, string name, byte[] data)
    {
        var entry = archive.CreateEntry(name);
        entry.LastWriteTime = fixedTime;
        using var stream = entry.Open();
        stream.Write(data);
    }
}
