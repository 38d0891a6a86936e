using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Storage;

/// <summary>Stores downloaded files by their paths in the player's folder. Paths that lead out of it count as missing.</summary>
public static class FileStore
{
    /// <summary>Folder for folders that are being written or deleted. Anything left in it at the start was interrupted.</summary>
    const string Unfinished = "Unfinished";

    /// <summary>In such a folder: the folder that is being replaced, and a text file with its original path.</summary>
    const string ReplacedFolder = "leaving", OriginalPathFile = "home.txt";

    static readonly Lock writing = new();

    public static bool Exists(string path) => Folder.Data.Has(path);

    public static void DeleteFile(string path) => Folder.Data.Delete(path);

    public static bool HasFolder(string path) => Folder.Data.PathOf(path) is { } folder && Directory.Exists(folder);

    /// <summary>Deletes all other files in a folder. If that fails, the rest is deleted the next time.</summary>
    public static void KeepOnly(string path, IEnumerable<string> files)
    {
        if (!HasFolder(path)) return;
        var kept = files.Select(Folder.Data.PathOf).OfType<string>().Select(Path.GetFullPath).ToHashSet();
        try
        {
            foreach (var file in Directory.EnumerateFiles(Folder.Data.PathOf(path)!, "*", SearchOption.AllDirectories))
                if (!kept.Contains(Path.GetFullPath(file))) File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Old files in '{path}' can't be deleted: {error.Message}");
        }
    }

    /// <summary>Deletes a folder. It is moved away first, so that other code finds either all of it or nothing.</summary>
    public static void DeleteFolder(string path)
    {
        var leaving = NewTempFolder();
        lock (writing)
        {
            if (!HasFolder(path)) return;
            var folder = Folder.Data.PathOf(path)!;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(leaving)!);
            }
            catch (IOException)
            {
                leaving = folder; // a full disk has no room for another folder, so delete this one in place
            }
            if (leaving != folder) Directory.Move(folder, leaving);
        }
        Directory.Delete(leaving, recursive: true);
    }

    /// <summary>Replaces the contents of a folder. Returns false if that failed; the folder is then unchanged.</summary>
    public static bool WriteFolder(string path, IReadOnlyDictionary<string, byte[]> files)
    {
        if (Folder.Data.PathOf(path) is not { } target) return false;
        var unfinished = NewTempFolder();
        try
        {
            var coming = new Folder(Path.Combine(unfinished, "coming"));
            foreach (var (name, data) in files) coming.Write(name, data);
            File.WriteAllText(Path.Combine(unfinished, OriginalPathFile), path);
            lock (writing) Replace(target, coming.Root, Path.Combine(unfinished, ReplacedFolder));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written", error);
            return false;
        }
        finally
        {
            DeleteTempFolder(unfinished); // at once, as the disk may be full
        }
    }

    static void Replace(string target, string coming, string leaving)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        if (Directory.Exists(target)) Directory.Move(target, leaving);
        try
        {
            Directory.Move(coming, target);
        }
        catch (Exception) when (Directory.Exists(leaving))
        {
            Directory.Move(leaving, target);
            throw;
        }
    }

    static void DeleteTempFolder(string unfinished)
    {
        try
        {
            if (Directory.Exists(unfinished)) Directory.Delete(unfinished, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Leftovers of a download can't be deleted until the next start: {error.Message}");
        }
    }

    /// <summary>
    /// Cleans up after an interrupted write or deletion. A folder that was moved away but not replaced yet is restored.
    /// </summary>
    public static void DeleteUnfinished()
    {
        foreach (var folder in Folder.Data.Subfolders(Unfinished))
        {
            var leaving = folder.PathOf(ReplacedFolder)!;
            if (!Directory.Exists(leaving)) continue;
            if (folder.ReadText(OriginalPathFile) is not { } home || HasFolder(home)) continue;
            if (Folder.Data.PathOf(home) is not { } target) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            Directory.Move(leaving, target);
        }
        if (HasFolder(Unfinished)) Directory.Delete(Folder.Data.PathOf(Unfinished)!, recursive: true);
    }

    // Uses a new name each time, so that leftovers never mix with new files.
    static string NewTempFolder() => Folder.Data.PathOf($"{Unfinished}/{Guid.NewGuid():N}")!;

    /// <exception cref="FileNotFoundException">The file is missing or can't be read.</exception>
    public static byte[] ReadBytes(string path) =>
        Folder.Data.Read(path) ?? throw new FileNotFoundException($"'{path}' can't be read", path);

    public static string ReadText(string path) => new StreamReader(new MemoryStream(ReadBytes(path))).ReadToEnd();

    public static string WriteText(string path, string text) => WriteBytes(path, Encoding.UTF8.GetBytes(text));

    /// <returns>The path, or an empty text if writing failed; an older file then stays intact.</returns>
    public static string WriteBytes(string path, ReadOnlySpan<byte> data)
    {
        try
        {
            lock (writing) Folder.Data.Write(path, data); // the same file may be downloaded twice at the same time
            return path;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written", error);
            return "";
        }
    }
}
