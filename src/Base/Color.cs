using System.Globalization;

namespace Hitline.Base;

/// <summary>Red, green, blue and alpha, 0 to 1, with straight (not premultiplied) alpha. Values above 1 are kept.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(1, 1, 1, 0);

    /// <summary>Parses "#RRGGBB", "#RRGGBBAA" or their short forms "#RGB" and "#RGBA"; returns white for anything else.</summary>
    public static Color Hex(string text) => TryHex(text, out var color) ? color : White;

    public static bool TryHex(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.Length is 4 or 5) text = ExpandShortForm(text);
        if (text.Length is not (7 or 9) || text[0] != '#') return false;
        if (!uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits)) return false;
        if (text.Length == 7) bits = (bits << 8) | 0xFF;
        color = new(Part(24), Part(16), Part(8), Part(0));
        return true;

        float Part(int shift) => ((bits >> shift) & 255) / 255f;
    }

    static string ExpandShortForm(ReadOnlySpan<char> text) =>
        string.Concat(text[..1], string.Concat(text[1..].ToArray().Select(digit => new string(digit, 2))));

    /// <summary>Returns "#RRGGBB", or "#RRGGBBAA" when the colour isn't opaque.</summary>
    public string ToHex()
    {
        static int Byte(float part) => (int)MathF.Round(Math.Clamp(part, 0, 1) * 255);
        var solid = string.Create(CultureInfo.InvariantCulture, $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}");
        return Byte(A) == 255 ? solid : solid + Byte(A).ToString("X2", CultureInfo.InvariantCulture);
    }

    public Color Fade(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float amount) => new(
        from.R + (to.R - from.R) * amount, from.G + (to.G - from.G) * amount,
        from.B + (to.B - from.B) * amount, from.A + (to.A - from.A) * amount);

    public static Color operator *(Color left, Color right) =>
        new(left.R * right.R, left.G * right.G, left.B * right.B, left.A * right.A);
}
