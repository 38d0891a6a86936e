using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Says what an icon means while the mouse rests on it.</summary>
public sealed class Tooltip : Component
{
    const int Order = 70;
    const float RestSeconds = 0.4f, Distance = 14, ScreenMargin = 20;

    float rested;
    Node? sign;

    public required string English { get; set; }

    protected override void OnFrame()
    {
        rested = Get<Button>() is { IsHovered: true, IsPressed: false } ? rested + GameTime.RealDelta : 0;
        if (rested >= RestSeconds == sign.Exists()) return;
        if (sign.Exists()) sign.Destroy();
        else sign = ShowSign();
    }

    protected override void OnHide()
    {
        if (sign.Exists()) sign.Destroy();
        rested = 0;
    }

    // Above the icon, moved inwards where the screen ends.
    Node ShowSign()
    {
        var canvas = Scenes.Root.Canvas("tooltip", Order);
        var plate = canvas.Plate("plate", "tooltip");
        var words = plate.Words(English, 32, Look.Ink, Align.Center);
        (words.FitsText, words.Wraps) = (true, false);
        words.Node.Center();
        var width = words.Extent.X + 52;
        var icon = Node.MakeArea();
        var top = canvas.ToLocal(Node.ToWorld(new((icon.Left + icon.Right) / 2, icon.Top)));
        var most = canvas.MakeArea().Right - width / 2 - ScreenMargin;
        plate.Sized(width, 80).Center(Math.Clamp(top.X, -most, most), top.Y + Distance + 40);
        return canvas;
    }
}

public static class TooltipKit
{
    /// <summary>Gives a button without words a name.</summary>
    public static Node Named(this Node button, string english)
    {
        button.Add(new Tooltip { English = english });
        return button;
    }
}
