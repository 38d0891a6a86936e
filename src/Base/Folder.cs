namespace Hitline.Base;

/// <summary>
/// A folder that nothing leaves: every name is taken relative to it, and a name that leads out of it
/// ("..", a drive, a root) counts as missing. Names may start with a slash and use either kind.
/// </summary>
public sealed class Folder(string root)
{
    /// <summary>What the game writes, one per user.</summary>
    public static Folder Data { get; set; } = new(Path.Combine(Path.GetTempPath(), "hitline"));

    /// <summary>What ships with the game, and behind it what the player has downloaded; read only.</summary>
    public static Folder Content { get; set; } = new(FindContent()) { Behind = () => Data.Folders(Songs).Concat(Data.Folders(Wardrobe)) };

    /// <summary>The parts of <see cref="Data"/> in which each download has a folder like that of the content.</summary>
    public const string Songs = "bundles", Wardrobe = "wardrobe", Banners = "CloudBannerImage";

    /// <summary>Where a file is looked for that isn't here: the first that has it counts. Nothing is written there.</summary>
    public Func<IEnumerable<Folder>> Behind { private get; init; } = () => [];

    public string Root { get; } = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));

    /// <summary>The whole path of a name, or none when it leaves the folder.</summary>
    public string? PathOf(string name)
    {
        var relative = name.Replace('\\', '/').TrimStart('/');
        if (relative.Length == 0 || relative.Contains('\0') || relative.Contains(':')) return null;
        if (relative.Split('/').Any(part => part is ".." or ".")) return null;
        return Path.Combine(Root, relative);
    }

    /// <summary>The whole path of a file that can be read, here or behind; none when it is missing.</summary>
    public string? Find(string name)
    {
        if (PathOf(name) is not { } path) return null;
        return File.Exists(path) ? path : Behind().Select(folder => folder.Find(name)).FirstOrDefault(found => found is not null);
    }

    public bool Has(string name) => Find(name) is not null;

    /// <summary>The names of the files with an ending in one of its folders, in order.</summary>
    public IEnumerable<string> List(string folder, string ending) =>
        PathOf(folder) is { } path && Directory.Exists(path)
            ? Directory.EnumerateFiles(path, "*" + ending).Select(file => $"{folder}/{Path.GetFileName(file)}").Order(StringComparer.Ordinal) : [];

    /// <summary>
    /// The folders in one of its folders, the newest first: packs of a song for several difficulties share files, of which the
    /// older packs have older ones. One that can't be looked into counts as empty.
    /// </summary>
    public IEnumerable<Folder> Folders(string folder)
    {
        if (PathOf(folder) is not { } path || !Directory.Exists(path)) return [];
        try
        {
            var found = new DirectoryInfo(path).GetDirectories();
            return [.. found.OrderByDescending(one => one.LastWriteTimeUtc).ThenBy(one => one.Name, StringComparer.Ordinal).Select(one => new Folder(one.FullName))];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.ErrorOnce($"What lies in {path} isn't used: {error.Message}");
            return [];
        }
    }

    /// <summary>The bytes of a file, or none when it is missing, unreadable or larger than wanted.</summary>
    public byte[]? Read(string name, long maxBytes = long.MaxValue)
    {
        try
        {
            return ReadIfThere(name, maxBytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{PathOf(name)} can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>The bytes of a file, or none when there is no such file.</summary>
    /// <exception cref="IOException">It can't be read.</exception>
    /// <exception cref="UnauthorizedAccessException">It belongs to somebody else.</exception>
    public byte[]? ReadIfThere(string name, long maxBytes = long.MaxValue)
    {
        if ((Find(name) ?? PathOf(name)) is not { } path) return null;
        try
        {
            using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            if (file.Length > maxBytes) throw new IOException($"it has {file.Length} bytes, and {maxBytes} are the most for such a file");
            var bytes = new byte[file.Length];
            file.ReadExactly(bytes);
            return bytes;
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    public string? ReadText(string name) =>
        Read(name) is { } bytes ? new StreamReader(new MemoryStream(bytes)).ReadToEnd() : null;

    /// <summary>Writes beside the old file and then takes its place, so that a failure keeps the old one whole.</summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        var path = PathOf(name) ?? throw new IOException($"'{name}' is no file name inside {Root}");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }

    public void Delete(string name)
    {
        if (PathOf(name) is { } path && File.Exists(path)) File.Delete(path);
    }

    // Beside the program, or above it where it runs from the folder it was built in.
    static string FindContent()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
            if (Path.Combine(folder, "content") is var content && Directory.Exists(content)) return content;
        return AppContext.BaseDirectory;
    }

    /// <summary>Whether a text from outside (an id of a song, a week, a character) may become part of a file name.</summary>
    public static bool IsPlainName(string? text) =>
        !string.IsNullOrWhiteSpace(text) && text is not ("." or "..") && text.IndexOfAny(['/', '\\', ':', '\0']) < 0;
}
