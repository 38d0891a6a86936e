using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Events;
using Hitline.Game.Play;
using Hitline.Rules.Chart;
using Hitline.Rules.Settings;

namespace Hitline.Game.Hud;

/// <summary>The splash where a note is hit, in the colour of its lane. It returns to its pool automatically.</summary>
public sealed class TouchEffect : PoolItem
{
    float left;

    /// <summary>Seconds until the effect returns to its pool.</summary>
    public float time = 1;

    /// <summary>Particles that take the colour of the lane, and start all particles below them.</summary>
    public Sparks? particle;
    public Color[] colorLane = [];

    /// <summary>One for each lane. If there are eight, each lane has two, of which one is picked at random.</summary>
    public DoTrigger[] listTrigger = [];

    /// <summary>Builds an effect with the splash of an atlas, in the colours of the notes.</summary>
    public static void Build(Node node, string atlas, NoteSkin notes)
    {
        var drop = new SparkStyle(Atlas.Get("run")["drop"])
        {
            Count = (int)(10 * SettingController.EffectsAmount),
            Life = (0.25f, 0.45f),
            Speed = (2.5f, 4.5f),
            Direction = (20, 160),
            Gravity = -9,
            Size = (0.7f, 0.2f),
        };
        node.Add(new TouchEffect
        {
            time = 0.5f,
            particle = node.Add(new Sparks(drop) { Order = DrawOrders.Splashes + 1 }),
            colorLane = [.. notes.Lanes.Select(lane => lane.Glow)],
            listTrigger = [.. notes.Lanes.Select(lane => Splash.Add(node, Atlas.Get(atlas), lane.Glow))],
        });
    }

    public void Play(int lane)
    {
        var colorId = lane % BoxBaseData.Lanes;
        left = time;
        if (particle is not null)
        {
            SetColorId(colorId);
            Get<Sparks>()?.Play();
        }
        var hasTwoPerLane = listTrigger.Length == 2 * BoxBaseData.Lanes;
        var trigger = hasTwoPerLane ? colorId + BoxBaseData.Lanes * Dice.Shared.Int(0, 2) : colorId;
        if (trigger < listTrigger.Length) listTrigger[trigger].Trigger();
    }

    public void SetColorId(int colorId)
    {
        if (particle is not null && colorId < colorLane.Length) particle.Color = colorLane[colorId];
    }

    /// <summary>Flips the particles for rising notes.</summary>
    public void SetEffectDirection(bool isDownToUp)
    {
        if (particle is not null) particle.FlipY = isDownToUp;
    }

    protected override void OnFrame()
    {
        if (left <= 0) return;
        left -= GameTime.Delta;
        if (left <= 0) pool?.Release(Node, active: false);
    }
}

/// <summary>A splash in the colour of a lane, with a light in front of it. Both grow and fade out.</summary>
sealed class Splash : DoTrigger
{
    const float Seconds = 0.22f;

    float age = Seconds;
    Color color;
    SpriteView view = null!, light = null!;

    public static Splash Add(Node parent, Atlas page, Color color)
    {
        var node = new Node("splash", parent);
        var light = new Node("light", node);
        return node.Add(new Splash { color = color, view = Picture(node, "splash"), light = Picture(light, "splash-light") });

        SpriteView Picture(Node holder, string name) =>
            holder.Add(new SpriteView { Sprite = page[name], Order = DrawOrders.Splashes, Color = Color.Clear });
    }

    public override void Trigger()
    {
        age = 0;
        Show();
    }

    protected override void OnHide() => view.Color = light.Color = Color.Clear;

    protected override void OnFrame()
    {
        if (age >= Seconds) return;
        age += GameTime.Delta;
        Show();
    }

    void Show()
    {
        var progress = Math.Min(1, age / Seconds);
        Node.LocalScale = new(0.6f + 0.5f * Ease.OutQuad.At(progress));
        view.Color = color.Fade(1 - progress);
        light.Color = Color.White.Fade(1 - progress);
    }
}
