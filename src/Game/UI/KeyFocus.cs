using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Controls menus by keyboard: Tab marks one control after another, arrows mark the nearest one in their direction, Return and
/// Space press the marked one. While none is marked, Return presses the main button. Keys only reach what a finger could press.
/// </summary>
public sealed class KeyFocus : Component
{
    const float RowHeight = 60, FrameDistance = 12, SidewaysCosts = 3, Overlap = 4;

    static readonly (Key Key, Vector2 Direction)[] arrows =
        [(Key.Left, -Vector2.UnitX), (Key.Right, Vector2.UnitX), (Key.Up, Vector2.UnitY), (Key.Down, -Vector2.UnitY)];

    Node? frame;

    /// <summary>The control that is marked on the topmost screen; null if none. Using the mouse removes the mark.</summary>
    public static Control? Focused
    {
        get => BackKey.Top?.Focused is { } focused && focused.Exists() && focused.IsActive ? focused : null;
        set
        {
            if (BackKey.Top is { } screen) screen.Focused = value;
        }
    }

    /// <summary>Adds a <see cref="BackKey"/> below all screens, for screens without their own.</summary>
    protected override void OnCreate() => Node.Add<BackKey>();

    // Runs before the screens, as these keys belong to the marked control if there is one.
    protected override void OnFrame()
    {
        if (UIInput.FocusedField.Exists() || Focused is not { } focused || !UIInput.IsReachable(focused)) return;
        if (Input.Consume(Key.Enter) || Input.Consume(Key.Space)) Press(focused);
        foreach (var (key, direction) in arrows)
            if (direction.Y == 0 && TryTake(key)) FocusTowards(direction);
    }

    // Runs after the screens, for the keys that none of them has used.
    protected override void OnLateFrame()
    {
        if (Input.Touches.Exists(touch => !touch.IsKey)) Focused = null;
        if (Input.Consume(Key.Tab, repeats: true)) FocusNext(Input.IsHeld(Key.Shift) ? -1 : 1);
        if (UIInput.FocusedField is null)
        {
            foreach (var (key, direction) in arrows)
                if (TryTake(key)) FocusTowards(direction);
            var main = Input.WentDown(Key.Enter) && Focused is null ? MainButton() : null;
            if (main is not null && Input.Consume(Key.Enter)) main.Press();
        }
        ShowFrame();
    }

    // An arrow key may belong to a lane, unless something covers the lane.
    static bool TryTake(Key arrow) => Input.WentDown(arrow, repeats: true)
        && (Input.KeyPosition?.Invoke(arrow) is not { } lane || UIInput.IsCovered(lane)) && Input.Consume(arrow, repeats: true);

    static void Press(Control control)
    {
        if (control is Button button) button.Press();
        if (control is TextField field) field.Enter();
    }

    /// <summary>Marks the next control in reading order, or the previous one.</summary>
    static void FocusNext(int by)
    {
        var stops = InReadingOrder();
        var from = UIInput.FocusedField ?? Focused;
        UIInput.FocusedField?.Leave();
        if (from is null)
        {
            FocusFirst(stops, by);
            return;
        }
        var start = stops.IndexOf(from);
        for (var i = 1; i <= stops.Count; i++)
        {
            var next = (start + i * by) % stops.Count;
            if (TryFocus(stops[next < 0 ? next + stops.Count : next])) return;
        }
    }

    /// <summary>
    /// Marks the first control of a screen: the main button, or else one in the content. Controls next to the back or
    /// close button come later, and that button comes last.
    /// </summary>
    static void FocusFirst(List<Control> stops, int by)
    {
        if (stops.Find(control => IsMain(control) && UIInput.IsReachable(control)) is { } main)
        {
            Focused = main;
            return;
        }
        if (by < 0) stops.Reverse();
        var backButton = stops.Find(control => control.Node.Name is "back" or "close" && UIInput.IsReachable(control));
        foreach (var control in stops.OrderBy(RankOf))
            if (TryFocus(control)) return;

        int RankOf(Control control)
        {
            if (control == backButton) return 2;
            return backButton is not null && IsBeside(control, backButton) ? 1 : 0;
        }
    }

    static bool IsBeside(Control control, Control other) => Aside(BoundsOf(control), BoundsOf(other), Vector2.UnitX) == 0;

