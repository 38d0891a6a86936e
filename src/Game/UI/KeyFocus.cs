using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Menus without a mouse: Tab goes from control to control, arrows to the nearest one that way, Return and Space press the
/// marked one. While nothing is marked, Return presses the main button. What a finger couldn't press, a key doesn't either.
/// </summary>
public sealed class KeyFocus : Component
{
    const float RowHeight = 60, Distance = 12, SidewaysCosts = 3, Overlap = 4;

    static readonly (Key Key, Vector2 Way)[] arrows =
        [(Key.Left, -Vector2.UnitX), (Key.Right, Vector2.UnitX), (Key.Up, Vector2.UnitY), (Key.Down, -Vector2.UnitY)];

    Node? frame;

    /// <summary>What the keys have marked on the screen that lies on top. The mouse needs no mark, and takes it away.</summary>
    public static Control? Marked
    {
        get => BackKey.Top?.Marked is { } marked && marked.Exists() && marked.IsActive ? marked : null;
        set
        {
            if (BackKey.Top is { } screen) screen.Marked = value;
        }
    }

    /// <summary>Below all screens, for those that have no way back.</summary>
    protected override void OnCreate() => Node.Add<BackKey>();

    // Before the screens: these keys are for the marked control as long as there is one.
    protected override void OnFrame()
    {
        if (Fingers.Typing.Exists() || Marked is not { } marked || !Fingers.Reaches(marked)) return;
        if (Controls.Take(Key.Enter) || Controls.Take(Key.Space)) Press(marked);
        foreach (var (key, way) in arrows)
            if (way.Y == 0 && TryTake(key)) Go(way);
    }

    // After the screens: the keys that none of them has taken.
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

    // An arrow may be the key of a lane, as long as nothing covers that.
    static bool TryTake(Key arrow) => Controls.WentDown(arrow, repeats: true)
        && (Controls.KeyPlace?.Invoke(arrow) is not { } lane || Fingers.IsCovered(lane)) && Controls.Take(arrow, repeats: true);

    static void Press(Control control)
    {
        if (control is Button button) button.Press();
        if (control is TextField field) field.Enter();
    }

    /// <summary>To the next control or the one before, in reading order.</summary>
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

    /// <summary>With the main button, or else with what the screen shows: what stands beside the way out comes later, that itself last.</summary>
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

    /// <summary>To the nearest control that way, first within the same list. A marked slider moves instead.</summary>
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

    /// <summary>What has scrolled out of a list is brought into view.</summary>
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
        var distance = around?.FindAbove<ScrollView>() is null ? Distance : 0; // the edge of a list would cut it off
        frame = around?.Plate("focus", "focus").Stretch(-distance, -distance, -distance, -distance).Apart();
    }

    static Button? MainButton()
    {
        if (CommonPopup.ins.OrNone() is { IsShown: true } popup) return popup.MainButton is { } first && Fingers.Reaches(first) ? first : null;
        var main = InReadingOrder().FindAll(control => IsMain(control) && Fingers.Reaches(control));
        return main.Count == 1 ? (Button)main[0] : null; // a list has one in each cell
    }

    /// <summary>The one for which a screen, or a cell of a list, is there, unless it has a price.</summary>
    public static bool IsMain(Control control) => control is Button { Normal: { } look } && look == Look.Picture("main") && control.Get<Price>() is null;

    static (Vector2 Low, Vector2 High) PlaceOf(Control control)
    {
        var area = control.Node.MakeArea();
        return (control.Node.ToWorld(new(area.Left, area.Bottom)), control.Node.ToWorld(new(area.Right, area.Top)));
    }

    /// <summary>From the edge of one place to that of another; below 0 where it doesn't lie that way.</summary>
    static float Ahead((Vector2 Low, Vector2 High) from, (Vector2 Low, Vector2 High) to, Vector2 way) =>
        Overlap + (way.X + way.Y > 0 ? Vector2.Dot(to.Low - from.High, way) : Vector2.Dot(to.High - from.Low, way));

    /// <summary>By how much a place lies beside the way; 0 where they meet.</summary>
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
