using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Hitline.Base;

/// <summary>Formats numbers and names for players, and cleans texts for stored keys.</summary>
public static partial class TextFormat
{
    const int MaxNameLength = 32;

    /// <summary>Formats a number with the thousands separators of the player's language, halves rounded up.</summary>
    public static string FormatScore(double score) => score.ToString("#,###0", CultureInfo.CurrentCulture);

    /// <summary>Parses a number as it is written in files; null for anything else.</summary>
    public static float? ReadNumber(string text)
    {
        const NumberStyles Styles = NumberStyles.Float | NumberStyles.AllowThousands;
        var isNumber = float.TryParse(text, Styles, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number);
        return isNumber ? number : null;
    }

    /// <summary>Shortens a name from outside for a list, and removes characters that would affect the text around it.</summary>
    public static string SanitizeName(string name)
    {
        var shown = new StringBuilder();
        foreach (var letter in name.EnumerateRunes())
        {
            if (shown.Length >= MaxNameLength) return shown.Append('…').ToString();
            if (letter.Value == '<') shown.Append('‹');
            else if (!AffectsLayout(letter)) shown.Append(letter);
        }
        return shown.ToString();
    }

    static bool AffectsLayout(Rune letter) => Rune.GetUnicodeCategory(letter) is
        UnicodeCategory.Control or UnicodeCategory.Format
        or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    /// <summary>Formats a time as a clock, such as 05, 01:15 or 1:01:01.</summary>
    public static string FormatSeconds(int seconds)
    {
        var text = seconds >= 86400 ? $"{seconds / 86400}:" : "";
        if (seconds / 3600 % 24 > 0) text += $"{seconds / 3600 % 24}:";
        if (seconds / 60 % 60 > 0) text += $"{seconds / 60 % 60:00}:";
        return $"{text}{seconds % 60:00}";
    }

    /// <summary>Formats a time with units, such as 1d 1m 0sec.</summary>
    public static string FormatDuration(int seconds)
    {
        var (days, hours, minutes) = (seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60);
        var text = days > 0 ? $"{days}d " : "";
        if (hours > 0) text += $"{hours}h ";
        if (minutes > 0) text += $"{minutes}m ";
        return $"{text}{seconds % 60}sec";
    }

    /// <summary>Returns 1st, 2nd, 3rd, 4th and so on, always with "th" above three.</summary>
    public static string ToOrdinal(int number) => number switch
    {
        < 1 => throw new ArgumentOutOfRangeException(nameof(number), $"number {number} is invalid order"),
        1 => "1st",
        2 => "2nd",
        3 => "3rd",
        _ => $"{number}th",
    };

    public static bool IsValidEmail(string text) => Regex.IsMatch(text, Email, RegexOptions.NonBacktracking);

    /// <summary>Removes all characters but ASCII letters, digits, "_" and ".".</summary>
    public static string RemoveUnsafeKeyChars(string text) => UnsafeKeyChars().Replace(text, "");

    // Matched without backtracking, so that the time grows only with the length of the text.
    const string Email =
        "^[a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+([.][a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+)*@([a-zA-Z0-9]([a-zA-Z0-9-]*[a-zA-Z0-9])?[.])+[a-zA-Z0-9]([a-zA-Z0-9-]*[a-zA-Z0-9])?$";

    [GeneratedRegex("[^a-zA-Z0-9_.]+")]
    private static partial Regex UnsafeKeyChars();
}
