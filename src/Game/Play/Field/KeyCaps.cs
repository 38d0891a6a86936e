using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Play;

/// <summary>Tells at the end of each lane which key presses it. Where the hit line lies near the edge, there is no room for them.</summary>
public sealed class KeyCaps : Component
{
    readonly SpriteView?[] caps = new SpriteView?[BoxBaseData.Lanes];
    readonly Label?[] letters = new Label?[BoxBaseData.Lanes];
    LaneKeys? keys;
    Sprite up = null!, down = null!;

    public static KeyCaps Build(Node parent, IReadOnlyList<float> laneX, LaneKeys? keys)
    {
        var node = new Node("keys", parent);
        var page = Atlas.Get(SelectedCosmetics.Instance.HealthBarPage); // they are made of the same
        var caps = new KeyCaps { keys = keys, up = page["key"], down = page["key-pressed"] };
        for (var lane = 0; keys is { HasNames: true } && lane < caps.caps.Length; lane++)
        {
            var cap = new Node("key", node) { LocalPosition = new(laneX[lane], 0) };
            caps.caps[lane] = cap.Add(new SpriteView { Sprite = caps.up, Order = Orders.Keys });
            var letter = new Node("letter", cap) { LocalPosition = new(0, 0.06f), LocalScale = new(1 / Measures.PixelsPerUnit) };
            caps.letters[lane] = letter.Sized(100, 60).Add(new Label(Look.Title, 34) { Text = keys.NameOf(lane), Color = Look.Cream, Align = Align.Center, Order = Orders.Keys + 1 });
        }
        return node.Add(caps);
    }

    public void Follow(float height, bool isShown) => (Node.LocalPosition, Node.Active) = (new(0, height), isShown);

    protected override void OnFrame()
    {
        for (var lane = 0; lane < caps.Length; lane++)
            if (caps[lane] is { } cap) (cap.Sprite, letters[lane]!.Color) = keys!.IsHeld(lane) ? (down, Look.Ink) : (up, Look.Cream);
    }
}
