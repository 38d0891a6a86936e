using System.Globalization;

namespace Hitline.Base;

/// <summary>Reads and writes dates in saved data and requests, in formats that don't depend on the player's language.</summary>
public static class DateText
{
    public const string Day = "MM/dd/yyyy", Minute = "MM/dd/yyyy HH:mm", Second = "MM/dd/yyyy HH:mm:ss";

    public static string Write(DateTime date, string form) => date.ToString(form, CultureInfo.InvariantCulture);

    /// <summary>Returns the date if the text has one of the three formats; otherwise null.</summary>
    public static DateTime? Read(string text)
    {
        string[] forms = [Day, Minute, Second];
        var isDate = DateTime.TryParseExact(text, forms, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date);
        return isDate ? date : null;
    }
}
