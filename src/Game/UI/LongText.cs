using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows one line in its rectangle. A text that is too long, even shrunk, travels to its end and back.</summary>
public sealed class LongText : Component
{
    const float PixelsPerSecond = 60, Pause = 1.5f;

    Label label = null!;
    Window window = null!;
    Align align;
    float time, width;

    /// <summary>A line that fills a rectangle.</summary>
    public static Label Add(Node rectangle, float size, Color? color = null, Font? font = null, Align align = Align.Left)
    {
        var label = rectangle.Line("text", size, color, align, font);
        label.Node.Stretch();
        rectangle.Add(new LongText { label = label, window = rectangle.Add<Window>(), align = align });
        return label;
    }

    protected override void OnFrame()
    {
        time += GameTime.RealDelta;
        if (label.Extent.X != width) (width, time) = (label.Extent.X, 0);
        var tooLong = width - Node.MakeArea().Width;
        window.Enabled = tooLong > 0;
        label.Align = tooLong > 0 ? Align.Left : align;
        var area = label.Node.MakeArea();
        area.Position = area.Position with { X = tooLong > 0 ? -Travelled(tooLong) : 0 };
    }

    float Travelled(float way)
    {
        var there = way / PixelsPerSecond + Pause;
        var since = time % (2 * there);
        return Math.Clamp((since < there ? since - Pause : 2 * there - since) * PixelsPerSecond, 0, way);
    }
}
