using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Storage;

/// <summary>Cached downloads, by their paths inside the player's folder. Paths that lead out of it count as missing.</summary>
public static class FileStore
{
    /// <summary>Holds folders that are being written or deleted. Whatever a start finds there was cut off.</summary>
    const string Unfinished = "Unfinished";

    /// <summary>In such a folder: what is being replaced, and a text that says where it belongs.</summary>
    const string Leaving = "leaving", Home = "home.txt";

    static readonly Lock writing = new();

    public static bool Exists(string path) => Folder.Data.Has(path);

    public static void DeleteFile(string path) => Folder.Data.Delete(path);

    public static bool HasFolder(string path) => Folder.Data.PathOf(path) is { } folder && Directory.Exists(folder);

    /// <summary>Deletes what else lies in a folder. When that fails, the rest goes the next time.</summary>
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
            Log.Error($"'{path}' can't be tidied up: {error.Message}");
        }
    }

    /// <summary>Out of the way first: whoever looks finds all of it or nothing.</summary>
    public static void DeleteFolder(string path)
    {
        var leaving = NewUnfinished();
        lock (writing)
        {
            if (!HasFolder(path)) return;
            var place = Folder.Data.PathOf(path)!;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(leaving)!);
            }
            catch (IOException)
            {
                leaving = place; // a full disk has no room for another folder, and is to get some
            }
            if (leaving != place) Directory.Move(place, leaving);
        }
        Directory.Delete(leaving, recursive: true);
    }

    /// <summary>Puts files into a folder of their own, in place of what it held. False when that failed; the folder is as before then.</summary>
    public static bool WriteFolder(string path, IReadOnlyDictionary<string, byte[]> files)
    {
        if (Folder.Data.PathOf(path) is not { } place) return false;
        var unfinished = NewUnfinished();
        try
        {
            var coming = new Folder(Path.Combine(unfinished, "coming"));
            foreach (var (name, data) in files) coming.Write(name, data);
            File.WriteAllText(Path.Combine(unfinished, Home), path);
            lock (writing) Replace(place, coming.Root, Path.Combine(unfinished, Leaving));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written", error);
            return false;
        }
        finally
        {
            DeleteRest(unfinished); // at once: the disk may be full
        }
    }

    static void Replace(string place, string coming, string leaving)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        if (Directory.Exists(place)) Directory.Move(place, leaving);
        try
        {
            Directory.Move(coming, place);
        }
        catch (Exception) when (Directory.Exists(leaving))
        {
            Directory.Move(leaving, place);
            throw;
        }
    }

    static void DeleteRest(string unfinished)
    {
        try
        {
            if (Directory.Exists(unfinished)) Directory.Delete(unfinished, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"What a download has left goes with the next start: {error.Message}");
        }
    }

    /// <summary>Deletes what was left when the game ended in the middle of something. What has gone and not been replaced yet comes back.</summary>
    public static void DeleteUnfinished()
    {
        foreach (var folder in Folder.Data.Folders(Unfinished))
        {
            var leaving = folder.PathOf(Leaving)!;
            if (!Directory.Exists(leaving) || folder.ReadText(Home) is not { } home || HasFolder(home) || Folder.Data.PathOf(home) is not { } place) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            Directory.Move(leaving, place);
        }
        if (HasFolder(Unfinished)) Directory.Delete(Folder.Data.PathOf(Unfinished)!, recursive: true);
    }

    // A new name each time: what couldn't be deleted must not mix with what comes.
    static string NewUnfinished() => Folder.Data.PathOf($"{Unfinished}/{Guid.NewGuid():N}")!;

    /// <exception cref="FileNotFoundException">Missing or unreadable.</exception>
    public static byte[] ReadBytes(string path) => Folder.Data.Read(path) ?? throw new FileNotFoundException($"'{path}' can't be read", path);

    public static string ReadText(string path) => new StreamReader(new MemoryStream(ReadBytes(path))).ReadToEnd();

    public static string WriteText(string path, string text) => WriteBytes(path, Encoding.UTF8.GetBytes(text));

    /// <returns>The path, or nothing when the write failed; an older file is whole then.</returns>
    public static string WriteBytes(string path, ReadOnlySpan<byte> data)
    {
        try
        {
            lock (writing) Folder.Data.Write(path, data); // the same file may be downloaded twice at once
            return path;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{path}' can't be written", error);
            return "";
        }
    }
}
