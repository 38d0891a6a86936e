using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Songs;

namespace Hitline.Studio.Packs;

/// <summary>Packs songs and characters of the content folder, so that a server can hand them out.</summary>
public static class PackStudio
{
    /// <summary>Packs are the same, byte for byte, whenever they are made.</summary>
    static readonly DateTimeOffset anyTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    internal static int Make(string id, string file, string[] rest)
    {
        var newId = rest is [var first, ..] && !Enum.TryParse<Difficulty>(first, out _) ? first : id;
        try
        {
            var data = Pack(id, newId, [.. rest.Where(word => word != newId).Select(Enum.Parse<Difficulty>)]);
            var files = PackFile.Open(data, newId); // as the game will
            File.WriteAllBytes(file, data);
            Console.WriteLine($"{file}: {data.Length >> 10} KB\n  {string.Join("\n  ", files.Keys)}");
            return 0;
        }
        catch (Exception error) when (error is FormatException or ArgumentException or IOException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    /// <summary>Everything that bears the id, under another one if wanted.</summary>
    /// <param name="difficulties">Leaves out what other ones have for themselves; none for all.</param>
    /// <exception cref="FormatException">There is nothing.</exception>
    public static byte[] Pack(string id, string newId, params Difficulty[] difficulties)
    {
        var list = new PackList { format = PackList.Newest, id = newId };
        var result = new MemoryStream();
        using (var archive = new ZipArchive(result, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (kind, name) in FilesOf(id, difficulties))
            {
                var data = Folder.Content.Read(kind.PathOf(name))!;
                if (newId != id && kind.Ending.EndsWith(".json")) data = Encoding.UTF8.GetBytes(Rename(Encoding.UTF8.GetString(data)));
                var file = new PackedFile { kind = kind.Name, name = Rename(name), size = data.Length, sum = PackFile.SumOf(data) };
                list.files.Add(file);
                Add(archive, file.Path!, data);
            }
            if (list.files.Count == 0) throw new FormatException($"content/ has nothing that bears the id '{id}'.");
            Add(archive, PackFile.List, Encoding.UTF8.GetBytes(RecordWriter.ToJson(list)));
        }
        return result.ToArray();

        string Rename(string text) => Regex.Replace(text, $"(?<![A-Za-z0-9]){Regex.Escape(id)}(?![A-Za-z0-9])", newId);
    }

    static IEnumerable<(PackedKind Kind, string Name)> FilesOf(string id, Difficulty[] difficulties)
    {
        // "klatch-hat" bears "klatch", and is somebody else
        var others = Folder.Content.List("cast", ".json").Select(Path.GetFileNameWithoutExtension).OfType<string>()
            .Concat(SongData.Load("SongData").listSong.Select(song => song.id))
            .Where(other => other != id && PackedKind.Bears(other, id)).ToList();
        // Files without a difficulty in their name serve all of them
        var leftOut = difficulties.Length == 0 ? [] : Enum.GetValues<Difficulty>().Except(difficulties)
            .Select(TextUtils.DifficultySuffix).Where(suffix => suffix.Length > 0).ToList();
        return
            from kind in PackedKind.All
            from file in Folder.Content.List(kind.Folder, kind.Ending)
            let name = Path.GetFileName(file)[..^kind.Ending.Length]
            where PackedKind.Bears(name, id) && !others.Exists(other => PackedKind.Bears(name, other)) && !leftOut.Exists(name.EndsWith)
            select (kind, name);
    }

    static void Add(ZipArchive archive, string name, byte[] data)
    {
        var entry = archive.CreateEntry(name);
        entry.LastWriteTime = anyTime;
        using var stream = entry.Open();
        stream.Write(data);
    }
}
