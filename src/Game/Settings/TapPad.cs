using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>Makes a button register taps at the exact moment of the press. Keys without another use count, too.</summary>
public sealed class TapPad : Component
{
    /// <summary>Called with the real time of each tap, in seconds.</summary>
    public required Action<double> Tapped { get; init; }

    /// <summary>Adds the large button with the hand icon.</summary>
    public static Node Build(Node parent, float size, Action<double> tapped)
    {
        var button = parent.Button("Tap", "main", size, () => { }, "hand");
        button.SkipsKeyboardFocus = true;
        button.Node.Add(new TapPad { Tapped = tapped });
        return button.Node;
    }

    // While a control is marked, arrow keys move the mark instead.
    static bool IsTap(Key key) => key is not (Key.Escape or Key.Tab or Key.Shift)
        && (KeyFocus.Focused is null || key is not (Key.Left or Key.Right or Key.Up or Key.Down));

    protected override void OnFrame()
    {
        foreach (var touch in Input.TouchEvents)
        {
            var isPress = touch is { Phase: TouchPhase.Began, IsKey: false };
            if (isPress && Node.MakeArea().Contains(touch.Position)) Tapped(touch.Time);
        }
        if (!BackKey.CanReceiveKeys(Node)) return;
        foreach (var stroke in Input.Strokes)
            if (stroke.Down && IsTap(stroke.Key)) Tapped(stroke.Time);
        Input.Strokes.RemoveAll(static stroke => stroke.Down && IsTap(stroke.Key));
    }
}
