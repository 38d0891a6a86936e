using System.Numerics;

namespace Hitline.Engine;

public enum TouchPhase
{
    Began, Moved, Stationary, Ended, Cancelled,
    /// <summary>The mouse has moved without being pressed.</summary>
    Hovered,
}

/// <summary>A finger, the left mouse button or a lane key, as one frame sees it.</summary>
/// <param name="Id">The same for as long as the touch lasts.</param>
/// <param name="Position">In pixels of the screen, from the bottom left.</param>
/// <param name="Time">Real seconds (<see cref="Base.Clock"/>) at which this phase happened.</param>
/// <param name="IsKey">Made from a key; never operates a control.</param>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase, double Time, bool IsKey = false)
{
    /// <summary>Its number; fingers have none below 0.</summary>
    public const int Mouse = -1;

    public bool IsMouse => Id == Mouse;
}
