using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>Whole percentages as texts. Cached for each language, as they change in every frame of a download.</summary>
public static class Percent
{
    static string form = "";
    static string[] texts = [];

    public static string Of(int percent)
    {
        var wanted = TextTranslator.Translate("{0}%");
        if (form != wanted)
        {
            form = wanted;
            texts = [.. Enumerable.Range(0, 101).Select(number => wanted.Replace("{0}", $"{number}"))];
        }
        return texts[Math.Clamp(percent, 0, 100)];
    }

    /// <summary>Rounds down: 0.905 is 90%.</summary>
    public static string Of(float fraction) => Of((int)(fraction * 100));
}
