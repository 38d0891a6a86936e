using System.Numerics;

namespace Hitline.Engine;

public enum TouchPhase
{
    Began, Moved, Stationary, Ended, Cancelled,
    /// <summary>The mouse has moved without being pressed.</summary>
    Hovered,
}

/// <summary>A finger, the left mouse button or a lane key, in its state during one frame.</summary>
/// <param name="Id">Stays the same for as long as the touch lasts.</param>
/// <param name="Position">In screen pixels, from the bottom left.</param>
/// <param name="Time">When this phase began, in real seconds (<see cref="Base.Clock"/>).</param>
/// <param name="IsKey">Whether the touch comes from a key. Such touches never operate the interface.</param>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase, double Time, bool IsKey = false)
{
    /// <summary>The <see cref="Id"/> of the mouse; fingers have ids from 0.</summary>
    public const int Mouse = -1;

    public bool IsMouse => Id == Mouse;
}
