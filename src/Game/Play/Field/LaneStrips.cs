using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>The four lanes on the water: dotted lines between them, and a glow while a note is held.</summary>
public sealed class LaneStrips : Component
{
    const float Height = 6, Glow = 0.09f;

    readonly SpriteView[] strips = new SpriteView[BoxBaseData.Lanes];

    /// <param name="waterLine">World height at which the lanes begin.</param>
    public static LaneStrips Build(Node parent, NoteSkin skin, Field field, float waterLine)
    {
        var lanes = new Node("lanes", parent) { LocalPosition = new(0, waterLine) };
        var strips = new LaneStrips();
        for (var lane = 0; lane < BoxBaseData.Lanes; lane++)
        {
            var strip = new Node(skin.Lanes[lane].Name, lanes) { LocalPosition = new(field.LaneX[lane], -Height / 2) };
            strips.strips[lane] = strip.Add(new SpriteView
            {
                Sprite = Sprite.White, Size = new(field.LaneWidth, Height),
                Color = skin.Lanes[lane].Glow.Fade(0), Order = DrawOrders.Lanes,
            });
            if (lane == 0 || field.LaneX[lane] - field.LaneX[lane - 1] > 1.5f * field.LaneWidth) continue;
            var dots = new Node("dots", lanes) { LocalPosition = new((field.LaneX[lane - 1] + field.LaneX[lane]) / 2, 0) };
            dots.Add(new SpriteView { Sprite = Atlas.Get("run")["lane-dots"], Order = DrawOrders.Lanes + 1 });
        }
        return lanes.Add(strips);
    }

    public void Light(int lane, bool on) => Tweens.Fade(strips[lane], on ? Glow : 0, 0.08f);
}
