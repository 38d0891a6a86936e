using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Config;

/// <summary>Parses the texts of settings, regardless of the system's language.</summary>
static class SettingValue
{
    /// <summary>Returns the value in the given type, or null if the text isn't valid for it.</summary>
    public static object? Read(Type type, string text)
    {
        if (type == typeof(string)) return text;
        if (type == typeof(int)) return Int(text);
        if (type == typeof(float)) return Float(text);
        if (type == typeof(bool)) return bool.TryParse(text, out var flag) ? flag : null;
        if (type == typeof(Color)) return Color.TryHex(text, out var color) ? color : null;
        if (type == typeof(DateTime?)) return DateText.Read(text);
        if (type.IsEnum) return Enum.GetNames(type).Contains(text) ? Enum.Parse(type, text) : null;
        if (type != typeof(float[])) return null;
        var numbers = text.Split(',').Select(Float).ToArray();
        return numbers.Contains(null) ? null : Array.ConvertAll(numbers, piece => piece!.Value);
    }

    static int? Int(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    static float? Float(string text)
    {
        var isNumber = float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        return isNumber && float.IsFinite(number) ? number : null;
    }
}
