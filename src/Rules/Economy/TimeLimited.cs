using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Economy;

/// <summary>Something that is there for a time: from its start on, until just before its end.</summary>
public abstract class TimeLimited
{
    /// <summary>Stands in what is stored, so it never changes.</summary>
    public string id = "";

    /// <summary>Dates, perhaps with a time of day, by the player's own clock. Without one there is no limit.</summary>
    public string startTime = "", endTime = "";

    public bool IsActive => Read(startTime, DateTime.MinValue) is { } start && Read(endTime, DateTime.MaxValue) is { } end
        && start <= Clock.Now && Clock.Now < end;

    DateTime? Read(string text, DateTime without)
    {
        if (text.Length == 0) return without;
        if (DateTime.TryParse(text, CultureInfo.InvariantCulture, out var date)) return date;
        Log.ErrorOnce($"'{id}' stays closed: '{text}' is no date like \"2030-12-31 18:00\"");
        return null;
    }
}
