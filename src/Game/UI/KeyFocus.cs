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

    // What has scrolled out of a list is brought into view.
    void MarkNext()
    {
        var buttons = InReadingOrder();
        var next = (marked is null ? 0 : buttons.IndexOf(marked) + 1);
        for (var i = 0; i < buttons.Count; i++)
        {
            var button = buttons[(next + i) % buttons.Count];
            var list = button.Node.FindAbove<ScrollView>();
            var offset = list?.Offset ?? 0;
            list?.Reveal(button.Node);
            if (Fingers.Reaches(button))
            {
                Mark(button);
                return;
            }
            if (list is not null) list.Offset = offset;
        }
    }

    void Mark(Button button)
    {
        Unmark();
        marked = button;
        frame = button.Node.Plate("focus", "focus").Stretch(-Distance, -Distance, -Distance, -Distance).Apart();
    }

    void Unmark()
    {
        if (frame.Exists()) frame.Destroy();
        (frame, marked) = (null, null);
    }

    Button? Chosen()
    {
        if (marked.Exists() && Fingers.Reaches(marked)) return marked;
        if (CommonPopup.ins.OrNone() is { IsShown: true } popup) return popup.MainButton is { } first && Fingers.Reaches(first) ? first : null;
        var main = InReadingOrder().FindAll(button => button.Normal == Look.Picture("main") && Fingers.Reaches(button));
        return main.Count == 1 ? main[0] : null; // a list has one in each cell
    }

    static List<Button> InReadingOrder() =>
    [
        .. Scenes.FindAll<Button>().Where(button => button.Interactable)
            .Select(button => (button, Place: button.Node.ToWorld(Vector2.Zero)))
            .OrderByDescending(found => MathF.Round(found.Place.Y / RowHeight)).ThenBy(found => found.Place.X)
            .Select(found => found.button),
    ];
}
