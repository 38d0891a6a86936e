namespace Hitline.Base;

/// <summary>
/// A folder that file names can't escape: every name is relative to it, and a name that leads out of it (with ".." or a
/// drive) counts as missing. Names may start with a slash, and may use slashes or backslashes.
/// </summary>
public sealed class Folder(string root)
{
    /// <summary>The folder for everything that the game writes; each user has their own.</summary>
    public static Folder Data { get; set; } = new(Path.Combine(Path.GetTempPath(), "hitline"));

    /// <summary>The files that ship with the game, then those that the player has downloaded; read-only.</summary>
    public static Folder Content { get; set; } = new(FindContent())
    {
        Fallbacks = () => Data.Subfolders(Songs).Concat(Data.Subfolders(Wardrobe)),
    };

    /// <summary>
    /// Subfolders of <see cref="Data"/> for downloaded songs, looks and banner images. Each song or look is a folder laid
    /// out like the content folder.
    /// </summary>
    public const string Songs = "bundles", Wardrobe = "wardrobe", Banners = "CloudBannerImage";

    /// <summary>Folders that are searched in order for files missing here. Nothing is written to them.</summary>
    public Func<IEnumerable<Folder>> Fallbacks { private get; init; } = () => [];

    public string Root { get; } = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));

    /// <summary>Returns the full path of a name, or null when the name leads out of the folder.</summary>
    public string? PathOf(string name)
    {
        var relative = name.Replace('\\', '/').TrimStart('/');
        if (relative.Length == 0 || relative.Contains('\0') || relative.Contains(':')) return null;
        if (relative.Split('/').Any(part => part is ".." or ".")) return null;
        return Path.Combine(Root, relative);
    }

    /// <summary>Returns the full path of an existing file, here or in <see cref="Fallbacks"/>; null when it is missing.</summary>
    public string? Find(string name)
    {
        if (PathOf(name) is not { } path) return null;
        if (File.Exists(path)) return path;
        return Fallbacks().Select(folder => folder.Find(name)).FirstOrDefault(hit => hit is not null);
    }

    public bool Has(string name) => Find(name) is not null;

    /// <summary>Returns the names of all files with an ending in a subfolder, sorted.</summary>
    public IEnumerable<string> List(string folder, string ending)
    {
        if (PathOf(folder) is not { } path || !Directory.Exists(path)) return [];
        return Directory.EnumerateFiles(path, "*" + ending)
            .Select(file => $"{folder}/{Path.GetFileName(file)}")
            .Order(StringComparer.Ordinal);
    }

    /// <summary>
    /// Returns the folders in a subfolder, newest first: song packs for several difficulties contain the same files, and
    /// the newest pack has their latest versions. A subfolder that can't be read counts as empty.
    /// </summary>
    public IEnumerable<Folder> Subfolders(string folder)
    {
        if (PathOf(folder) is not { } path || !Directory.Exists(path)) return [];
        try
        {
            return new DirectoryInfo(path).GetDirectories()
                .OrderByDescending(found => found.LastWriteTimeUtc)
                .ThenBy(found => found.Name, StringComparer.Ordinal)
                .Select(found => new Folder(found.FullName))
                .ToArray();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.ErrorOnce($"The folder {path} can't be read and is ignored: {error.Message}");
            return [];
        }
    }

    /// <summary>The contents of a file; null if it is missing, unreadable or larger than <paramref name="maxBytes"/>.</summary>
    public byte[]? Read(string name, long maxBytes = long.MaxValue)
    {
        try
        {
            return ReadIfExists(name, maxBytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{PathOf(name)} can't be read: {error.Message}");
            return null;
        }
    }

    /// <summary>Returns the contents of a file, or null when it doesn't exist.</summary>
    /// <exception cref="IOException">The file can't be read or is too large.</exception>
    /// <exception cref="UnauthorizedAccessException">The user may not read the file.</exception>
    public byte[]? ReadIfExists(string name, long maxBytes = long.MaxValue)
    {
        if ((Find(name) ?? PathOf(name)) is not { } path) return null;
        try
        {
            using var file = new FileStream(
                path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
            if (file.Length > maxBytes)
                throw new IOException($"it has {file.Length} bytes; the maximum for such a file is {maxBytes}");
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

    /// <summary>Writes a new file beside the old one and then replaces it, so that a failure leaves the old one intact.</summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        var path = PathOf(name) ?? throw new IOException($"'{name}' isn't a valid file name inside {Root}");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var tempPath = path + ".new";
        using (var file = new FileStream(tempPath, FileMode.Create, FileAccess.Write))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        File.Move(tempPath, path, overwrite: true);
    }

    public void Delete(string name)
    {
        if (PathOf(name) is { } path && File.Exists(path)) File.Delete(path);
    }

    // Next to the program, or in a folder above it when it runs from its build output.
    static string FindContent()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            var content = Path.Combine(folder, "content");
            if (Directory.Exists(content)) return content;
        }
        return AppContext.BaseDirectory;
    }

    /// <summary>Whether a text from outside (the id of a song, week or character) can safely be part of a file name.</summary>
    public static bool IsPlainName(string? text) =>
        !string.IsNullOrWhiteSpace(text) && text is not ("." or "..") && text.IndexOfAny(['/', '\\', ':', '\0']) < 0;
}