    /// <summary>Marks the nearest control in a direction, first in the same list. Left and right move a marked slider.</summary>
    static void FocusTowards(Vector2 direction)
    {
        if (Focused is not { } focused || !UIInput.IsReachable(focused))
        {
            FocusNext(1);
            return;
        }
        if (focused is Slider slider && direction.Y == 0)
        {
            slider.Nudge((int)direction.X);
            return;
        }
        var list = focused.Node.FindAbove<ScrollView>();
        var from = BoundsOf(focused);
        var ahead = InReadingOrder().Where(control => control != focused)
            .Select(control =>
            {
                var bounds = BoundsOf(control);
                return (control, Ahead: Ahead(from, bounds, direction), Aside: Aside(from, bounds, direction));
            })
            .Where(next => next.Ahead >= 0 && (direction.X == 0 || next.Aside <= next.Ahead)) // left and right stay in the row
            .OrderBy(next => list is not null && next.control.Node.FindAbove<ScrollView>() != list)
            .ThenBy(next => next.Ahead + SidewaysCosts * next.Aside)
            .ThenBy(next => (BoundsOf(next.control).Low + BoundsOf(next.control).High - from.Low - from.High).LengthSquared());
        foreach (var next in ahead)
            if (TryFocus(next.control)) return;
    }

    /// <summary>Marks a control if it can be reached. Scrolls its list if necessary.</summary>
    static bool TryFocus(Control control)
    {
        var list = control.Node.FindAbove<ScrollView>();
        var offset = list?.Offset ?? 0;
        list?.Reveal(control.Node);
        if (UIInput.IsReachable(control))
        {
            Focused = control;
            return true;
        }
        if (list is not null) list.Offset = offset;
        return false;
    }

    void ShowFrame()
    {
        var around = UIInput.FocusedField is null ? Focused?.Node : null;
        if (frame.Exists() && frame.Parent == around) return;
        if (frame.Exists()) frame.Destroy();
        var distance = around?.FindAbove<ScrollView>() is null ? FrameDistance : 0; // a list would clip the frame
        frame = around?.Plate("focus", "focus").Stretch(-distance, -distance, -distance, -distance).Floating();
    }

    static Button? MainButton()
    {
        if (CommonPopup.ins.OrNull() is { IsShown: true } popup)
        {
            var first = popup.MainButton;
            return first is not null && UIInput.IsReachable(first) ? first : null;
        }
        var main = InReadingOrder().FindAll(control => IsMain(control) && UIInput.IsReachable(control));
        return main.Count == 1 ? (Button)main[0] : null; // lists have one in each cell
    }

    /// <summary>Whether a control is the main button of a screen or of a list cell, and has no price.</summary>
    public static bool IsMain(Control control) =>
        control is Button { Normal: { } look } && look == Theme.Picture("main") && control.Get<Price>() is null;

    static (Vector2 Low, Vector2 High) BoundsOf(Control control)
    {
        var area = control.Node.MakeArea();
        return (control.Node.ToWorld(new(area.Left, area.Bottom)), control.Node.ToWorld(new(area.Right, area.Top)));
    }

    /// <summary>Distance between the facing edges of two areas in a direction; negative if the other isn't there.</summary>
    static float Ahead((Vector2 Low, Vector2 High) from, (Vector2 Low, Vector2 High) to, Vector2 direction)
    {
        var isUpOrRight = direction.X + direction.Y > 0;
        return Overlap + Vector2.Dot(isUpOrRight ? to.Low - from.High : to.High - from.Low, direction);
    }

    /// <summary>How far an area lies to the side of a direction; 0 if they meet.</summary>
    static float Aside((Vector2 Low, Vector2 High) from, (Vector2 Low, Vector2 High) to, Vector2 direction)
    {
        var gap = Vector2.Max(to.Low - from.High, from.Low - to.High);
        return Math.Max(0, direction.X == 0 ? gap.X : gap.Y);
    }

    static List<Control> InReadingOrder() =>
    [
        .. Scenes.FindAll<Control>()
            .Where(control => control is { Interactable: true, SkipsKeyboardFocus: false }
                and (Button or TextField or Slider { Vertical: false }))
            .Select(control => (control, Position: control.Node.ToWorld(Vector2.Zero)))
            .OrderByDescending(found => MathF.Round(found.Position.Y / RowHeight)).ThenBy(found => found.Position.X)
            .Select(found => found.control),
    ];
}
