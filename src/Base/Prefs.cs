namespace Hitline.Base;

/// <summary>Why progress isn't in its place on the disk.</summary>
public enum PrefsTrouble
{
    None,
    /// <summary>Nothing can be written; each save tries again.</summary>
    NothingIsSaved,
    /// <summary>What was saved before can't be read; what is new is kept beside it.</summary>
    OldIsUnreadable,
}

/// <summary>
/// What the game keeps across restarts: whole numbers, floats and texts under keys. Everything is answered from
/// memory; without an opened folder nothing is kept. For the thread of the frame loop.
/// </summary>
public static class Prefs
{
    const double SecondsUntilSaved = 5;

    /// <summary>Each save writes a text as a whole.</summary>
    const int MostLetters = 1 << 20;

    static readonly Dictionary<string, object> values = [];
    /// <summary>All keys that this game has changed, each with the value that it found.</summary>
    static readonly Dictionary<string, object?> changed = [];
    /// <summary>Those whose change isn't on the disk yet.</summary>
    static readonly HashSet<string> unsaved = [];
    static Dictionary<string, object?>? before;
    static double unsavedSince;
    static Folder? folder;
    static PrefsFile? file;
    static bool hasFailed;

    public static PrefsTrouble Trouble => hasFailed ? PrefsTrouble.NothingIsSaved
        : file is { IsBeside: true } ? PrefsTrouble.OldIsUnreadable : PrefsTrouble.None;

    /// <summary>Reads what the folder keeps; from now on changes are written there.</summary>
    public static void Open(Folder folder)
    {
        Reset();
        Prefs.folder = folder;
        file = PrefsFile.Open(folder, values, changed);
        hasFailed = file is null;
        if (!hasFailed || values.Count > 0) return;
        foreach (var (key, value) in PrefsFile.Read(folder).Values) values[key] = value;
    }

    /// <summary>Saves, lets go of the folder and starts again with nothing in memory. Also the right call at exit.</summary>
    public static void Reset()
    {
        if (file is { IsReplaced: true }) unsaved.UnionWith(changed.Keys); // what was saved has gone with the file
        Save();
        file?.Dispose();
        (folder, file, hasFailed) = (null, null, false);
        unsaved.Clear();
        changed.Clear();
        values.Clear();
    }

    public static int GetInt(string key, int otherwise = 0) => Get(key, otherwise);

    public static float GetFloat(string key, float otherwise = 0) => Get(key, otherwise);

    public static string GetText(string key, string otherwise = "") => Get(key, otherwise);

    public static void SetInt(string key, int value) => Set(key, value);

    /// <summary>Infinite values and "not a number" are refused; the old value stays.</summary>
    public static void SetFloat(string key, float value)
    {
        if (float.IsFinite(value)) Set(key, value);
        else Log.Error($"'{key}' can't be set to {value}");
    }

    /// <summary>Very long texts are refused; the old value stays.</summary>
    public static void SetText(string key, string value)
    {
        if (value.Length <= MostLetters) Set(key, value);
        else Log.Error($"'{key}' can't be set to a text of {value.Length} letters");
    }

    public static bool Has(string key) => values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (values.Remove(key, out var old)) Changed(key, old);
    }

    public static void DeleteAll()
    {
        foreach (var (key, old) in values) Changed(key, old);
        values.Clear();
    }

    /// <summary>What is changed inside is kept together, however suddenly the program ends; if it fails, not at all.</summary>
    public static void Together(Action changes)
    {
        if (before is not null)
        {
            changes();
            return;
        }
        Save(); // what came before stands by itself
        before = [];
        try
        {
            changes();
        }
        catch
        {
            foreach (var (key, old) in before)
                if (old is null) values.Remove(key);
                else values[key] = old;
            throw;
        }
        finally
        {
            before = null;
            Save();
        }
    }

    /// <summary>What is saved when this returns outlives the end of the program, however sudden.</summary>
    public static void Save()
    {
        if (unsaved.Count == 0 || before is not null) return;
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
        // The other game may have ended by now, the folder may be back
        file?.Dispose();
        file = PrefsFile.Open(folder, values, changed);
        return file is not null;
    }

    /// <summary>Once a frame: saves five seconds after a change that nobody saved.</summary>
    public static void Tick()
    {
        if (unsaved.Count > 0 && Clock.Seconds - unsavedSince >= SecondsUntilSaved) Save();
    }

    static T Get<T>(string key, T otherwise) => values.TryGetValue(key, out var value) && value is T found ? found : otherwise;

    static void Set(string key, object value)
    {
        if (values.TryGetValue(key, out var old) && old.Equals(value)) return;
        values[key] = value;
        Changed(key, old);
    }

    static void Changed(string key, object? old)
    {
        before?.TryAdd(key, old);
        if (unsaved.Count == 0) unsavedSince = Clock.Seconds;
        unsaved.Add(key);
        changed.TryAdd(key, old);
    }
}
