using System.Runtime.InteropServices;
using System.Text;

namespace Hitline.Desktop.Window;

/// <summary>SDL functions that MonoGame doesn't offer, called in the copy of SDL that MonoGame uses itself.</summary>
static unsafe class Sdl
{
    public struct Bounds
    {
        public int X, Y, Width, Height;
    }

    readonly record struct DisplayMode(uint Format, int Width, int Height, int Rate, nint DriverData);

    static readonly nint library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "SDL2.dll" :
        OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" :
        "libSDL2-2.0.so.0",
        typeof(Microsoft.Xna.Framework.Game).Assembly, null);

    static readonly delegate* unmanaged[Cdecl]<void> pumpEvents =
        (delegate* unmanaged[Cdecl]<void>)Find("SDL_PumpEvents");
    static readonly delegate* unmanaged[Cdecl]<void*, int, int> waitEventTimeout =
        (delegate* unmanaged[Cdecl]<void*, int, int>)Find("SDL_WaitEventTimeout");
    static readonly delegate* unmanaged[Cdecl]<nint, void*, void> addEventWatch =
        (delegate* unmanaged[Cdecl]<nint, void*, void>)Find("SDL_AddEventWatch");
    static readonly delegate* unmanaged[Cdecl]<nint, void*, void> deleteEventWatch =
        (delegate* unmanaged[Cdecl]<nint, void*, void>)Find("SDL_DelEventWatch");
    static readonly delegate* unmanaged[Cdecl]<uint, int, byte> eventState =
        (delegate* unmanaged[Cdecl]<uint, int, byte>)Find("SDL_EventState");
    static readonly delegate* unmanaged[Cdecl]<long, int> touchDeviceType =
        (delegate* unmanaged[Cdecl]<long, int>)Find("SDL_GetTouchDeviceType");
    static readonly delegate* unmanaged[Cdecl]<byte*, byte*, int> setHint =
        (delegate* unmanaged[Cdecl]<byte*, byte*, int>)Find("SDL_SetHint");
    static readonly delegate* unmanaged[Cdecl]<byte*, byte*, int, int> setVariable =
        (delegate* unmanaged[Cdecl]<byte*, byte*, int, int>)Find("SDL_setenv");
    static readonly delegate* unmanaged[Cdecl]<nint, int, int, void> setMinimumSize =
        (delegate* unmanaged[Cdecl]<nint, int, int, void>)Find("SDL_SetWindowMinimumSize");
    static readonly delegate* unmanaged[Cdecl]<int> displayCount =
        (delegate* unmanaged[Cdecl]<int>)Find("SDL_GetNumVideoDisplays");
    static readonly delegate* unmanaged[Cdecl]<int, Bounds*, int> usableBounds =
        (delegate* unmanaged[Cdecl]<int, Bounds*, int>)Find("SDL_GetDisplayUsableBounds");
    static readonly delegate* unmanaged[Cdecl]<nint, int> displayOf =
        (delegate* unmanaged[Cdecl]<nint, int>)Find("SDL_GetWindowDisplayIndex");
    static readonly delegate* unmanaged[Cdecl]<int, DisplayMode*, int> currentMode =
        (delegate* unmanaged[Cdecl]<int, DisplayMode*, int>)Find("SDL_GetCurrentDisplayMode");

    static readonly delegate* unmanaged[Cdecl]<void*, int, int, int, int, uint, uint, uint, uint, nint> createSurface =
        (delegate* unmanaged[Cdecl]<void*, int, int, int, int, uint, uint, uint, uint, nint>)Find("SDL_CreateRGBSurfaceFrom");
    static readonly delegate* unmanaged[Cdecl]<nint, void> freeSurface =
        (delegate* unmanaged[Cdecl]<nint, void>)Find("SDL_FreeSurface");
    static readonly delegate* unmanaged[Cdecl]<nint, nint, void> setWindowIcon =
        (delegate* unmanaged[Cdecl]<nint, nint, void>)Find("SDL_SetWindowIcon");
    static readonly delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, int> bordersSize =
        (delegate* unmanaged[Cdecl]<nint, int*, int*, int*, int*, int>)Find("SDL_GetWindowBordersSize");
    static readonly delegate* unmanaged[Cdecl]<nint, uint> windowFlags =
        (delegate* unmanaged[Cdecl]<nint, uint>)Find("SDL_GetWindowFlags");
    static readonly delegate* unmanaged[Cdecl]<nint, void> showWindow =
        (delegate* unmanaged[Cdecl]<nint, void>)Find("SDL_ShowWindow");
    static readonly delegate* unmanaged[Cdecl]<byte*> videoDriver =
        (delegate* unmanaged[Cdecl]<byte*>)Find("SDL_GetCurrentVideoDriver");

    static readonly delegate* unmanaged[Cdecl]<int, int> keyFromScancode =
        (delegate* unmanaged[Cdecl]<int, int>)Find("SDL_GetKeyFromScancode");
    static readonly delegate* unmanaged[Cdecl]<int> isTextInputActive =
        (delegate* unmanaged[Cdecl]<int>)Find("SDL_IsTextInputActive");
    static readonly delegate* unmanaged[Cdecl]<void> startTextInput =
        (delegate* unmanaged[Cdecl]<void>)Find("SDL_StartTextInput");
    static readonly delegate* unmanaged[Cdecl]<void> stopTextInput =
        (delegate* unmanaged[Cdecl]<void>)Find("SDL_StopTextInput");
    static readonly delegate* unmanaged[Cdecl]<byte*> clipboardText =
        (delegate* unmanaged[Cdecl]<byte*>)Find("SDL_GetClipboardText");
    static readonly delegate* unmanaged[Cdecl]<uint, byte*, byte*, nint, int> showMessageBox =
        (delegate* unmanaged[Cdecl]<uint, byte*, byte*, nint, int>)Find("SDL_ShowSimpleMessageBox");
    static readonly delegate* unmanaged[Cdecl]<void*, void> free =
        (delegate* unmanaged[Cdecl]<void*, void>)Find("SDL_free");

    internal static nint Find(string name) => NativeLibrary.GetExport(library, name);

    /// <summary>Processes all pending events; event watches are called at once.</summary>
    public static void PumpEvents() => pumpEvents();

    /// <summary>Sleeps until an event arrives, or for this time at most.</summary>
    public static void WaitForEvent(int milliseconds) => _ = waitEventTimeout(null, milliseconds);

    public static void SetMinimumSize(nint window, int width, int height) => setMinimumSize(window, width, height);

    public static void AddEventWatch(delegate* unmanaged[Cdecl]<void*, EventHead*, int> watch) =>
        addEventWatch((nint)watch, null);

    public static void DeleteEventWatch(delegate* unmanaged[Cdecl]<void*, EventHead*, int> watch) =>
        deleteEventWatch((nint)watch, null);

    /// <summary>Makes event watches also receive each event as the system sent it, usually just before SDL's own event.</summary>
    public static void PassOnSystemEvents() => eventState(EventTime.SystemEvent, 1);

    /// <summary>Shows an error in a message box of the system, which needs no window, and waits until it is closed.</summary>
    public static void ShowMessage(string title, string text)
    {
        const uint isError = 0x10;
        fixed (byte* head = Encoding.UTF8.GetBytes(title + '\0'), body = Encoding.UTF8.GetBytes(text + '\0'))
            _ = showMessageBox(isError, head, body, 0);
    }

    /// <summary>Returns the text in the clipboard; empty if there is none.</summary>
    public static string GetClipboardText()
    {
        var text = clipboardText();
        if (text == null) return "";
        var copied = Marshal.PtrToStringUTF8((nint)text)!;
        free(text);
        return copied;
    }

    /// <summary>Returns what the key at a position writes: a letter's code, or a number above all letters.</summary>
    public static int SymbolOf(int scancode) => keyFromScancode(scancode);

    /// <summary>Switches text input. While it is on, the system may open a window for letters that take several keys.</summary>
    public static void SetTextInput(bool isEnabled)
    {
        if (isTextInputActive() != 0 == isEnabled) return;
        if (isEnabled) startTextInput();
        else stopTextInput();
    }

    /// <summary>Whether touches on a device correspond to positions on the display, unlike those on a touchpad.</summary>
    public static bool IsTouchScreen(long device) => device != -1 && touchDeviceType(device) is not (1 or 2);

    /// <summary>Whether the player can see the window. Without a display, SDL draws pictures that nobody sees.</summary>
    public static bool HasDisplay => VideoDriver is not (null or "offscreen" or "dummy");

    /// <summary>The name of SDL's video driver, such as "x11"; null before SDL has started.</summary>
    public static string? VideoDriver => Marshal.PtrToStringUTF8((nint)videoDriver());

    /// <summary>Makes SDL draw without a display. Must be called before MonoGame starts.</summary>
    public static void UseOffscreenDriver()
    {
        fixed (byte* name = "SDL_VIDEODRIVER\0"u8, value = "offscreen\0"u8) setHint(name, value);
    }

    /// <summary>
    /// Gives the window's program a name, as task bars on Linux would call it "dotnet", and tells Windows that the game
    /// supports scaled displays, as Windows would enlarge its picture otherwise. Must be called before MonoGame starts.
    /// </summary>
    public static void IntroduceProgram()
    {
        SetVariable("SDL_WINDOWS_DPI_AWARENESS", "permonitorv2");
        SetVariable("SDL_VIDEO_X11_WMCLASS", "Hitline");
        SetVariable("SDL_VIDEO_WAYLAND_WMCLASS", "Hitline");
    }

    /// <summary>Sets an environment variable for native libraries, which don't see those set by .NET.</summary>
    public static void SetVariable(string name, string value)
    {
        fixed (byte* nameText = Encoding.UTF8.GetBytes(name + '\0'), valueText = Encoding.UTF8.GetBytes(value + '\0'))
            setVariable(nameText, valueText, 1);
    }

    /// <summary>
    /// Returns the area of each display that windows may cover, the main display first. If none is connected, returns a
    /// common display size.
    /// </summary>
    public static Bounds[] UsableBounds()
    {
        var all = new List<Bounds>();
        for (var i = 0; i < displayCount(); i++)
        {
            Bounds bounds;
            if (usableBounds(i, &bounds) == 0) all.Add(bounds);
        }
        return all.Count > 0 ? [.. all] : [new() { Width = 1920, Height = 1080 }];
    }

    /// <summary>
    /// Returns the area of each display that a window's content can fill, without its title bar and frame. Their size is
    /// only known once the window is shown.
    /// </summary>
    public static Bounds[] UsableBoundsFor(nint window)
    {
        int top, left, bottom, right;
        var displays = UsableBounds();
        if (bordersSize(window, &top, &left, &bottom, &right) != 0) return displays;
        foreach (ref var area in displays.AsSpan())
        {
            area.X += left;
            area.Y += top;
            area.Width -= left + right;
            area.Height -= top + bottom;
        }
        return displays;
    }

    public static bool IsMinimized(nint window) => (windowFlags(window) & 0x40) != 0;

    public static void ShowWindow(nint window) => showWindow(window);

    public static void SetIcon(nint window, Hitline.Engine.Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            var surface = createSurface(
                pixels, picture.Width, picture.Height, 32, picture.Width * 4, 0xFF, 0xFF00, 0xFF0000, 0xFF000000);
            setWindowIcon(window, surface);
            freeSurface(surface);
        }
    }

    /// <summary>Returns the refresh rate of the display that shows a window, in Hz; 60 if it is unknown.</summary>
    public static int RefreshRate(nint window)
    {
        DisplayMode mode;
        var isKnown = currentMode(Math.Max(0, displayOf(window)), &mode) == 0 && mode.Rate > 0;
        return isKnown ? mode.Rate : 60;
    }
}
