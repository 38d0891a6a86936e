using System.Globalization;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Debug;

/// <summary>Lets the game believe in another date, to try out daily gifts and events. It is stored, but counts only while the tools are there.</summary>
sealed class OtherDate : Component
{
    public const string Form = "dd/MM/yyyy HH:mm:ss";
    const int LastYear = 2999;

    /// <summary>From the true date to the other one, in ticks.</summary>
    static readonly Saved<string> offset = new("debug-offset-time");

    Func<DateTime> trueDate = null!;
    long ticks;

    /// <summary>False when the text is no date.</summary>
    public bool Change(string text)
    {
        if (!DateTime.TryParseExact(text, Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) || date.Year > LastYear) return false;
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
