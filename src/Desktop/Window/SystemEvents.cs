namespace Hitline.Desktop.Window;

// Events as SDL and X servers lay them into memory. Order and size of the values are theirs, so that those are named, too,
// which nobody reads.

/// <summary>With this every event of SDL begins; text follows it at once.</summary>
readonly record struct EventHead(uint Type, uint Time, uint Window);

readonly record struct WindowEvent(EventHead Head, byte Change);

readonly record struct KeyEvent(EventHead Head, byte IsDown, byte IsRepeat, int Place, int Symbol, ushort Modifiers);

readonly record struct MouseEvent(EventHead Head, uint Mouse, byte Button, int X, int Y);

readonly record struct WheelEvent(EventHead Head, uint Mouse, int WholeX, int WholeY, uint Direction, float X, float Y);

/// <summary>Its place is a share of the window.</summary>
readonly record struct FingerEvent(uint Type, uint Time, long Device, long Finger, float X, float Y);

/// <summary>What the system itself has sent.</summary>
readonly record struct SystemEvent(uint Type, uint Time, nint Message);

/// <summary>The event of the X server follows.</summary>
readonly record struct XMessage(int Version, int System);

readonly record struct XHead(int Type, nuint Number, int IsSent, nint Display);

/// <summary>A key or the mouse.</summary>
readonly record struct XInput(XHead Head, nuint Window, nuint Root, nuint Child, nuint Time);

/// <summary>A finger, and some mice.</summary>
readonly record struct XExtended(XHead Head, int Extension, int Kind, uint Cookie, nint Input);

readonly record struct XExtendedInput(XHead Head, int Extension, int Kind, nuint Time);
