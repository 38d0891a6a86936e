using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>The hit line: a rope with a target for each lane, which answers presses.</summary>
public sealed class TapAreaController : Component
{
    readonly Animator[] lanes = new Animator[4];
    readonly SpriteView[] sprites = new SpriteView[4];

    public static TapAreaController Build(Node parent, NoteSkin skin, IReadOnlyList<float> laneX)
    {
        var area = new Node("tap area", parent);
        area.Add(new SpriteView { Sprite = Atlas.Get("run")["rope"], Order = Orders.Lanes + 2 });
        var controller = new TapAreaController();
        for (var lane = 0; lane < 4; lane++)
        {
            var target = new Node(skin.Lanes[lane].Name, area) { LocalPosition = new(laneX[lane], 0) };
            controller.sprites[lane] = target.Add(new SpriteView { Sprite = skin.Lanes[lane].Receptor, Color = skin.Lanes[lane].Tint, Order = Orders.Receptors });
            controller.lanes[lane] = target.Add(new Animator { Motions = MotionsOf(skin.Lanes[lane]) });
        }
        return area.Add(controller);
    }

    /// <summary>A note was hit.</summary>
    public void PlayTouchAnim(int lane) => lanes[lane].Set("Touch");

    /// <summary>A press met nothing.</summary>
    public void PlayMissAnim(int lane) => lanes[lane].Set("Miss");

    public void StartLongTouchAnim(int lane)
    {
        ResetLongTouchTriggers(lane);
        lanes[lane].Set("LongTouch");
    }

    public void EndLongTouchAnim(int lane)
    {
        ResetLongTouchTriggers(lane);
        lanes[lane].Set("EndLongTouch");
    }

    public void UpdateTransparent(float alpha)
    {
        foreach (var sprite in sprites) sprite.Color = sprite.Color.Fade(alpha);
    }

    void ResetLongTouchTriggers(int lane)
    {
        lanes[lane].Reset("LongTouch");
        lanes[lane].Reset("EndLongTouch");
    }

    static MotionSet MotionsOf(LaneLook look)
    {
        var pictures = Channel.Pictures(look.Receptor, look.PressedReceptor);
        return new MotionSet(
            [
                new("rest", new("rest", 0.1f, false, new Track("", pictures, new KeyFrame(0, 0)), Scale((0, 1)))) { Blend = 0.08f },
                new("touch", new("touch", 0.16f, false, new Track("", pictures, new KeyFrame(0, 1)), Scale((0, 1.12f), (0.16f, 1)))),
                new("miss", new("miss", 0.14f, false, new Track("", pictures, new KeyFrame(0, 0)), Scale((0, 0.86f), (0.14f, 1)))),
                new("hold", new("hold", 0.24f, true, new Track("", pictures, new KeyFrame(0, 1)), Scale((0, 1.08f), (0.12f, 1.02f), (0.24f, 1.08f)))),
            ],
            [
                new(null, "touch", "Touch"), new(null, "miss", "Miss"), new(null, "hold", "LongTouch"), new("hold", "rest", "EndLongTouch"),
                new("touch", "rest"), new("miss", "rest"),
            ]);
    }

    static Track Scale(params (float Time, float Size)[] keys) =>
        new("", Channel.Scale, [.. keys.Select(key => new KeyFrame(key.Time, new System.Numerics.Vector2(key.Size), Ease.OutQuad))]);
}
