using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Desktop.Window;

/// <summary>
/// Receives every event as soon as SDL processes it, and passes on touches, mouse and keys with the time at which they
/// happened. Polling once a frame would miss quick taps.
/// </summary>
static unsafe class EventWatch
{
    const uint WindowChange = 0x200, KeyDown = 0x300, KeyUp = 0x301, TextInput = 0x303;
    const uint MouseMotion = 0x400, MouseDown = 0x401, MouseUp = 0x402, MouseWheel = 0x403;
    const uint FingerDown = 0x700, FingerUp = 0x701, FingerMotion = 0x702;
    const byte Minimized = 7, FocusGained = 12, FocusLost = 13;
    const int FirstLetter = 4, LatinLetters = 0x250;
    const uint MadeFromFinger = uint.MaxValue;
    const ushort Control = 0xC0, Alt = 0x300, Command = 0xC00;

    const double MaxPumpSeconds = 0.1;

    static bool isPressed;
    static int loopThread;
    static long firstEventAt;

    /// <summary>The area of the window that currently shows the game's picture.</summary>
    public static PictureArea Area { get; set; }

    /// <summary>Whether input is ignored, as it isn't meant for the game while that is suspended.</summary>
    public static bool IgnoresInput { get; set; }

    public static event Action? GotFocus, LostFocus, FullScreenRequested;

    /// <summary>
    /// Raised when events arrive while the frame loop is blocked. Some systems block it while a window is dragged or
    /// resized.
    /// </summary>
    public static event Action? LoopBlocked;

    public static void Start()
    {
        EventTime.Start();
        Sdl.AddEventWatch(&Watch);
        Input.KeyLabel = KeyLabel;
    }

    /// <summary>Must be called by the loop's thread before it processes events.</summary>
    public static void OnLoopActive()
    {
        loopThread = Environment.CurrentManagedThreadId;
        firstEventAt = 0;
    }

    /// <summary>Called before the loop's thread does something long, so that it isn't taken for a blocked loop.</summary>
    public static void OnLoopBusy() => loopThread = 0;

    public static void Stop()
    {
        Sdl.DeleteEventWatch(&Watch);
        Input.KeyLabel = null;
        GotFocus = LostFocus = FullScreenRequested = LoopBlocked = null;
        IgnoresInput = isPressed = false;
    }

