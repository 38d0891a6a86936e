namespace Hitline.Base;

/// <summary>
/// One thing that is kept for the player: its key in the preferences, and what it is until something is stored. It reads
/// like its value; a change is saved at once.
/// </summary>
/// <typeparam name="T">bool, int, float, string, or <see cref="DateTime"/>? to the minute.</typeparam>
public sealed class Saved<T>(string key, Func<T> start)
{
    static readonly Form<T> form = Form.Of<T>();

    public Saved(string key, T start) : this(key, () => start)
    {
    }

    /// <summary>Starts switched off, at 0, empty or without a date.</summary>
    public Saved(string key) : this(key, form.Nothing)
    {
    }

    public T Value
    {
        get => form.Read(key, start());
        set
        {
            form.Write(key, value);
            Prefs.Save();
        }
    }

    /// <summary>Something has been stored, be it the start value itself.</summary>
    public bool IsStored => Prefs.Has(key);

    /// <summary>Back to the start value.</summary>
    public void Forget()
    {
        Prefs.Delete(key);
        Prefs.Save();
    }

    public static implicit operator T(Saved<T> saved) => saved.Value;
}

/// <summary>How values of a type stand in the preferences.</summary>
sealed record Form<T>(T Nothing, Func<string, T, T> Read, Action<string, T> Write);

static class Form
{
    static readonly object[] all =
    [
        new Form<bool>(false, (key, start) => Prefs.GetInt(key, start ? 1 : 0) > 0, (key, on) => Prefs.SetInt(key, on ? 1 : 0)),
        new Form<int>(0, Prefs.GetInt, Prefs.SetInt),
        new Form<float>(0, Prefs.GetFloat, Prefs.SetFloat),
        new Form<string>("", Prefs.GetText, Prefs.SetText),
        // An unreadable date counts as none
        new Form<DateTime?>(null, (key, start) => DateText.Read(Prefs.GetText(key)) ?? start, (key, date) =>
            Prefs.SetText(key, date is { } day ? DateText.Write(day, day.TimeOfDay == default ? DateText.Day : DateText.Minute) : "")),
    ];

    public static Form<T> Of<T>() => all.OfType<Form<T>>().Single();
}
