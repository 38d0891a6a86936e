using System.Globalization;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Debug;

/// <summary>
/// Overrides the game's date, for trying out daily gifts and events. The date is saved, but only applies while the run tools are
/// active.
/// </summary>
sealed class FakeDate : Component
{
    public const string Format = "dd/MM/yyyy HH:mm:ss";
    const int LastYear = 2999;

    /// <summary>Difference between the overriding date and the real one, in ticks.</summary>
    static readonly Saved<string> offset = new("debug-offset-time");

    Func<DateTime> trueDate = null!;
    long ticks;

    /// <summary>Sets the date. Returns false if the text isn't a date in the required format.</summary>
    public bool Change(string text)
    {
        var isDate = DateTime.TryParseExact(text, Format, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date);
        if (!isDate || date.Year > LastYear) return false;
        offset.Value = (date - trueDate()).Ticks.ToString(CultureInfo.InvariantCulture);
        Read();
        return true;
    }

    public void Reset()
    {
        offset.Value = "";
        Read();
    }

    protected override void OnCreate()
    {
        trueDate = Clock.LocalTime;
        Read();
        Clock.LocalTime = () => trueDate().AddTicks(ticks);
    }

    protected override void OnDestroy() => Clock.LocalTime = trueDate;

    void Read() => _ = long.TryParse(offset, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out ticks);
}
