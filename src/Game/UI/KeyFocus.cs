using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Controls menus by keyboard: Tab marks one control after another, arrows mark the nearest one in their direction, Return and
/// Space press the marked one. While none is marked, Return presses the main button. Keys only reach what a finger could press.
/// </summary>
public sealed class KeyFocus : Component
{
    const float RowHeight = 60, Distance = 12, SidewaysCosts = 3, Overlap = 4;

    static readonly (Key Key, Vector2 Way)[] arrows =
        [(Key.Left, -Vector2.UnitX), (Key.Right, Vector2.UnitX), (Key.Up, Vector2.UnitY), (Key.Down, -Vector2.UnitY)];

    Node? frame;

    /// <summary>The control that is marked on the topmost screen; null if none. Using the mouse removes the mark.</summary>
    public static Control? Marked
    {
        get => BackKey.Top?.Marked is { } marked && marked.Exists() && marked.IsActive ? marked : null;
        set
        {
            if (BackKey.Top is { } screen) screen.Marked = value;
        }
    }

    /// <summary>Adds a <see cref="BackKey"/> below all screens, for screens without their own.</summary>
    protected override void OnCreate() => Node.Add<BackKey>();

    // Runs before the screens, as these keys belong to the marked control if there is one.
    protected override void OnFrame()
    {
        if (Fingers.Typing.Exists() || Marked is not { } marked || !Fingers.Reaches(marked)) return;
        if (Controls.Take(Key.Enter) || Controls.Take(Key.Space)) Press(marked);
        foreach (var (key, way) in arrows)
            if (way.Y == 0 && TryTake(key)) Go(way);
    }

    // Runs after the screens, for the keys that none of them has used.
    protected override void OnLateFrame()
    {
        if (Controls.Touches.Exists(touch => !touch.IsKey)) Marked = null;
        if (Controls.Take(Key.Tab, repeats: true)) GoOn(Controls.IsHeld(Key.Shift) ? -1 : 1);
        if (Fingers.Typing is null)
        {
            foreach (var (key, way) in arrows)
                if (TryTake(key)) Go(way);
            if (Controls.WentDown(Key.Enter) && Marked is null && MainButton() is { } main && Controls.Take(Key.Enter)) main.Press();
        }
        ShowFrame();
    }

    // An arrow key may belong to a lane, unless something covers the lane.
    static bool TryTake(Key arrow) => Controls.WentDown(arrow, repeats: true)
        && (Controls.KeyPlace?.Invoke(arrow) is not { } lane || Fingers.IsCovered(lane)) && Controls.Take(arrow, repeats: true);

    static void Press(Control control)
    {
        if (control is Button button) button.Press();
        if (control is TextField field) field.Enter();
    }

    /// <summary>Marks the next control in reading order, or the previous one.</summary>
    static void GoOn(int by)
    {
        var stops = InReadingOrder();
        var from = Fingers.Typing ?? Marked;
        Fingers.Typing?.Leave();
        if (from is null)
        {
            Begin(stops, by);
            return;
        }
        var start = stops.IndexOf(from);
        for (var i = 1; i <= stops.Count; i++)
            if (TryMark(stops[((start + i * by) % stops.Count + stops.Count) % stops.Count])) return;
    }

    /// <summary>
    /// Marks the first control of a screen: the main button, or else one in the content. Controls beside the way out come later,
    /// and the way out comes last.
    /// </summary>
    static void Begin(List<Control> stops, int by)
    {
        if (stops.Find(control => IsMain(control) && Fingers.Reaches(control)) is { } main)
        {
            Marked = main;
            return;
        }
        if (by < 0) stops.Reverse();
        var wayOut = stops.Find(control => control.Node.Name is "back" or "close" && Fingers.Reaches(control));
        foreach (var control in stops.OrderBy(control => control == wayOut ? 2 : wayOut is not null && IsBeside(control, wayOut) ? 1 : 0))
            if (TryMark(control)) return;
    }

    static bool IsBeside(Control control, Control other) => Aside(PlaceOf(control), PlaceOf(other), Vector2.UnitX) == 0;

