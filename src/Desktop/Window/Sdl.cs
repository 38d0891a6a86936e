using System.Runtime.InteropServices;
using System.Text;

namespace Hitline.Desktop.Window;

/// <summary>The calls of SDL that the window library does not pass on, from the copy of SDL that it uses itself.</summary>
static unsafe class Sdl
{
    public struct Bounds
    {
        public int X, Y, Width, Height;
    }

    readonly record struct DisplayMode(uint Format, int Width, int Height, int Rate, nint DriverData);

    static readonly nint library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0",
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
    static readonly delegate* unmanaged[Cdecl]<nint, int, int, void> setLeastSize =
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

    /// <summary>Takes over what has happened; watchers hear of it at once.</summary>
    public static void PumpEvents() => pumpEvents();

    /// <summary>Sleeps until something happens, or at most so long.</summary>
    public static void WaitForEvent(int milliseconds) => _ = waitEventTimeout(null, milliseconds);

    public static void SetLeastSize(nint window, int width, int height) => setLeastSize(window, width, height);

    public static void AddEventWatch(delegate* unmanaged[Cdecl]<void*, EventHead*, int> watch) => addEventWatch((nint)watch, null);

    public static void DeleteEventWatch(delegate* unmanaged[Cdecl]<void*, EventHead*, int> watch) => deleteEventWatch((nint)watch, null);

    /// <summary>Watchers also hear of each event as the system sent it, in most cases just before SDL's own.</summary>
    public static void PassOnSystemEvents() => eventState(EventTime.SystemEvent, 1);

    /// <summary>Tells an error in a box of the system's own, which needs no window, and waits until it is closed.</summary>
    public static void ShowMessage(string title, string text)
    {
        const uint isError = 0x10;
        fixed (byte* head = Encoding.UTF8.GetBytes(title + '\0'), body = Encoding.UTF8.GetBytes(text + '\0')) _ = showMessageBox(isError, head, body, 0);
    }

    /// <summary>What the player has copied, here or in another program; empty when it is no text.</summary>
    public static string CopiedText()
    {
        var text = clipboardText();
        if (text == null) return "";
        var copied = Marshal.PtrToStringUTF8((nint)text)!;
        free(text);
        return copied;
    }

    /// <summary>What the key at a place writes on the player's keyboard: a letter's code, or a number above all letters.</summary>
    public static int SymbolOf(int place) => keyFromScancode(place);

    /// <summary>Keys write letters. Where that takes several, as in Chinese, the system opens a window of its own for them.</summary>
    public static void TakeText(bool isWanted)
    {
        if (isTextInputActive() != 0 == isWanted) return;
        if (isWanted) startTextInput();
        else stopTextInput();
    }

    /// <summary>Whether touches of a device lie where the picture shows them, unlike those of a touchpad.</summary>
    public static bool IsTouchScreen(long device) => device != -1 && touchDeviceType(device) is not (1 or 2);

    /// <summary>Whether a player can see the window: without a display SDL draws into the void.</summary>
    public static bool HasDisplay => VideoDriver is not (null or "offscreen" or "dummy");

    /// <summary>What SDL shows windows with, such as "x11"; none before it has started.</summary>
    public static string? VideoDriver => Marshal.PtrToStringUTF8((nint)videoDriver());

    /// <summary>Draws without any display. To be called before the window library starts.</summary>
    public static void UseOffscreenDriver()
    {
        fixed (byte* name = "SDL_VIDEODRIVER\0"u8, value = "offscreen\0"u8) setHint(name, value);
    }

    /// <summary>
    /// Task bars on Linux call a window by its program, which would be "dotnet"; Windows enlarges the picture of programs that
    /// don't say that they know its scaled displays. To be called before the window library starts.
    /// </summary>
    public static void IntroduceProgram()
    {
        SetVariable("SDL_WINDOWS_DPI_AWARENESS", "permonitorv2");
        SetVariable("SDL_VIDEO_X11_WMCLASS", "Hitline");
        SetVariable("SDL_VIDEO_WAYLAND_WMCLASS", "Hitline");
    }

    /// <summary>For native libraries, which don't see the variables that .NET sets.</summary>
    public static void SetVariable(string name, string value)
    {
        fixed (byte* nameText = Encoding.UTF8.GetBytes(name + '\0'), valueText = Encoding.UTF8.GetBytes(value + '\0')) setVariable(nameText, valueText, 1);
    }

    /// <summary>The parts of all displays that windows may cover; the first display is the main one. While none is connected, a usual one stands for them.</summary>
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

    /// <summary>The parts of all displays that a window can fill, without what its title bar and frame need; known once it is shown.</summary>
    public static Bounds[] RoomFor(nint window)
    {
        int top, left, bottom, right;
        var displays = UsableBounds();
        if (bordersSize(window, &top, &left, &bottom, &right) != 0) return displays;
        foreach (ref var room in displays.AsSpan())
            room = new() { X = room.X + left, Y = room.Y + top, Width = room.Width - left - right, Height = room.Height - top - bottom };
        return displays;
    }

    public static bool IsMinimized(nint window) => (windowFlags(window) & 0x40) != 0;

    public static void ShowWindow(nint window) => showWindow(window);

    public static void SetIcon(nint window, Hitline.Engine.Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
        {
            var surface = createSurface(pixels, picture.Width, picture.Height, 32, picture.Width * 4, 0xFF, 0xFF00, 0xFF0000, 0xFF000000);
            setWindowIcon(window, surface);
            freeSurface(surface);
        }
    }

    /// <summary>Pictures a second of the display that shows a window; 60 when it doesn't tell.</summary>
    public static int RefreshRate(nint window)
    {
        DisplayMode mode;
        return currentMode(Math.Max(0, displayOf(window)), &mode) == 0 && mode.Rate > 0 ? mode.Rate : 60;
    }
}
