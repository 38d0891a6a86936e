using System.Numerics;
using Hitline.Engine;

namespace Hitline.Desktop.Window;

/// <summary>The area of a window that shows the game's picture: centred and as large as possible, with bars around it.</summary>
readonly record struct PictureArea(int X, int Y, int Width, int Height, int WindowWidth, int WindowHeight)
{
    public static PictureArea Fit(int windowWidth, int windowHeight)
    {
        var scale = Math.Min(windowWidth / (float)Screen.Width, windowHeight / (float)Screen.Height);
        var (width, height) = ((int)MathF.Round(Screen.Width * scale), (int)MathF.Round(Screen.Height * scale));
        return new((windowWidth - width) / 2, (windowHeight - height) / 2, width, height, windowWidth, windowHeight);
    }

    /// <summary>Converts a position in the window (0 to 1, y down) to screen pixels (y up).</summary>
    public Vector2 ToScreen(float x, float y) => new(
        (x * WindowWidth - X) / Width * Screen.Width,
        (1 - (y * WindowHeight - Y) / Height) * Screen.Height);

    public static bool Holds(Vector2 point) =>
        point is { X: >= 0, Y: >= 0 } && point.X <= Screen.Width && point.Y <= Screen.Height;
}
