using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Decorations that several screens share.</summary>
public static class Scenery
{
    const float Seam = 24;

    /// <summary>Adds the game's logo on its rope, centred at this distance from the top, in pixels.</summary>
    public static Node Logo(this Node parent, float down, float width)
    {
        var rope = Atlas.Get("logo")["rope"];
        var side = (Screen.Width - width) / 2 + Seam;
        foreach (var mirror in (ReadOnlySpan<int>)[1, -1])
        {
            var half = parent.Picture("rope", rope);
            half.Node.Top(down - rope.Size.Y / 2).LocalScale = new(mirror, 1);
            half.Fill = (side + (rope.Size.X - Screen.Width) / 2) / rope.Size.X;
        }
        var logo = Atlas.Get("logo")["logo"];
        var scale = width / logo.Size.X;
        return parent.Picture("logo", logo, scale).Node.Top(down - logo.Size.Y * scale / 2);
    }

    /// <summary>Adds a night sky over the river, the background for screens full of controls. It blocks all touches.</summary>
    public static Node Background(this Node parent, string stage = "jetty")
    {
        var ground = parent.Plate("ground", "", Theme.River, blocks: true).Stretch();
        var scenery = ground.Box("scenery").Sized(0, 0).Top(0);
        scenery.LocalScale = new(Screen.Landscape ? 1.75f : 1); // fills the screen's width, even if a banner shrinks the canvas
        scenery.Picture("sky", Atlas.Get($"stage-{stage}")["sky"]).Node.Top(-60);
        scenery.Picture("water", Atlas.Get($"stage-{stage}-2")["water"]).Node.Top(396);
        scenery.Plate("calm", "", Theme.River).Sized(264, 188).Top(428);
        return ground;
    }
}
