using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Explains an icon while the mouse rests on it.</summary>
public sealed class Tooltip : Component
{
    const float HoverDelaySeconds = 0.4f, Height = 56, Distance = 8 + Height / 2, ScreenMargin = 20;

    float hoverSeconds;
    Node? bubble;

    public required string English { get; set; }

    /// <summary>Whether to appear below the icon, if there is something important above.</summary>
    public bool StandsBelow { get; init; }

    protected override void OnFrame()
    {
        hoverSeconds = Get<Button>() is { IsHovered: true, IsPressed: false } ? hoverSeconds + GameTime.RealDelta : 0;
        var isWanted = hoverSeconds >= HoverDelaySeconds;
        if (isWanted == bubble.Exists()) return;
        if (bubble.Exists()) bubble.Destroy();
        else bubble = ShowBubble();
    }

    protected override void OnHide()
    {
        if (bubble.Exists()) bubble.Destroy();
        hoverSeconds = 0;
    }

    // Places the tooltip above the icon, or below if there is no room or the icon asks for it, and keeps it on the screen
    Node ShowBubble()
    {
        var canvas = Scenes.Root.Canvas("tooltip", PanelOrders.Tooltip);
        var plate = canvas.Plate("plate", "tooltip");
        var words = plate.Caption(English, TextSize.Small, Theme.Ink, Align.Center);
        words.FitsText = true;
        words.Wraps = false;
        words.Node.Sized(words.Extent.X, Height).Center(); // otherwise the first frame shows it off-centre
        var width = words.Extent.X + 52;
        var (icon, screen) = (Node.MakeArea(), canvas.MakeArea());
        var middle = (icon.Left + icon.Right) / 2;
        var position = At(icon.Top, Distance);
        if (StandsBelow || position.Y + Height / 2 > screen.Top) position = At(icon.Bottom, -Distance);
        var maxX = screen.Right - width / 2 - ScreenMargin;
        plate.Sized(width, Height).Center(Math.Clamp(position.X, -maxX, maxX), position.Y);
        return canvas;

        Vector2 At(float edge, float distance) => canvas.ToLocal(Node.ToWorld(new(middle, edge))) + new Vector2(0, distance);
    }
}

public static class TooltipKit
{
    /// <summary>Gives a name to a button without text, shown as a tooltip.</summary>
    public static Node WithTooltip(this Node button, string english, bool below = false)
    {
        button.Add(new Tooltip { English = english, StandsBelow = below });
        return button;
    }
}
