using System.Numerics;

namespace Hitline.Engine;

/// <summary>Something on the interface that reacts to touches inside its rectangle. Only the topmost one does.</summary>
public abstract class Control : Component
{
    /// <summary>When off, it still takes the touches but does nothing.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Keys don't stop at it: a ground that only closes what lies on it, or what any key presses anyway.</summary>
    public bool IsPassedByKeys { get; set; }

    /// <summary>Whether a touch at a point of the screen lands on it.</summary>
    protected internal virtual bool Takes(Vector2 point) => Node.Area?.Contains(point) == true;

    /// <summary>A touch has landed on it.</summary>
    protected internal virtual void OnPress(Vector2 point) { }

    /// <summary>The touch that landed on it has moved, anywhere.</summary>
    protected internal virtual void OnDrag(Vector2 point) { }

    /// <summary>The touch has been lifted. Not inside when it left the control, or was taken over or cancelled.</summary>
    protected internal virtual void OnRelease(Vector2 point, bool inside) { }

    /// <summary>The mouse has come over it, or left.</summary>
    protected internal virtual void OnHover(bool over) { }
}
