using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Settings;

/// <summary>Lets a button count every tap at the moment of its press. Any key does the same, but for those that lead away.</summary>
public sealed class TapPad : Component
{
    /// <summary>Gets the real seconds of each tap.</summary>
    public required Action<double> Tapped { get; init; }

    /// <summary>Adds the large button with the hand.</summary>
    public static Node Build(Node parent, float size, Action<double> tapped)
    {
        var button = parent.Button("Tap", "main", size, () => { }, "hand").Node;
        button.Add(new TapPad { Tapped = tapped });
        return button;
    }

    protected override void OnFrame()
    {
        foreach (var touch in Controls.Moments)
            if (touch is { Phase: TouchPhase.Began, IsKey: false } && Node.MakeArea().Contains(touch.Position)) Tapped(touch.Time);
        if (!BackKey.LetsKeysReach(Node)) return;
        foreach (var stroke in Controls.Strokes)
            if (stroke is { Down: true, Key: not (Key.Escape or Key.Tab) }) Tapped(stroke.Time);
    }
}
