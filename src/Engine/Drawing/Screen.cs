using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// The area that the game draws, whatever the window's size: 1080 × 1920 pixels, or 1920 × 1080 in landscape, with the
/// origin at the bottom left and y up. Hosts scale it to the window.
/// </summary>
public static class Screen
{
    static bool landscape;

    /// <summary>Raised when the screen switches between portrait and landscape.</summary>
    public static event Action? Changed;

    public static int Width => landscape ? 1920 : 1080;
    public static int Height => landscape ? 1080 : 1920;
    public static Vector2 Size => new(Width, Height);

    public static bool Landscape
    {
        get => landscape;
        set
        {
            if (landscape == value) return;
            landscape = value;
            Listeners.Raise(ref Changed, nameof(Screen));
        }
    }

    public static void Reset() => (landscape, Changed) = (false, null);
}
