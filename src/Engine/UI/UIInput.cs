using System.Numerics;

namespace Hitline.Engine;

/// <summary>Passes touches to the controls of the interface.</summary>
public static class UIInput
{
    const float DragDistance = 24, DoubleClickDistance = 48;

    /// <summary>Longest time until the second press of a double click, in seconds.</summary>
    public const float DoubleClickSeconds = 0.35f;

    struct Held
    {
        public int Finger;
        public Control Control;
        public ScrollView? Scroll;
        public Vector2 Start;
    }

    static readonly List<Held> held = [];
    static Control? hovered;

    // Where a control last disappeared or was covered when it was pressed, and how long ago
    static Vector2 vanishedAt;
    static float sinceVanished = float.PositiveInfinity;

    /// <summary>The text field that receives what is typed; null if there is none.</summary>
    public static TextField? FocusedField { get; internal set; }

    /// <summary>Whether a screen position is covered by a control or by a picture that blocks touches.</summary>
    public static bool IsCovered(Vector2 point) => Topmost(point) is not null || IsSecondClick(point);

    /// <summary>Whether a touch at the centre of a control would land on it: it is visible, and nothing covers it.</summary>
    public static bool IsReachable(Control control)
    {
        var area = control.Node.MakeArea();
        var middle = control.Node.ToWorld(new((area.Left + area.Right) / 2, (area.Bottom + area.Top) / 2));
        return control.IsActive && !control.Node.IsTiny && ControlAt(middle) == control;
    }

    /// <summary>
    /// Ends all touches on controls without a click. Called when a button acts and when a screen appears, because a button that is
    /// still held would then do something that the player couldn't see when pressing it.
    /// </summary>
    public static void CancelAll()
    {
        Held[] ended = [.. held];
        held.Clear();
        foreach (var hold in ended) Release(hold.Control, hold.Start, canClick: false);
    }

    internal static void Run()
    {
        sinceVanished += GameTime.RealDelta;
        foreach (var touch in Input.Touches)
        {
            if (touch.IsKey) continue;
            switch (touch.Phase)
            {
                case TouchPhase.Began: Press(touch); break;
                case TouchPhase.Moved: Drag(touch); break;
                case TouchPhase.Ended or TouchPhase.Cancelled: Release(touch); break;
            }
        }
        Hover();
        if (Input.Wheel != 0 && Topmost(Input.Pointer)?.FindAbove<ScrollView>() is { } scroll) scroll.Wheel(Input.Wheel);
    }

    internal static void Reset()
    {
        held.Clear();
        hovered = null;
        FocusedField = null;
        sinceVanished = float.PositiveInfinity;
    }

    /// <summary>
    /// Whether a touch is the second press of a double click whose first press made the control disappear or covered it. It must
    /// not trigger what lies there now.
    /// </summary>
    static bool IsSecondClick(Vector2 point) =>
        sinceVanished < DoubleClickSeconds && Vector2.Distance(point, vanishedAt) < DoubleClickDistance;

    static void Press(in Touch touch)
    {
        if (IsSecondClick(touch.Position)) return;
        sinceVanished = float.PositiveInfinity;
        var node = Topmost(touch.Position);
        var control = ControlAt(touch.Position);
        if (FocusedField.Exists() && FocusedField != control) FocusedField.Leave();
        var scroll = control is Slider { Interactable: true } ? null : node?.FindAbove<ScrollView>();
        // A disabled control doesn't keep its list from scrolling, and a touch on a gliding list only stops the list
        if (control is not { Interactable: true } || scroll is { IsGliding: true }) control = scroll;
        if (control is not { Interactable: true }) return;
        held.Add(new()
        {
            Finger = touch.Id,
            Control = control,
            Start = touch.Position,
            Scroll = control == scroll ? null : scroll,
        });
        Press(control, touch.Position);
    }

    // A finger that presses a button inside a list and then moves scrolls the list instead.
    static void Drag(in Touch touch)
    {
        var at = Find(touch.Id);
        if (at < 0) return;
        var hold = held[at];
        if (hold.Scroll is { IsActive: true } && hold.Scroll.DistanceAlong(touch.Position - hold.Start) > DragDistance)
        {
            Release(hold.Control, touch.Position, canClick: false);
            hold.Control = hold.Scroll;
            hold.Scroll = null;
            held[at] = hold;
            Press(hold.Control, touch.Position);
        }
        if (hold.Control.IsActive) Guard.Run(hold.Control, touch.Position, static (control, point) => control.OnDrag(point));
    }

    static void Release(in Touch touch)
    {
        Drag(touch);
        var at = Find(touch.Id);
        if (at < 0) return;
        var control = held[at].Control;
        held.RemoveAt(at);
        var before = ControlAt(touch.Position);
        Release(control, touch.Position, canClick: touch.Phase == TouchPhase.Ended);
        if (control.IsActive && ControlAt(touch.Position) == before) return;
        vanishedAt = touch.Position;
        sinceVanished = 0;
    }

    static Control? ControlAt(Vector2 point) =>
        Topmost(point) is { Fader: not { IsActive: true, SwallowsTouches: true } } node ? node.FindAbove<Control>() : null;

    static void Press(Control control, Vector2 point) =>
        Guard.Run(control, point, static (control, point) => control.OnPress(point));

    static void Release(Control control, Vector2 point, bool canClick)
    {
        if (!control.IsActive) return;
        var inside = canClick && control.Node.MakeArea().Contains(point);
        Guard.Run(control, (point, inside), static (control, lift) => control.OnRelease(lift.point, lift.inside));
    }

    static void Hover()
    {
        var over = Input.Pointer.X < 0 ? null : ControlAt(Input.Pointer);
        if (over == hovered) return;
        if (hovered is { IsActive: true }) Guard.Run(hovered, static control => control.OnHover(false));
        hovered = over;
        if (over is not null) Guard.Run(over, static control => control.OnHover(true));
    }

    static int Find(int finger)
    {
        for (var i = 0; i < held.Count; i++)
            if (held[i].Finger == finger) return i;
        return -1;
    }

    static Node? Topmost(Vector2 point)
    {
        for (var i = Canvas.All.Count - 1; i >= 0; i--)
            if (Topmost(Canvas.All[i].Node, point) is { } found) return found;
        return null;
    }

    static Node? Topmost(Node node, Vector2 point)
    {
        if (!node.Active || node.IsDestroyed || node.Fader is { IsActive: true, Touchable: false }) return null;
        var found = TopmostInside(node, point);
        return found is not null && node.Fader is { IsActive: true, SwallowsTouches: true } ? node : found;
    }

    static Node? TopmostInside(Node node, Vector2 point)
    {
        if (node.ClipMask is { IsActive: true } && node.Area?.Contains(point) == false) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
            if (Topmost(node.Children[i], point) is { } above) return above;
        if (node.Get<Control>() is { IsActive: true } control) return control.HitTest(point) ? node : null;
        var blocksTouch = node.Visual is { IsActive: true, BlocksTouches: true } && node.Area?.Contains(point) == true;
        return blocksTouch ? node : null;
    }
}
