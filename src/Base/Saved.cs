namespace Hitline.Base;

/// <summary>
/// A value that is saved in the preferences under a key, with a default for as long as nothing is stored. Converts
/// implicitly to its value. Changes are saved at once.
/// </summary>
/// <typeparam name="T">bool, int, float, string, or <see cref="DateTime"/>?, which is saved to the minute.</typeparam>
public sealed class Saved<T>(string key, Func<T> start)
{
    static readonly Codec<T> codec = Codec.Of<T>();

    public Saved(string key, T start) : this(key, () => start)
    {
    }

    /// <summary>Defaults to false, 0, an empty string or null.</summary>
    public Saved(string key) : this(key, codec.Default)
    {
    }

    public T Value
    {
        get => codec.Read(key, start());
        set
        {
            codec.Write(key, value);
            Prefs.Save();
        }
    }

    /// <summary>Whether a value has been stored, even if it equals the default.</summary>
    public bool IsStored => Prefs.Has(key);

    /// <summary>Deletes the stored value, which brings back the default.</summary>
    public void Reset()
    {
        Prefs.Delete(key);
        Prefs.Save();
    }

    public static implicit operator T(Saved<T> saved) => saved.Value;
}

/// <summary>How values of a type are read from and written to the preferences.</summary>
sealed record Codec<T>(T Default, Func<string, T, T> Read, Action<string, T> Write);

static class Codec
{
    static readonly object[] all =
    [
        new Codec<bool>(false, (key, start) => Prefs.GetInt(key, start ? 1 : 0) > 0, (key, on) => Prefs.SetInt(key, on ? 1 : 0)),
        new Codec<int>(0, Prefs.GetInt, Prefs.SetInt),
        new Codec<float>(0, Prefs.GetFloat, Prefs.SetFloat),
        new Codec<string>("", Prefs.GetText, Prefs.SetText),
        // An unreadable date counts as missing
        new Codec<DateTime?>(null, (key, start) => DateText.Read(Prefs.GetText(key)) ?? start, WriteDate),
    ];

    public static Codec<T> Of<T>() => all.OfType<Codec<T>>().Single();

    static void WriteDate(string key, DateTime? date)
    {
        if (date is not { } day) Prefs.SetText(key, "");
        else Prefs.SetText(key, DateText.Write(day, day.TimeOfDay == default ? DateText.Day : DateText.Minute));
    }
}
