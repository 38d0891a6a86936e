using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>Who sings a note, after any swap of sides.</summary>
public enum Side { Player, Opponent }

public enum LaneTouchPhase { Down, Moved, Up }

/// <summary>A touch by a finger, the mouse or a lane key, as the run receives it.</summary>
/// <param name="Time">Song time at which it happened.</param>
/// <param name="X">Horizontal position, in the units of <see cref="Field.LaneX"/>.</param>
/// <param name="CanPress">Whether the touch lies where it can hit notes; elsewhere it can only hold and release them.</param>
/// <param name="IsSteering">True for a key that steers to one side; X is then the distance.</param>
public readonly record struct LaneTouch(
    double Time, int Finger, LaneTouchPhase Phase, Side Side, float X, bool CanPress = true, bool IsSteering = false);

/// <summary>The lanes of one side: their centres, and distances from the hit line, all in world units.</summary>
/// <param name="Travel">Distance from where notes appear to the hit line.</param>
/// <param name="Zone">Distance before the hit line within which a note makes a press that hits nothing a wrong one.</param>
/// <param name="Exit">Distance behind the hit line at which notes leave.</param>
/// <param name="LaneWidth">Distance between the centres of neighbouring lanes. The reach of fingers grows with it.</param>
public sealed record Field(float[] LaneX, float Travel, float Zone, float Exit, float LaneWidth = Field.PortraitLaneWidth)
{
    public const float PortraitLaneWidth = 1.4f;

    /// <summary>Heights on an upright screen: where notes appear, where <see cref="Zone"/> begins, where notes leave.</summary>
    public const float SpawnY = 6, ZoneY = -1, ExitY = -7;
    public static readonly float[] PortraitLaneX = [-2.1f, -0.7f, 0.7f, 2.1f];

    /// <summary>Returns the field of an upright screen with the hit line at a given height.</summary>
    public static Field Portrait(float lineY) => new(PortraitLaneX, SpawnY - lineY, ZoneY - lineY, lineY - ExitY);

    /// <summary>The field of one of two players: half of the screen, with notes that come from the middle.</summary>
    public static Field Half => OfHalf(HalfLineY);

    /// <summary>Height of the hit line in the lower half of the screen, in world units.</summary>
    public static float HalfLineY => GameConfig.ENABLE_BANNER_IN_TWO_RUMBLER < 1
        ? -GameConfig.TWO_RUMBLER_LINE_POS_Y
        : -GameConfig.TWO_RUMBLER_HAS_BANNER_LINE_POS_Y;

    public static Field OfHalf(float lineY) => new(PortraitLaneX, -lineY, -lineY, lineY - ExitY);

    /// <summary>Returns the lane nearest to a horizontal position; -1 if there are no lanes.</summary>
    public int LaneAt(float x)
    {
        var nearest = -1;
        for (var lane = 0; lane < LaneX.Length; lane++)
            if (nearest < 0 || Math.Abs(LaneX[lane] - x) < Math.Abs(LaneX[nearest] - x)) nearest = lane;
        return nearest;
    }
}
