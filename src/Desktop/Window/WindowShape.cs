using Hitline.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Hitline.Desktop.Window;

/// <summary>The window's position, size and shape (upright, wide or full screen), each as the player left it.</summary>
sealed class WindowShape
{
    const float MinScale = 0.375f;
    const int FramesToSettle = 15, MaxBorder = 100;

    readonly GameWindow window;
    readonly GraphicsDeviceManager graphics;
    WindowBounds bounds;
    Point frame;
    int framesUnchanged;
    (int Width, int Height)? otherSize; // the player's size for pictures of the other orientation

    public WindowShape(Microsoft.Xna.Framework.Game host, WindowBounds? lastBounds)
    {
        var displays = Sdl.UsableBounds();
        bounds = lastBounds?.FitInto(displays) ?? WindowBounds.Default(displays[0]);
        graphics = new(host)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            HardwareModeSwitch = false,
            SynchronizeWithVerticalRetrace = true,
            PreferredBackBufferWidth = bounds.Width,
            PreferredBackBufferHeight = bounds.Height,
            IsFullScreen = bounds.IsFull,
        };
        window = host.Window;
    }

    public bool IsWide { get; private set; }

    /// <summary>Whether an upright picture is hardly smaller in the wide window than in its own.</summary>
    public bool FitsPortrait => otherSize is not { } upright || bounds.Height >= 0.9f * upright.Height;

    public bool IsFull => graphics.IsFullScreen;

    public void Begin()
    {
        window.Position = new(bounds.X, bounds.Y);
        KeepReadable();
    }

    public void SwitchOrientation()
    {
        IsWide = !IsWide;
        KeepReadable();
        var last = otherSize;
        otherSize = (bounds.Width, bounds.Height);
        var isWindowWide = bounds.Width > bounds.Height;
        if (last is null && isWindowWide == IsWide) return;
        var displays = Sdl.UsableBounds();
        bounds = last is { } size ? bounds.Sized(displays, size) : bounds.Turned(displays, IsWide);
        Apply();
    }

    public void ToggleFull()
    {
        graphics.IsFullScreen = !IsFull;
        Apply();
    }

    /// <summary>Moves the window to where all of it can be seen, including its title bar.</summary>
    public void Put()
    {
        if (IsFull) return;
        var whole = bounds.FitInto(Sdl.UsableBoundsFor(window.Handle));
        var fits = (whole.Width, whole.Height) == (bounds.Width, bounds.Height);
        bounds = whole;
        if (!fits) Resize();
        window.Position = new(bounds.X, bounds.Y);
    }

    /// <summary>
    /// Called when the game has changed the window. The system applies this within some frames; until then, a new position
    /// doesn't come from the player.
    /// </summary>
    public void OnChanged() => framesUnchanged = 0;

    /// <summary>Called every frame, to follow the player's changes to the window's position and size.</summary>
    public void TrackWindow()
    {
        if (IsFull) return;
        // Some systems report a position that is off from the given one by the width of the window's frame.
        if (++framesUnchanged == FramesToSettle)
        {
            frame = window.Position - new Point(bounds.X, bounds.Y);
            if (Math.Abs(frame.X) > MaxBorder || Math.Abs(frame.Y) > MaxBorder) frame = Point.Zero; // the player moved it already
        }
        if (framesUnchanged < FramesToSettle) return;
        var client = window.ClientBounds;
        bounds = new(window.Position.X - frame.X, window.Position.Y - frame.Y, client.Width, client.Height, false);
    }

    /// <summary>Saves the window's bounds for the next start, which begins upright.</summary>
    public void Save()
    {
        var next = IsWide && otherSize is { } upright ? bounds.Sized(Sdl.UsableBounds(), upright) : bounds;
        (next with { IsFull = IsFull }).Save();
    }

    /// <summary>Sets a minimum size at which small texts are readable, or the initial size if that is smaller.</summary>
    void KeepReadable()
    {
        var first = WindowBounds.Default(Sdl.UsableBounds()[0]);
        var width = Math.Min(first.Width, (int)(Screen.Width * MinScale));
        var height = Math.Min(first.Height, (int)(Screen.Height * MinScale));
        Sdl.SetMinimumSize(window.Handle, width, height);
    }

    void Apply()
    {
        Resize();
        Put();
    }

    void Resize()
    {
        (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (bounds.Width, bounds.Height);
        graphics.ApplyChanges();
    }
}
