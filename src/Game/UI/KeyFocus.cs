using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>
/// Menus without a mouse: Tab goes from button to button, Return presses the marked one, or else the main button of the
/// screen. What a finger couldn't press, a key doesn't either.
/// </summary>
public sealed class KeyFocus : Component
{
    const float RowHeight = 60, Distance = 12;

    Button? marked;
    Node? frame;

    protected override void OnFrame()
    {
        if (Fingers.Typing.Exists()) return;
        if (Controls.WentDown(Key.Tab)) MarkNext();
        if (Controls.WentDown(Key.Enter) && Chosen() is { } button && Controls.Take(Key.Enter)) button.Press();
    }

    // Whoever takes the mouse needs no mark.
    protected override void OnLateFrame()
    {
        if (frame.Exists() && Controls.Touches.Exists(touch => !touch.IsKey)) Unmark();
    }

    void MarkNext()
    {
        var buttons = Reachable();
        if (buttons.Count == 0) return;
        var next = buttons[(marked is null ? 0 : buttons.IndexOf(marked) + 1) % buttons.Count];
        Unmark();
        marked = next;
        frame = next.Node.Plate("focus", "focus").Stretch(-Distance, -Distance, -Distance, -Distance);
    }

    void Unmark()
    {
        if (frame.Exists()) frame.Destroy();
        (frame, marked) = (null, null);
    }

    Button? Chosen()
    {
        if (marked.Exists() && Fingers.Reaches(marked)) return marked;
        if (CommonPopup.ins.OrNone() is { IsShown: true }) return null; // a question wants a choice
        var main = Reachable().FindAll(button => button.Normal == Look.Picture("main"));
        return main.Count == 1 ? main[0] : null; // a list has one in each cell
    }

    /// <summary>In reading order.</summary>
    static List<Button> Reachable() =>
    [
        .. Scenes.FindAll<Button>().Where(button => button.Interactable && Fingers.Reaches(button))
            .Select(button => (button, Place: button.Node.ToWorld(Vector2.Zero)))
            .OrderByDescending(found => MathF.Round(found.Place.Y / RowHeight)).ThenBy(found => found.Place.X)
            .Select(found => found.button),
    ];
}