    /// <summary>Marks the nearest control in a direction, first in the same list. Left and right move a marked slider.</summary>
    static void Go(Vector2 way)
    {
        if (Marked is not { } marked || !Fingers.Reaches(marked))
        {
            GoOn(1);
            return;
        }
        if (marked is Slider slider && way.Y == 0)
        {
            slider.Nudge((int)way.X);
            return;
        }
        var list = marked.Node.FindAbove<ScrollView>();
        var from = PlaceOf(marked);
        var ahead = InReadingOrder().Where(control => control != marked)
            .Select(control => (control, Ahead: Ahead(from, PlaceOf(control), way), Aside: Aside(from, PlaceOf(control), way)))
            .Where(next => next.Ahead >= 0 && (way.X == 0 || next.Aside <= next.Ahead)) // left and right stay in the row
            .OrderBy(next => list is not null && next.control.Node.FindAbove<ScrollView>() != list)
            .ThenBy(next => next.Ahead + SidewaysCosts * next.Aside)
            .ThenBy(next => (PlaceOf(next.control).Low + PlaceOf(next.control).High - from.Low - from.High).LengthSquared());
        foreach (var next in ahead)
            if (TryMark(next.control)) return;
    }

    /// <summary>Marks a control if it can be reached. Scrolls its list if necessary.</summary>
    static bool TryMark(Control control)
    {
        var list = control.Node.FindAbove<ScrollView>();
        var offset = list?.Offset ?? 0;
        list?.Reveal(control.Node);
        if (Fingers.Reaches(control))
        {
            Marked = control;
            return true;
        }
        if (list is not null) list.Offset = offset;
        return false;
    }

    void ShowFrame()
    {
        var around = Fingers.Typing is null ? Marked?.Node : null;
        if (frame.Exists() && frame.Parent == around) return;
        if (frame.Exists()) frame.Destroy();
        var distance = around?.FindAbove<ScrollView>() is null ? Distance : 0; // a list would clip the frame
        frame = around?.Plate("focus", "focus").Stretch(-distance, -distance, -distance, -distance).Apart();
    }

    static Button? MainButton()
    {
        if (CommonPopup.ins.OrNone() is { IsShown: true } popup) return popup.MainButton is { } first && Fingers.Reaches(first) ? first : null;
        var main = InReadingOrder().FindAll(control => IsMain(control) && Fingers.Reaches(control));
        return main.Count == 1 ? (Button)main[0] : null; // lists have one in each cell
    }

    /// <summary>Whether a control is the main button of a screen or of a list cell, and has no price.</summary>
    public static bool IsMain(Control control) => control is Button { Normal: { } look } && look == Look.Picture("main") && control.Get<Price>() is null;

    static (Vector2 Low, Vector2 High) PlaceOf(Control control)
    {
        var area = control.Node.MakeArea();
        return (control.Node.ToWorld(new(area.Left, area.Bottom)), control.Node.ToWorld(new(area.Right, area.Top)));
    }

    /// <summary>Distance between the facing edges of two areas in a direction; negative if the other isn't there.</summary>
    static float Ahead((Vector2 Low, Vector2 High) from, (Vector2 Low, Vector2 High) to, Vector2 way) =>
        Overlap + (way.X + way.Y > 0 ? Vector2.Dot(to.Low - from.High, way) : Vector2.Dot(to.High - from.Low, way));

    /// <summary>How far an area lies to the side of a direction; 0 if they meet.</summary>
    static float Aside((Vector2 Low, Vector2 High) from, (Vector2 Low, Vector2 High) to, Vector2 way)
    {
        var gap = Vector2.Max(to.Low - from.High, from.Low - to.High);
        return Math.Max(0, way.X == 0 ? gap.X : gap.Y);
    }

    static List<Control> InReadingOrder() =>
    [
        .. Scenes.FindAll<Control>()
            .Where(control => control is { Interactable: true, IsPassedByKeys: false } and (Button or TextField or Slider { Vertical: false }))
            .Select(control => (control, Place: control.Node.ToWorld(Vector2.Zero)))
            .OrderByDescending(found => MathF.Round(found.Place.Y / RowHeight)).ThenBy(found => found.Place.X)
            .Select(found => found.control),
    ];
}
