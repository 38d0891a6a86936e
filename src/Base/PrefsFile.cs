using Microsoft.Win32.SafeHandles;

namespace Hitline.Base;

/// <summary>
/// The preferences on disk: a text file that only grows, with one line for each save. Its first line holds all values from
/// the start of the program, and a second file keeps a copy of that line. So a save needs one small write, and a damaged
/// line loses only its own changes. When one of the two files exists but can't be read, both are left untouched, and the
/// game writes to a separate file until it can merge them.
/// </summary>
sealed class PrefsFile : IDisposable
{
    const string Name = "preferences.txt", CopyName = "preferences-start.txt", FallbackName = "preferences-beside.txt",
        LockName = "preferences.lock";

    readonly FileStream lockFile;
    readonly string path;
    readonly SafeFileHandle handle;
    /// <summary>Checksum of the first line. As files only grow, one with the same checksum and length is the same file.</summary>
    readonly byte[] checksum;
    long length;
    int flushIsDue;

    /// <summary>Whether this is the separate file, used while the earlier preferences can't be read.</summary>
    public bool IsFallback { get; }

    /// <summary>Whether the file was deleted or replaced, for example by a backup, while the game was running.</summary>
    public bool IsReplaced
    {
        get
        {
            try
            {
                using var found = File.OpenHandle(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
                if (RandomAccess.GetLength(found) != length) return true;
                Span<byte> its = stackalloc byte[PrefsLine.ChecksumLength];
                return RandomAccess.Read(found, its, 0) != its.Length || !its.SequenceEqual(checksum);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                return true;
            }
        }
    }

    /// <summary>Merges saved values into <paramref name="values"/>, and writes all to a new file; null if that fails.</summary>
    /// <param name="changed">The keys that the game has changed since it started, with their earlier values.</param>
    public static PrefsFile? Open(Folder folder, Dictionary<string, object> values, Dictionary<string, object?> changed)
    {
        FileStream? lockFile = null;
        try
        {
            // Two games that write to one file would lose each other's changes.
            Directory.CreateDirectory(folder.Root);
            lockFile = new FileStream(
                Path.Combine(folder.Root, LockName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            var (kept, damaged, unreadable) = Read(folder);
            Merge(values, changed, kept);
            foreach (var name in damaged) BackUpDamaged(folder, name);
            if (unreadable.Contains(FallbackName)) throw new IOException($"{FallbackName} can't be read.");
            return new PrefsFile(folder, lockFile, values, isFallback: unreadable.Count > 0);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            lockFile?.Dispose();
            Log.ErrorOnce($"Nothing can be saved in {folder.Root}. Is the game already running? {error.Message}");
            return null;
        }
    }

    PrefsFile(Folder folder, FileStream lockFile, Dictionary<string, object> values, bool isFallback)
    {
        var everything = PrefsLine.Write(values.Keys, values);
        IsFallback = isFallback;
        var name = isFallback ? FallbackName : Name;
        folder.Write(name, everything);
        if (!isFallback)
        {
            // In this order, because a separate file is merged by comparing it with the copy
            folder.Delete(FallbackName);
            folder.Write(CopyName, everything);
        }
        path = folder.PathOf(name)!;
        handle = File.OpenHandle(path, FileMode.Open, FileAccess.Write, FileShare.Read);
        (checksum, length) = (everything[..PrefsLine.ChecksumLength], everything.Length);
        this.lockFile = lockFile;
    }

    public void Dispose()
    {
        FlushToDisk();
        handle.Dispose();
        lockFile.Dispose();
    }

    public bool Append(IEnumerable<string> keys, Dictionary<string, object> values)
    {
        var line = PrefsLine.Write(keys, values);
        try
        {
            RandomAccess.Write(handle, line, length);
        }
        catch (IOException error)
        {
            Log.ErrorOnce($"Progress can't be saved: {error.Message}");
            CutHalfLine();
            return false;
        }
        length += line.Length;
        // The operating system has the line now and keeps it if the program crashes. Only a power cut needs the slow flush
        // to disk, which runs once for all saves within a second.
        if (Interlocked.Exchange(ref flushIsDue, 1) == 0) Task.Delay(1000).ContinueWith(_ => FlushToDisk());
        return true;
    }

    // Removes a line that was only partly written, for example to a full disk. If that fails, the next start skips the line.
    void CutHalfLine()
    {
        try
        {
            RandomAccess.SetLength(handle, length);
        }
        catch (IOException)
        {
        }
    }

    void FlushToDisk()
    {
        flushIsDue = 0;
        try
        {
            RandomAccess.FlushToDisk(handle);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
            // Disposing flushes once more.
        }
    }

    /// <summary>Returns the merged values from all files in a folder, and the names of damaged and of unreadable files.</summary>
    public static (Dictionary<string, object> Values, List<string> Damaged, List<string> Unreadable) Read(Folder folder)
    {
        List<string> damaged = [], unreadable = [];
        Dictionary<string, object> start = [];
        Replay(CopyName, start);
        var values = new Dictionary<string, object>(start);
        Replay(Name, values);
        if (!folder.Has(FallbackName)) return (values, damaged, unreadable);
        var fallback = new Dictionary<string, object>(start);
        Replay(FallbackName, fallback);
        var changed = fallback.Where(entry => !entry.Value.Equals(start.GetValueOrDefault(entry.Key)))
            .ToDictionary(entry => entry.Key, entry => start.GetValueOrDefault(entry.Key));
        Merge(fallback, changed, values);
        return (fallback, damaged, unreadable);

        void Replay(string name, Dictionary<string, object> target)
        {
            try
            {
                if (folder.ReadIfExists(name) is { } bytes && !PrefsLine.Replay(bytes, target)) damaged.Add(name);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.ErrorOnce($"{folder.PathOf(name)} can't be read and is left unchanged: {error.Message}");
                unreadable.Add(name);
            }
        }
    }

    /// <summary>
    /// Merges the values that others have written. Where both sides have changed a value, the game's own one stays, but of
    /// two integers the larger one does, so that nothing earned is lost.
    /// </summary>
    static void Merge(Dictionary<string, object> values, Dictionary<string, object?> changed, Dictionary<string, object> others)
    {
        foreach (var (key, other) in others)
        {
            var isChanged = changed.TryGetValue(key, out var before);
            if (isChanged && other.Equals(before)) continue;
            if (isChanged && values.TryGetValue(key, out var current))
            {
                var isLargerInteger = current is int mine && other is int theirs && theirs > mine;
                if (!isLargerInteger) continue;
            }
            values[key] = other;
        }
    }

    static void BackUpDamaged(Folder folder, string name)
    {
        var path = folder.PathOf(name)!;
        Log.Error($"{path} is damaged. Everything readable was restored; the damaged file is kept as {name}.broken.");
        File.Copy(path, path + ".broken", overwrite: true);
    }
}
