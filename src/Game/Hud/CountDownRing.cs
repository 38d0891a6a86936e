using System.Globalization;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>A ring that empties during a countdown, around the number of seconds left.</summary>
sealed class CountDownRing : Component
{
    const int Parts = 12;
    const float Size = 168;

    readonly Node[] parts = new Node[Parts];
    Label number = null!;
    TimeCountDown count = null!;
    float length, left;

    public static Node Build(Node parent, TimeCountDown count)
    {
        var node = parent.Box("ring").Sized(Size, Size);
        node.Add(new Image { Sprite = Atlas.Get("titles")["ring"] });
        var ring = new CountDownRing { count = count };
        for (var i = 0; i < Parts; i++)
        {
            var part = ring.parts[i] = node.Box("part").Sized(Size, Size).Center();
            part.LocalRotation = (i + 0.5f) * 360 / Parts;
            part.Add(new Image { Sprite = Atlas.Get("titles")["ring-part"] });
        }
        ring.number = node.Text("number", 66, Theme.Cream, Align.Center, Theme.Title);
        ring.number.Node.Sized(110, 90).Center();
        return node.Add(ring).Node;
    }

    protected override void OnShow() => length = left = 0;

    protected override void OnFrame()
    {
        if (!count.isRunning) return;
        if (length == 0) length = left = count.time;
        left = Math.Max(0, left - GameTime.RealDelta);
        number.Text = count.WholeSeconds.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < Parts; i++) parts[i].Active = i < Parts * left / length;
    }
}
