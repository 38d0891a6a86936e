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
    WindowPlace place;
    Point frame;
    int framesUnchanged;
    (int Width, int Height)? otherSize; // the player's size for pictures of the other orientation

    public WindowShape(Microsoft.Xna.Framework.Game host, WindowPlace? lastPlace)
    {
        var displays = Sdl.UsableBounds();
        place = lastPlace?.FitInto(displays) ?? WindowPlace.Default(displays[0]);
        graphics = new(host)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            HardwareModeSwitch = false,
            SynchronizeWithVerticalRetrace = true,
            PreferredBackBufferWidth = place.Width,
            PreferredBackBufferHeight = place.Height,
            IsFullScreen = place.IsFull,
        };
        window = host.Window;
    }

    public bool IsWide { get; private set; }

    /// <summary>Whether an upright picture is hardly smaller in the wide window than in its own.</summary>
    public bool FitsPortrait => otherSize is not { } upright || place.Height >= 0.9f * upright.Height;

    public bool IsFull => graphics.IsFullScreen;

    public void Begin()
    {
        window.Position = new(place.X, place.Y);
        KeepReadable();
    }

    public void SwitchOrientation()
    {
        IsWide = !IsWide;
        KeepReadable();
        var last = otherSize;
        otherSize = (place.Width, place.Height);
        var isPlaceWide = place.Width > place.Height;
        if (last is null && isPlaceWide == IsWide) return;
        var displays = Sdl.UsableBounds();
        place = last is { } size ? place.Sized(displays, size) : place.Turned(displays, IsWide);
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
        var whole = place.FitInto(Sdl.UsableBoundsFor(window.Handle));
        var fits = (whole.Width, whole.Height) == (place.Width, place.Height);
        place = whole;
        if (!fits) Resize();
        window.Position = new(place.X, place.Y);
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
            frame = window.Position - new Point(place.X, place.Y);
            if (Math.Abs(frame.X) > MaxBorder || Math.Abs(frame.Y) > MaxBorder) frame = Point.Zero; // the player moved it already
        }
        if (framesUnchanged < FramesToSettle) return;
        var bounds = window.ClientBounds;
        place = new(window.Position.X - frame.X, window.Position.Y - frame.Y, bounds.Width, bounds.Height, false);
    }

    /// <summary>Saves the window's place for the next start, which begins upright.</summary>
    public void Save()
    {
        var next = IsWide && otherSize is { } upright ? place.Sized(Sdl.UsableBounds(), upright) : place;
        (next with { IsFull = IsFull }).Save();
    }

    /// <summary>Sets a minimum size at which small texts are readable, or the initial size if that is smaller.</summary>
    void KeepReadable()
    {
        var first = WindowPlace.Default(Sdl.UsableBounds()[0]);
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
        (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (place.Width, place.Height);
        graphics.ApplyChanges();
    }
}
