using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Economy;

/// <summary>Something that is available for a limited time, from its start until just before its end.</summary>
public abstract class TimeLimited
{
    /// <summary>Part of saved keys, so it must never change.</summary>
    public string id = "";

    /// <summary>Dates, optionally with a time, by the clock of the player's computer; empty for no limit.</summary>
    public string startTime = "", endTime = "";

    public bool IsActive =>
        Read(startTime, DateTime.MinValue) is { } start
        && Read(endTime, DateTime.MaxValue) is { } end
        && start <= Clock.Now
        && Clock.Now < end;

    DateTime? Read(string text, DateTime without)
    {
        if (text.Length == 0) return without;
        if (DateTime.TryParse(text, CultureInfo.InvariantCulture, out var date)) return date;
        Log.ErrorOnce($"'{id}' stays closed: '{text}' isn't a date like \"2030-12-31 18:00\"");
        return null;
    }
}
