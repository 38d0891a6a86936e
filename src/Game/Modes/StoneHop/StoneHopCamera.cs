using System.Numerics;
using Hitline.Rules.Characters;

namespace Hitline.Game.Modes;

/// <summary>
/// Looks along the road from behind the ball. Places are given in road units: across, up, and on from the ball; answers are
/// in those of the play field. The road bends away and so has a horizon, which lies on the water's edge.
/// </summary>
static class StoneHopCamera
{
    /// <summary>On from the ball: the near end of what is seen, and the horizon.</summary>
    public const float Nearest = -2.8f, Horizon = 37;

    const float Zoom = 3.75f, Height = 10.85f, Behind = 8;

    /// <summary>The road sinks with the square of the distance.</summary>
    const float Bend = Height / ((Behind + Horizon) * (Behind + Horizon));

    /// <summary>Height at which everything far away would meet, if the road were straight.</summary>
    const float VanishingLine = Measures.WaterLine + 2 * Zoom * Height / (Behind + Horizon);

    /// <summary>Units of the play field for one of the road.</summary>
    public static float Scale(float on) => Zoom / (Behind + on);

    public static Vector2 Place(float across, float up, float on) =>
        new(across * Scale(on), VanishingLine - Scale(on) * (Height - up + Bend * (Behind + on) * (Behind + on)));
}
