namespace Hitline.Base;

/// <summary>Why progress isn't saved in its usual file.</summary>
public enum PrefsTrouble
{
    None,
    /// <summary>Nothing can be written at the moment; each save tries again.</summary>
    NothingIsSaved,
    /// <summary>The earlier progress can't be read; new progress is saved in a separate file.</summary>
    OldIsUnreadable,
}

/// <summary>
/// The values that the game keeps across restarts: integers, floats and texts, by key. They are read from memory, and only
/// saved while a folder is open. May only be used on the frame thread.
/// </summary>
public static class Prefs
{
    const double AutoSaveSeconds = 5;

    /// <summary>Longest text allowed, in characters, because each save writes the whole text.</summary>
    const int MaxLetters = 1 << 20;

    static readonly Dictionary<string, object> values = [];
    /// <summary>All keys that this game has changed, with their values before the first change; null if there was none.</summary>
    static readonly Dictionary<string, object?> changed = [];
    /// <summary>The keys whose latest change isn't on the disk yet.</summary>
    static readonly HashSet<string> unsaved = [];
    static Dictionary<string, object?>? rollbackValues;
    static double unsavedSince;
    static Folder? folder;
    static PrefsFile? file;
    static bool hasFailed;

    public static PrefsTrouble Trouble
    {
        get
        {
            if (hasFailed) return PrefsTrouble.NothingIsSaved;
            return file is { IsFallback: true } ? PrefsTrouble.OldIsUnreadable : PrefsTrouble.None;
        }
    }

    /// <summary>Loads the values saved in the folder; from now on changes are written there.</summary>
    public static void Open(Folder folder)
    {
        Reset();
        Prefs.folder = folder;
        file = PrefsFile.Open(folder, values, changed);
        hasFailed = file is null;
        if (!hasFailed || values.Count > 0) return;
        foreach (var (key, value) in PrefsFile.Read(folder).Values) values[key] = value;
    }

    /// <summary>Saves, releases the folder and clears all values from memory. Also called at exit.</summary>
    public static void Reset()
    {
        if (file is { IsReplaced: true }) unsaved.UnionWith(changed.Keys); // the replaced file took the saved values with it
        Save();
        file?.Dispose();
        folder = null;
        file = null;
        hasFailed = false;
        unsaved.Clear();
        changed.Clear();
        values.Clear();
    }

    public static int GetInt(string key, int fallback = 0) => Get(key, fallback);

    public static float GetFloat(string key, float fallback = 0) => Get(key, fallback);

    public static string GetText(string key, string fallback = "") => Get(key, fallback);

    public static void SetInt(string key, int value) => Set(key, value);

    /// <summary>Refuses infinity and NaN; the old value stays.</summary>
    public static void SetFloat(string key, float value)
    {
        if (float.IsFinite(value)) Set(key, value);
        else Log.Error($"'{key}' can't be set to {value}");
    }

    /// <summary>Refuses very long texts; the old value stays.</summary>
    public static void SetText(string key, string value)
    {
        if (value.Length <= MaxLetters) Set(key, value);
        else Log.Error($"'{key}' can't be set to a text of {value.Length} characters");
    }

    public static bool Has(string key) => values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (values.Remove(key, out var old)) MarkChanged(key, old);
    }

    public static void DeleteAll()
    {
        foreach (var (key, old) in values) MarkChanged(key, old);
        values.Clear();
    }

    /// <summary>
    /// Saves all changes made in the callback at once, so that a crash can't separate them. If the callback throws, they
    /// are undone.
    /// </summary>
    public static void RunTransaction(Action changes)
    {
        if (rollbackValues is not null)
        {
            changes();
            return;
        }
        Save(); // earlier changes are saved separately
        rollbackValues = [];
        try
        {
            changes();
        }
        catch
        {
            foreach (var (key, old) in rollbackValues)
                if (old is null) values.Remove(key);
                else values[key] = old;
            throw;
        }
        finally
        {
            rollbackValues = null;
            Save();
        }
    }

    /// <summary>Writes all changes to the file. Saved values survive even a crash of the program.</summary>
    public static void Save()
    {
        if (unsaved.Count == 0 || rollbackValues is not null) return;
        hasFailed = folder is not null && !Write(folder);
        if (hasFailed) unsavedSince = Clock.Seconds;
        else unsaved.Clear();
    }

    static bool Write(Folder folder)
    {
        if (file is { IsReplaced: false })
        {
            if (!file.Append(unsaved, values)) return false;
            if (!file.IsReplaced) return true;
        }
        // Try to open the file again: another running game may have closed, or the folder may be back
        file?.Dispose();
        file = PrefsFile.Open(folder, values, changed);
        return file is not null;
    }

    /// <summary>Called once a frame; saves changes that have been waiting for five seconds.</summary>
    public static void Tick()
    {
        if (unsaved.Count > 0 && Clock.Seconds - unsavedSince >= AutoSaveSeconds) Save();
    }

    static T Get<T>(string key, T fallback) => values.TryGetValue(key, out var value) && value is T found ? found : fallback;

    static void Set(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value)) return;
        values[key] = value;
        MarkChanged(key, old);
    }

    static void MarkChanged(string key, object? old)
    {
        rollbackValues?.TryAdd(key, old);
        if (unsaved.Count == 0) unsavedSince = Clock.Seconds;
        unsaved.Add(key);
        changed.TryAdd(key, old);
    }
}
