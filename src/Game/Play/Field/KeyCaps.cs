using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Play;

/// <summary>Shows which key presses each lane. Hidden if the hit line is too close to the edge of the screen.</summary>
public sealed class KeyCaps : Component
{
    const float SignDistance = 0.38f;

    readonly SpriteView?[] caps = new SpriteView?[BoxBaseData.Lanes];
    readonly Label?[] letters = new Label?[BoxBaseData.Lanes];
    LaneKeys? keys;
    Sprite up = null!, down = null!;

    /// <param name="signs">Symbols next to the keys that show what they do; null if that is clear from their positions.</param>
    public static KeyCaps Build(Node parent, IReadOnlyList<float> laneX, LaneKeys? keys, IReadOnlyList<string>? signs = null)
    {
        var node = new Node("keys", parent);
        var page = Atlas.Get(SelectedCosmetics.Instance.HealthBarPage); // key caps match the player's health bar
        var caps = new KeyCaps { keys = keys, up = page["key"], down = page["key-pressed"] };
        for (var lane = 0; keys is { HasNames: true } && lane < caps.caps.Length; lane++)
        {
            var cap = new Node("key", node) { LocalPosition = new(laneX[lane], 0) };
            caps.caps[lane] = cap.Add(new SpriteView { Sprite = caps.up, Order = DrawOrders.Keys });
            caps.letters[lane] = Write(cap, "letter", keys.NameOf(lane), 0);
            if (signs is not null) Write(cap, "sign", signs[lane], Math.Sign(laneX[lane]) * SignDistance);
        }
        return node.Add(caps);
    }

    static Label Write(Node cap, string name, string text, float x)
    {
        var node = new Node(name, cap) { LocalScale = new(1 / Metrics.PixelsPerUnit) }.Sized(100, 60);
        node.LocalPosition = new(x, 0.04f);
        return node.Add(new Label(Theme.Title, 34)
        {
            Text = text, Color = Theme.Cream, Align = Align.Center, Order = DrawOrders.Keys + 1,
        });
    }

    public void Follow(float height, bool isShown)
    {
        Node.LocalPosition = new(0, height);
        Node.Active = isShown;
    }

    protected override void OnFrame()
    {
        for (var lane = 0; lane < caps.Length; lane++)
        {
            if (caps[lane] is not { } cap) continue;
            var isHeld = keys!.IsHeld(lane);
            cap.Sprite = isHeld ? down : up;
            letters[lane]!.Color = isHeld ? Theme.Ink : Theme.Cream;
        }
    }
}
