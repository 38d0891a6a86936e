namespace Hitline.Engine;

/// <summary>The keys that the game uses. A key's value is its ASCII code, if it has one.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127, Up = 273, Down, Right, Left, Home = 278, End, PageUp, PageDown,
    F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Shift = 304,
}

/// <summary>A key that was pressed or released.</summary>
/// <param name="Time">When the key moved, in real seconds.</param>
public readonly record struct KeyStroke(Key Key, bool Down, double Time);
