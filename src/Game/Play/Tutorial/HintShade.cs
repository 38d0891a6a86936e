using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Play;

/// <summary>Darkens the run behind an explanation, except for the lane that is explained.</summary>
sealed class HintShade : Component
{
    const float LaneWidth = 270;
    static readonly float water = Metrics.PixelsTo(Metrics.WaterLine);

    Node left = null!, right = null!;

    public static void Build(Node node)
    {
        var color = Theme.River.Fade(0.74f);
        node.Stretch();
        node.Plate("above", "", color).TopBar(water);
        var left = node.Plate("left", "", color).TopLeft(0, water);
        var right = node.Plate("right", "", color).TopRight(0, water);
        node.Add(new HintShade { left = left, right = right });
    }

    /// <param name="lane">Centre of the lane to leave bright, in pixels from the left; null to darken everything.</param>
    public void HighlightLane(float? lane)
    {
        var (width, height) = (Screen.Width, Screen.Height - water);
        left.Sized((lane - LaneWidth / 2) ?? width, height);
        right.Sized((width - lane - LaneWidth / 2) ?? 0, height);
    }
}
