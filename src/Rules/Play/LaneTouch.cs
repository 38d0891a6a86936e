using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>Who sings a note, once all exchanges of sides are done.</summary>
public enum Side { Player, Opponent }

public enum LaneTouchPhase { Down, Moved, Up }

/// <summary>A finger, the mouse or a lane key, as the run sees it.</summary>
/// <param name="Time">Song time at which it happened.</param>
/// <param name="X">Where it is across the lanes, in the units of <see cref="Field.LaneX"/>.</param>
/// <param name="Presses">It lies where presses count; elsewhere it can only hold and let go.</param>
/// <param name="Pushes">A key that leads to a side: its X is how far.</param>
public readonly record struct LaneTouch(double Time, int Finger, LaneTouchPhase Phase, Side Side, float X, bool Presses = true, bool Pushes = false);

/// <summary>Lanes of one side: their centres, and how far before or behind the hit line things happen, in world units.</summary>
/// <param name="Travel">From where notes appear to the line.</param>
/// <param name="Zone">Before the line: a note nearer than this makes a tap beside it a wrong one.</param>
/// <param name="Exit">Behind the line: where notes leave.</param>
/// <param name="LaneWidth">From one centre to the next; how far a finger may be beside a note goes with it.</param>
public sealed record Field(float[] LaneX, float Travel, float Zone, float Exit, float LaneWidth = Field.PortraitLaneWidth)
{
    public const float PortraitLaneWidth = 1.4f;

    /// <summary>The upright play field, in the world units that its pictures are placed by.</summary>
    public const float SpawnY = 6, ZoneY = -1, ExitY = -7;
    public static readonly float[] PortraitLaneX = [-2.1f, -0.7f, 0.7f, 2.1f];

    /// <summary>The upright field with its hit line at some height.</summary>
    public static Field Portrait(float lineY) => new(PortraitLaneX, SpawnY - lineY, ZoneY - lineY, lineY - ExitY);

    /// <summary>One half of the screen, whose notes come from the middle.</summary>
    public static Field Half => OfHalf(HalfLineY);

    /// <summary>World height of the hit line in the lower half.</summary>
    public static float HalfLineY =>
        -(GameConfig.ENABLE_BANNER_IN_TWO_RUMBLER < 1 ? GameConfig.TWO_RUMBLER_LINE_POS_Y : GameConfig.TWO_RUMBLER_HAS_BANNER_LINE_POS_Y);

    public static Field OfHalf(float lineY) => new(PortraitLaneX, -lineY, -lineY, lineY - ExitY);

    /// <summary>The lane nearest to a point; -1 without lanes.</summary>
    public int LaneAt(float x)
    {
        var nearest = -1;
        for (var lane = 0; lane < LaneX.Length; lane++)
            if (nearest < 0 || Math.Abs(LaneX[lane] - x) < Math.Abs(LaneX[nearest] - x)) nearest = lane;
        return nearest;
    }
}
