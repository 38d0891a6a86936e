using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Drawn things that several screens share.</summary>
public static class Scenery
{
    const float Seam = 24;

    /// <summary>The game's name on its rope; the place is that of its middle.</summary>
    public static void Logo(this Node parent, float down, float width)
    {
        var rope = Atlas.Get("run")["rope"];
        var side = (1080 - width) / 2 + Seam;
        foreach (var mirror in (ReadOnlySpan<int>)[1, -1])
        {
            var node = parent.Box("rope").Sized(rope.Size.X, rope.Size.Y).Top(down - rope.Size.Y / 2);
            node.LocalScale = new(mirror, 1);
            node.Add(new Image { Sprite = rope, Fill = (side + (rope.Size.X - 1080) / 2) / rope.Size.X });
        }
        var logo = Atlas.Get("titles")["logo"];
        var height = width * logo.Size.Y / logo.Size.X;
        parent.Box("logo").Sized(width, height).Top(down - height / 2).Add(new Image { Sprite = logo });
    }

    /// <summary>Night sky over the river: the ground of a screen full of controls. It takes all touches.</summary>
    public static Node Ground(this Node parent, string stage = "jetty")
    {
        var ground = parent.Plate("ground", "", Look.River, blocks: true).Stretch();
        ground.Layer($"stage-{stage}", "sky", -60);
        ground.Layer($"stage-{stage}-2", "water", 396);
        ground.Plate("calm", "", Look.River).Sized(264, 188).Top(428);
        return ground;
    }

    static void Layer(this Node ground, string atlas, string name, float down)
    {
        var sprite = Atlas.Get(atlas)[name];
        ground.Box(name).Sized(sprite.Size.X, sprite.Size.Y).Top(down).Add(new Image { Sprite = sprite });
    }
}
