using System.Globalization;
using System.Text.RegularExpressions;

namespace Hitline.Base;

/// <summary>Numbers and names as players and stored keys want them.</summary>
public static partial class TextFormat
{
    /// <summary>Grouped by thousands in the way of the player's language, halves rounded up.</summary>
    public static string FormatScore(double score) => score.ToString("#,###0", CultureInfo.CurrentCulture);

    /// <summary>A clock like 05, 01:15 or 1:01:01.</summary>
    public static string FormatSeconds(int seconds)
    {
        var (days, hours, minutes) = (seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60);
        var text = days > 0 ? $"{days}:" : "";
        if (hours > 0) text += $"{hours}:";
        if (minutes > 0) text += $"{minutes:00}:";
        return $"{text}{seconds % 60:00}";
    }

    /// <summary>With units: 1d 1m 0sec.</summary>
    public static string FormatDuration(int seconds)
    {
        var (days, hours, minutes) = (seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60);
        var text = days > 0 ? $"{days}d " : "";
        if (hours > 0) text += $"{hours}h ";
        if (minutes > 0) text += $"{minutes}m ";
        return $"{text}{seconds % 60}sec";
    }

    /// <summary>1st, 2nd, 3rd, 4th and so on, always "th" above three.</summary>
    public static string ToOrdinal(int number) => number switch
    {
        < 1 => throw new ArgumentOutOfRangeException(nameof(number), $"number {number} is invalid order"),
        1 => "1st",
        2 => "2nd",
        3 => "3rd",
        _ => $"{number}th",
    };

    public static bool IsValidEmail(string text) => email.IsMatch(text);

    /// <summary>Keeps ASCII letters, digits, "_" and ".".</summary>
    public static string RemoveUnsafeKeyChars(string text) => UnsafeKeyChars().Replace(text, "");

    // Without backtracking the time grows with the length only, whatever the text.
    static readonly Regex email = new(
        "^[a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+([.][a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+)*@([a-zA-Z0-9]([a-zA-Z0-9-]*[a-zA-Z0-9])?[.])+[a-zA-Z0-9]([a-zA-Z0-9-]*[a-zA-Z0-9])?$",
        RegexOptions.NonBacktracking);

    [GeneratedRegex("[^a-zA-Z0-9_.]+")]
    private static partial Regex UnsafeKeyChars();
}
