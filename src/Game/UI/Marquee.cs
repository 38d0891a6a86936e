using System.Numerics;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows a text that may be too long for its box, even when shrunk. It then scrolls to its end and back.</summary>
public sealed class Marquee : Component
{
    const float PixelsPerSecond = 60, PixelsPerSecondDown = 14, Pause = 1.5f;

    Label label = null!;
    ClipMask clipMask = null!;
    Align align;
    float time, length, maxHeight;

    /// <summary>Adds a line of text that fills a node.</summary>
    public static Label Add(Node rectangle, float size, Color? color = null, Font? font = null, Align align = Align.Left)
    {
        var label = rectangle.Text("text", size, color, align, font);
        label.Node.Stretch();
        rectangle.Add(new Marquee { label = label, clipMask = rectangle.Add<ClipMask>(), align = align });
        return label;
    }

    /// <summary>Adds a text of several lines. The node grows with it up to a maximum height.</summary>
    public static Label AddParagraph(Node rectangle, float size, float maxHeight, Color? color = null)
    {
        var label = Add(rectangle, size, color);
        label.Wraps = true;
        label.MinScale = 1;
        label.VerticalAlign = 0;
        rectangle.Get<Marquee>()!.maxHeight = maxHeight;
        return label;
    }

    protected override void OnFrame()
    {
        time += GameTime.RealDelta;
        var isParagraph = maxHeight > 0;
        var (now, room) = isParagraph ? (label.Extent.Y, maxHeight) : (label.Extent.X, Node.MakeArea().Width);
        if (now != length) (length, time) = (now, 0);
        clipMask.Enabled = length > room;
        var distance = Travelled(length - room, isParagraph ? PixelsPerSecondDown : PixelsPerSecond);
        label.Node.MakeArea().Position = isParagraph ? new Vector2(0, distance) : new(-distance, 0);
        if (isParagraph) Node.Tall(Math.Min(length, room));
        else label.Align = length > room ? Align.Left : align;
    }

    float Travelled(float distance, float speed)
    {
        if (distance <= 0) return 0;
        var there = distance / speed + Pause;
        var since = time % (2 * there);
        return Math.Clamp((since < there ? since - Pause : 2 * there - since) * speed, 0, distance);
    }
}
