namespace Hitline.Game.UI;

/// <summary>The usual sizes of texts, in pixels. Other sizes fit a single screen.</summary>
public static class TextSize
{
    public const float Small = 32, Medium = 36, Large = 42, ExtraLarge = 54, Huge = 60;
}