    // Measured from the first event on: before it, a busy machine may just have held up the loop for a moment.
    static bool IsLoopBlocked()
    {
        if (firstEventAt == 0) firstEventAt = Stopwatch.GetTimestamp();
        return Stopwatch.GetElapsedTime(firstEventAt).TotalSeconds > MaxPumpSeconds;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Watch(void* data, EventHead* sdlEvent)
    {
        try
        {
            if (Environment.CurrentManagedThreadId == loopThread && IsLoopBlocked()) LoopBlocked?.Invoke();
            if (sdlEvent->Type == WindowChange) HandleWindowEvent(((WindowEvent*)sdlEvent)->Change);
            else if (sdlEvent->Type == EventTime.SystemEvent) EventTime.Read((SystemEvent*)sdlEvent);
            else if (!IgnoresInput) HandleInput(sdlEvent, Clock.Seconds - EventTime.Age);
        }
        catch (Exception error)
        {
            Log.Error("Input", error); // no exception may reach SDL
        }
        return 1;
    }

    static void HandleWindowEvent(byte kind)
    {
        if (kind == FocusGained) GotFocus?.Invoke();
        if (kind is FocusLost or Minimized) LostFocus?.Invoke();
    }

    static void HandleInput(EventHead* sdlEvent, double time)
    {
        switch (sdlEvent->Type)
        {
            case KeyDown or KeyUp:
                HandleKey(*(KeyEvent*)sdlEvent, time);
                break;
            case TextInput:
                var text = MemoryMarshal.CreateReadOnlySpanFromNullTerminated((byte*)(sdlEvent + 1));
                foreach (var letter in Encoding.UTF8.GetString(text)) Input.ReportTyped(letter);
                break;
            case MouseMotion or MouseDown or MouseUp when ((MouseEvent*)sdlEvent)->Mouse != MadeFromFinger:
                HandleMouse(*(MouseEvent*)sdlEvent, time);
                break;
            case MouseWheel:
                Input.ReportWheel(((WheelEvent*)sdlEvent)->Y);
                break;
            case >= FingerDown and <= FingerMotion when Sdl.IsTouchScreen(((FingerEvent*)sdlEvent)->Device):
                HandleFinger(*(FingerEvent*)sdlEvent, time);
                break;
        }
    }

    static void HandleFinger(in FingerEvent finger, double time)
    {
        var phase = finger.Type switch { FingerDown => TouchPhase.Began, FingerUp => TouchPhase.Ended, _ => TouchPhase.Moved };
        ReportTouch((int)(finger.Finger & int.MaxValue), Area.ToScreen(finger.X, finger.Y), phase, time);
    }

    static void HandleMouse(in MouseEvent mouse, double time)
    {
        var point = Area.ToScreen(mouse.X / (float)Area.WindowWidth, mouse.Y / (float)Area.WindowHeight);
        Input.Pointer = point;
        if (mouse.Head.Type == MouseMotion)
            ReportTouch(Touch.Mouse, point, isPressed ? TouchPhase.Moved : TouchPhase.Hovered, time);
        else if (mouse.Button == 1)
        {
            isPressed = mouse.Head.Type == MouseDown;
            ReportTouch(Touch.Mouse, point, isPressed ? TouchPhase.Began : TouchPhase.Ended, time);
        }
    }

    // Presses on the bars beside the picture are ignored.
    static void ReportTouch(int id, System.Numerics.Vector2 point, TouchPhase phase, double time)
    {
        if (phase != TouchPhase.Began || PictureArea.Holds(point)) Input.ReportTouch(id, point, phase, time);
    }

    static void HandleKey(in KeyEvent keyEvent, double time)
    {
        var down = keyEvent.Head.Type == KeyDown;
        var symbol = keyEvent.Symbol;
        var modifiers = keyEvent.Modifiers;
        var key = KeyOf(keyEvent.Scancode, symbol);
        if (down && key == Key.Backspace) Input.ReportTyped('\b');
        if (key == Key.None) return;
        if (keyEvent.IsRepeat != 0)
        {
            Input.ReportRepeat(key);
            return;
        }
        var pastes = (modifiers & (Control | Command)) != 0 && (symbol == 'v' || (key == Key.V && symbol > 'z'));
        var togglesFullScreen = key == Key.F11 || (key == Key.Enter && (modifiers & Alt) != 0);
        if (down && pastes) Loop.Post(Paste);
        if (down && togglesFullScreen) FullScreenRequested?.Invoke();
        else Input.ReportKey(key, down, time);
    }

    // Runs in the next frame, not while the event is processed: the text may have to come from another program, which sends
    // it with further events.
    static void Paste()
    {
        foreach (var letter in Sdl.GetClipboardText()) Input.ReportTyped(letter);
    }

    // Returns null if the letter isn't Latin, because such keyboards show the Latin letters in addition to their own.
    static char? KeyLabel(Key key)
    {
        if (key is < Key.A or > Key.Z) return null;
        var symbol = Sdl.SymbolOf(FirstLetter + (key - Key.A));
        var isLatin = symbol is > 0 and < LatinLetters && char.IsLetter((char)symbol);
        return isLatin ? (char)symbol : null;
    }

    // Letters and digits are recognised by their position, so that the lane keys are side by side on every keyboard; other
    // keys by their function.
    static Key KeyOf(int scancode, int symbol) => scancode switch
    {
        >= FirstLetter and < FirstLetter + 26 => Key.A + (scancode - FirstLetter),
        >= 30 and <= 38 => Key.D1 + (scancode - 30),
        39 => Key.D0,
        >= 58 and <= 69 => Key.F1 + (scancode - 58),
        74 => Key.Home,
        75 => Key.PageUp,
        77 => Key.End,
        78 => Key.PageDown,
        79 => Key.Right,
        80 => Key.Left,
        81 => Key.Down,
        82 => Key.Up,
        88 => Key.Enter,
        225 or 229 => Key.Shift,
        _ => symbol is 8 or 9 or 13 or 27 or 32 or 127 ? (Key)symbol : Key.None,
    };
}
