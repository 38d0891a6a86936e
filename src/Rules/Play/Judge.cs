using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>How well a note was hit. A miss has no judgement.</summary>
public enum JudgementKind { PERFECT = 0, GOOD = 1, COOL = 2, BAD = 3 }

/// <summary>
/// Decides which notes a finger can hit, and how well it has hit them. Distances are in world units from a note's
/// head to the hit line, above 0 before the line and below 0 past it.
/// </summary>
public static class Judge
{
    /// <summary>Tolerance at every limit, in world units, because charts store times in 32 bits.</summary>
    internal const float Tolerance = 2e-4f;

    const float PerfectZone = 0.5f, GoodZone = 0.75f, CoolZone = 0.9f;
    const float LaneHalfWidth = 0.79f, NearExtraWidth = 0.3f, MaxSightReach = 1.3f;

    /// <summary>Returns the factor on all distances at a note speed. Hit windows stay the same in time, up to a limit.</summary>
    public static float Scale(float speed) => Math.Min(GameConfig.MAX_MULTI_TOUCH_AREA, speed / GameConfig.DEFAULT_BOX_SPEED);

    public static JudgementKind GetJudgement(double distance, float scale)
    {
        var off = Math.Abs(distance) - Tolerance;
        if (off <= PerfectZone * scale) return JudgementKind.PERFECT;
        if (off <= GoodZone * scale) return JudgementKind.GOOD;
        return off <= CoolZone * scale ? JudgementKind.COOL : JudgementKind.BAD;
    }

    /// <summary>Returns how many seconds late a touch can be and still count as COOL.</summary>
    public static double CoolWindowSeconds(float speed) => CoolZone * Scale(speed) / speed;

    /// <summary>Whether the finger is on the note itself.</summary>
    public static bool Covers(double distance, double body, float offsetX) =>
        offsetX <= LaneHalfWidth && distance <= HalfHead + Tolerance && distance >= -BehindHead(body) - Tolerance;

    /// <summary>Whether the finger is close enough to hit the note.</summary>
    public static bool IsNear(double distance, double body, bool isLong, float offsetX, float scale) =>
        offsetX <= LaneHalfWidth + NearExtraWidth
        && distance <= GameConfig.OFFSET_BOX_TOUCHED * scale + Tolerance
        && distance >= -BehindHead(body) - (isLong ? 0 : GameConfig.OFFSET_BOX_TOUCHED * scale) - Tolerance;

    /// <summary>Returns how far past the hit line an untouched note counts as missed.</summary>
    public static double MissDistance(double body, float scale) =>
        BehindHead(body) + GameConfig.OFFSET_BOX_TOUCHED * scale + Tolerance;

    /// <summary>Whether a finger still holds its note: it is on the lane, or no further away than when it pressed.</summary>
    public static bool StaysOnLane(float offsetX, float offsetAtPress) => offsetX <= Math.Max(LaneHalfWidth, offsetAtPress);

    /// <summary>Returns how far from a note a resting sight still covers it: less than a lane, or it would cover three.</summary>
    public static float SightReach(float speed) =>
        Math.Min(MaxSightReach, LaneHalfWidth + NearExtraWidth * speed / GameConfig.DEFAULT_BOX_SPEED);

    static float HalfHead => GameConfig.DEFAULT_BOX_SIZE / 2;

    static double BehindHead(double body) => Math.Max(HalfHead, body - HalfHead);
}
