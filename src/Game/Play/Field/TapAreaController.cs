using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Chart;

namespace Hitline.Game.Play;

/// <summary>The hit line: a rope with a target for each lane. Targets react to presses.</summary>
public sealed class TapAreaController : Component
{
    readonly Animator[] lanes = new Animator[BoxBaseData.Lanes];
    /// <summary>Colour of a target that is pressed without a note.</summary>
    static readonly Color dim = Color.Hex("#6B7280");

    readonly (SpriteView Shade, SpriteView Idle, SpriteView Dark, SpriteView Pressed)[] sprites =
        new (SpriteView, SpriteView, SpriteView, SpriteView)[BoxBaseData.Lanes];
    NoteSkin skin = null!;

    public static TapAreaController Build(Node parent, NoteSkin skin, IReadOnlyList<float> laneX)
    {
        var area = new Node("tap area", parent);
        var controller = new TapAreaController { skin = skin };
        for (var lane = 0; lane < BoxBaseData.Lanes; lane++)
        {
            var look = skin.Lanes[lane];
            var target = new Node(look.Name, area) { LocalPosition = new(laneX[lane], 0) };
            // The shade hides the rope behind a transparent target
            controller.sprites[lane] = (
                AddSprite(target, "shade", look.Receptor, Theme.Deep, 0),
                AddSprite(target, "idle", look.Receptor, look.Tint, 1),
                AddSprite(target, "dark", look.PressedReceptor, (look.Tint * dim).Fade(0), 2),
                AddSprite(target, "pressed", look.PressedReceptor, look.Tint.Fade(0), 3));
            controller.lanes[lane] = target.Add(new Animator { StateMachine = motions });
        }
        return area.Add(controller);
    }

    static SpriteView AddSprite(Node target, string name, Sprite sprite, Color color, int order) =>
        new Node(name, target).Add(new SpriteView { Sprite = sprite, Color = color, Order = DrawOrders.Receptors + order });

    /// <summary>Hides the targets, but not the rope.</summary>
    public void HideTargets()
    {
        foreach (var lane in lanes) lane.Node.Active = false;
    }

    /// <summary>Animates a target whose note was hit.</summary>
    public void PlayTouchAnim(int lane)
    {
        lanes[lane].Reset("Miss");
        lanes[lane].Set("Touch");
    }

    /// <summary>Animates a target that was pressed without a note.</summary>
    public void PlayMissAnim(int lane) => lanes[lane].Set("Miss");

    public void StartLongTouchAnim(int lane)
    {
        ResetLongTouchTriggers(lane);
        lanes[lane].Reset("Miss");
        lanes[lane].Set("LongTouch");
    }

    public void EndLongTouchAnim(int lane)
    {
        ResetLongTouchTriggers(lane);
        lanes[lane].Set("EndLongTouch");
    }

    public void UpdateTransparent(float alpha)
    {
        foreach (var (_, idle, _, _) in sprites) idle.Color = idle.Color.Fade(alpha);
    }

    /// <summary>Gives the targets the pictures of another atlas; null restores those of the skin.</summary>
    public void ApplySkin(Atlas? page)
    {
        for (var lane = 0; lane < sprites.Length; lane++)
        {
            var look = skin.Lanes[lane];
            var (shade, idle, dark, pressed) = sprites[lane];
            shade.Sprite = idle.Sprite = page?[$"receptor-{look.Name}"] ?? look.Receptor;
            dark.Sprite = pressed.Sprite = page?[$"receptor-pressed-{look.Name}"] ?? look.PressedReceptor;
        }
    }

    void ResetLongTouchTriggers(int lane)
    {
        lanes[lane].Reset("LongTouch");
        lanes[lane].Reset("EndLongTouch");
    }

    static readonly StateMachine motions = new(
        [
            new("rest", Motion("rest", length: 0.08f, light: "", until: 0, (0, 1))) { Blend = 0.08f },
            new("touch", Motion("touch", length: 0.16f, light: "pressed", until: 0.08f, (0, 1.12f), (0.16f, 1))),
            new("miss", Motion("miss", length: 0.2f, light: "dark", until: 0.08f, (0, 0.88f), (0.2f, 1))),
            new("hold", Motion("hold", length: 0.24f, light: "pressed", until: 0.24f,
                (0, 1.08f), (0.12f, 1.02f), (0.24f, 1.08f))),
        ],
        [
            new(null, "touch", "Touch"), new(null, "miss", "Miss"), new(null, "hold", "LongTouch"),
            new("hold", "rest", "EndLongTouch"), new("touch", "rest"), new("miss", "rest"),
        ]);

    /// <param name="light">Name of the sprite that lights up, until the given time in seconds.</param>
    static MotionClip Motion(string name, float length, string light, float until, params (float Time, float Size)[] sizes)
    {
        return new(name, length, name == "hold", Light("dark"), Light("pressed"),
            new Track("", Channel.Scale, [.. sizes.Select(key => new KeyFrame(key.Time, new Vector2(key.Size), Ease.OutQuad))]));

        Track Light(string part)
        {
            if (part != light) return new(part, Channel.Alpha, new KeyFrame(0, 0));
            var last = until < length ? 0 : 1;
            return new(part, Channel.Alpha, new(0, 1), new(until, 1), new(length, last));
        }
    }
}
