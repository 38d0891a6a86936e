using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>The world's units, in which stages, characters and the play field are measured, y up from the middle of the screen.</summary>
public static class Measures
{
    /// <summary>Units from the middle of an upright screen to its upper edge.</summary>
    public const float HalfHeight = 5;

    /// <summary>Pixels of an upright screen, 1080 × 1920, for one unit.</summary>
    public const float PixelsPerUnit = ArtPage.PixelsPerUnit;

    /// <summary>Height of the water's edge: above it the stage belongs to the singers.</summary>
    public const float WaterLine = 0.4375f;

    /// <summary>A wide screen, 1920 × 1080, shows stages this large beside an upright one, from so many of its pixels on.</summary>
    public const float WideScale = 0.76f, WideTop = 184;

    /// <summary>Height of the middle of a wide screen, and units from there to its upper edge.</summary>
    public const float WideHalfHeight = 540 / WideScale / PixelsPerUnit, WideMiddle = HalfHeight - WideTop / PixelsPerUnit - WideHalfHeight;

    /// <summary>What films behind the singers cover, in pixels of an upright screen: all that screens of any shape show above the water.</summary>
    public const float FilmLeft = -783, FilmTop = -60, FilmWidth = 2646, FilmHeight = 970;

    /// <summary>The height that lies so many pixels below the upper edge of the screen.</summary>
    public static float HeightAt(float pixelsDown) => HalfHeight - pixelsDown / PixelsPerUnit;

    /// <summary>Pixels from the upper edge of the screen down to a height.</summary>
    public static float PixelsTo(float height) => (HalfHeight - height) * PixelsPerUnit;
}
