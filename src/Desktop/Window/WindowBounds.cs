using System.Globalization;
using Hitline.Rules.Settings;

namespace Hitline.Desktop.Window;

/// <summary>The position and size of the window, in display pixels, and whether it fills the display.</summary>
readonly record struct WindowBounds(int X, int Y, int Width, int Height, bool IsFull)
{
    const int MinSide = 200;

    /// <summary>Returns where the player left the window; null if that isn't known.</summary>
    public static WindowBounds? Load() => Parse(SettingController.WindowBounds);

    /// <summary>Returns bounds in the middle of a display.</summary>
    public static WindowBounds Default(Sdl.Bounds display)
    {
        var (width, height) = DefaultSize(display, isWide: false);
        var x = display.X + (display.Width - width) / 2;
        var y = display.Y + Math.Max(0, display.Height - height) / 2;
        return new(x, y, width, height, IsFull: false);
    }

    /// <summary>
    /// Returns the largest size that leaves room for a title bar. Large windows have a multiple of an eighth of the
    /// picture's size, which looks sharper.
    /// </summary>
    static (int Width, int Height) DefaultSize(Sdl.Bounds display, bool isWide)
    {
        var (width, height) = isWide ? (1920, 1080) : (1080, 1920);
        var fits = Math.Min(display.Width / (float)width, display.Height * 0.95f / height);
        var scale = Math.Clamp(fits < 0.5f ? fits : MathF.Floor(fits * 8) / 8, 0.2f, 2);
        return ((int)(width * scale), (int)(height * scale));
    }

    public void Save() => SettingController.WindowBounds.Value =
        string.Create(CultureInfo.InvariantCulture, $"{X} {Y} {Width} {Height} {(IsFull ? 1 : 0)}");

    /// <summary>Returns the bounds for the other orientation, with the default size or the player's own turned over.</summary>
    public WindowBounds Turned(Sdl.Bounds[] displays, bool isWide)
    {
        var display = DisplayOf(displays);
        var isResized = (Width, Height) != DefaultSize(display, !isWide);
        return Sized(displays, isResized ? (Height, Width) : DefaultSize(display, isWide));
    }

    /// <summary>
    /// Returns bounds with another size and the same centre, moved entirely onto the display that shows most of the
    /// window, or onto the main display if none shows it.
    /// </summary>
    public WindowBounds Sized(Sdl.Bounds[] displays, (int Width, int Height) size)
    {
        var display = DisplayOf(displays);
        var fits = Math.Min(1, Math.Min(display.Width / (float)size.Width, display.Height / (float)size.Height));
        var (width, height) = ((int)(size.Width * fits), (int)(size.Height * fits));
        return this with
        {
            X = Math.Clamp(X + (Width - width) / 2, display.X, display.X + display.Width - width),
            Y = Math.Clamp(Y + (Height - height) / 2, display.Y, display.Y + display.Height - height),
            Width = width,
            Height = height,
        };
    }

    /// <summary>Returns the bounds moved back from beyond the display's edges, and made smaller if they don't fit.</summary>
    public WindowBounds FitInto(Sdl.Bounds[] displays) => Sized(displays, (Width, Height));

    Sdl.Bounds DisplayOf(Sdl.Bounds[] displays) => displays.MaxBy(VisiblePixelsOn);

    /// <summary>Returns how many of the window's pixels lie on a display.</summary>
    long VisiblePixelsOn(Sdl.Bounds display)
    {
        var width = Math.Min(X + Width, display.X + display.Width) - Math.Max(X, display.X);
        var height = Math.Min(Y + Height, display.Y + display.Height) - Math.Max(Y, display.Y);
        return (long)Math.Max(0, width) * Math.Max(0, height);
    }

    static WindowBounds? Parse(string text)
    {
        var parts = text.Split(' ');
        var numbers = new int[5];
        if (parts.Length != numbers.Length) return null;
        for (var i = 0; i < numbers.Length; i++)
            if (!int.TryParse(parts[i], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out numbers[i])) return null;
        var bounds = new WindowBounds(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4] == 1);
        return bounds is { Width: >= MinSide and <= 16384, Height: >= MinSide and <= 16384 } ? bounds : null;
    }
}
