using System.Numerics;
using Hitline.Rules.Characters;

namespace Hitline.Game.Modes;

/// <summary>
/// Converts positions on the road to positions on the play field, as seen from behind the ball. Positions on the road are given
/// as distances across, above and along the road, the last one from the ball. The road curves down, so that its horizon is at the
/// water's edge.
/// </summary>
static class StoneHopCamera
{
    /// <summary>Distances from the ball to the near end of the visible road and to the horizon.</summary>
    public const float Nearest = -2.8f, Horizon = 37;

    const float Zoom = 3.75f, Height = 10.85f, Behind = 8;

    /// <summary>Curvature of the road, which sinks with the square of the distance.</summary>
    const float Bend = Height / ((Behind + Horizon) * (Behind + Horizon));

    /// <summary>Height at which everything far away would meet if the road were straight.</summary>
    const float VanishingLine = Metrics.WaterLine + 2 * Zoom * Height / (Behind + Horizon);

    /// <summary>Returns the length of a road unit in units of the play field, at a distance from the ball.</summary>
    public static float Scale(float on) => Zoom / (Behind + on);

    public static Vector2 Project(float across, float up, float on) =>
        new(across * Scale(on), VanishingLine - Scale(on) * (Height - up + Bend * (Behind + on) * (Behind + on)));
}
