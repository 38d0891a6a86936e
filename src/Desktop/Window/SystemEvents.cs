namespace Hitline.Desktop.Window;

// Events in the memory layout of SDL and X servers. Order and size of the values are given, so unused ones are listed as well.

/// <summary>The start of every SDL event. In text events, the text follows it.</summary>
readonly record struct EventHead(uint Type, uint Time, uint Window);

readonly record struct WindowEvent(EventHead Head, byte Change);

readonly record struct KeyEvent(EventHead Head, byte IsDown, byte IsRepeat, int Scancode, int Symbol, ushort Modifiers);

readonly record struct MouseEvent(EventHead Head, uint Mouse, byte Button, int X, int Y);

readonly record struct WheelEvent(EventHead Head, uint Mouse, int WholeX, int WholeY, uint Direction, float X, float Y);

/// <summary>X and Y are fractions of the window's size.</summary>
readonly record struct FingerEvent(uint Type, uint Time, long Device, long Finger, float X, float Y);

/// <summary>An event as the system itself has sent it.</summary>
readonly record struct SystemEvent(uint Type, uint Time, nint Message);

/// <summary>The start of a message from the X server, followed by the event.</summary>
readonly record struct XMessage(int Version, int System);

readonly record struct XHead(int Type, nuint Number, int IsSent, nint Display);

/// <summary>An event of a key or the mouse.</summary>
readonly record struct XInput(XHead Head, nuint Window, nuint Root, nuint Child, nuint Time);

/// <summary>An event of a finger or of some mice.</summary>
readonly record struct XExtended(XHead Head, int Extension, int Kind, uint Cookie, nint Input);

readonly record struct XExtendedInput(XHead Head, int Extension, int Kind, nuint Time);
