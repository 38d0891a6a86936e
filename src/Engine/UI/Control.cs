using System.Numerics;

namespace Hitline.Engine;

/// <summary>A part of the interface that reacts to touches in its rectangle. Only the topmost one at a point reacts.</summary>
public abstract class Control : Component
{
    /// <summary>Whether the control reacts to touches. If not, it still keeps them from what lies behind it.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Whether keyboard navigation skips the control, as it does a background that only closes its panel.</summary>
    public bool SkipsKeyboardFocus { get; set; }

    /// <summary>Whether a touch at a screen position lands on the control.</summary>
    protected internal virtual bool HitTest(Vector2 point) => Node.Area?.Contains(point) == true;

    /// <summary>Called when a touch has landed on the control.</summary>
    protected internal virtual void OnPress(Vector2 point) { }

    /// <summary>Called when the touch that landed on the control has moved, even outside of it.</summary>
    protected internal virtual void OnDrag(Vector2 point) { }

    /// <summary>Called when the touch ends. It isn't inside if it left the control, was cancelled or scrolls a list.</summary>
    protected internal virtual void OnRelease(Vector2 point, bool inside) { }

    /// <summary>Called when the mouse has entered or left the control.</summary>
    protected internal virtual void OnHover(bool over) { }
}
