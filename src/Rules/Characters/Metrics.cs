using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>
/// World units, in which stages, characters and the play field are measured. The middle of the screen is 0, y points up.
/// </summary>
public static class Metrics
{
    /// <summary>Units from the middle of a portrait screen to its top edge.</summary>
    public const float HalfHeight = 5;

    /// <summary>Pixels per unit on a portrait screen of 1080 × 1920.</summary>
    public const float PixelsPerUnit = AtlasFile.PixelsPerUnit;

    /// <summary>Height of the water's edge, above which the singers stand.</summary>
    public const float WaterLine = 0.4375f;

    /// <summary>
    /// Scale of stages on a landscape screen (1920 × 1080) compared with a portrait one, and how many pixels of the portrait view
    /// it cuts off at the top.
    /// </summary>
    public const float WideScale = 0.76f, WideTop = 184;

    /// <summary>Units from the middle of a landscape screen to its top edge, and the height of its middle.</summary>
    public const float
        WideHalfHeight = 540 / WideScale / PixelsPerUnit,
        WideMiddle = HalfHeight - WideTop / PixelsPerUnit - WideHalfHeight;

    /// <summary>
    /// Area of films behind the singers, in pixels of a portrait screen: all that any screen can show above the water.
    /// </summary>
    public const float FilmLeft = -783, FilmTop = -60, FilmWidth = 2646, FilmHeight = 970;

    /// <summary>Converts a distance from the top edge of the screen, in pixels, to a height in world units.</summary>
    public static float HeightAt(float pixelsDown) => HalfHeight - pixelsDown / PixelsPerUnit;

    /// <summary>Converts a height in world units to a distance from the top edge of the screen, in pixels.</summary>
    public static float PixelsTo(float height) => (HalfHeight - height) * PixelsPerUnit;
}
