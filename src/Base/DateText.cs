using System.Globalization;

namespace Hitline.Base;

/// <summary>Dates in stored and sent texts, the same in every language.</summary>
public static class DateText
{
    public const string Day = "MM/dd/yyyy", Minute = "MM/dd/yyyy HH:mm", Second = "MM/dd/yyyy HH:mm:ss";

    public static string Write(DateTime date, string form) => date.ToString(form, CultureInfo.InvariantCulture);

    /// <summary>The date in any of the three forms; none for every other text.</summary>
    public static DateTime? Read(string text) =>
        DateTime.TryParseExact(text, [Day, Minute, Second], CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
}
