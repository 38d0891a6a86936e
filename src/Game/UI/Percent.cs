namespace Hitline.Game.UI;

/// <summary>Whole percents as texts, made once: they change in every frame of a load.</summary>
public static class Percent
{
    static readonly string[] texts = [.. Enumerable.Range(0, 101).Select(percent => $"{percent}%")];

    public static string Of(int percent) => texts[Math.Clamp(percent, 0, 100)];

    /// <summary>Cut, not rounded: 0.905 is 90%.</summary>
    public static string Of(float share) => Of((int)(share * 100));
}
