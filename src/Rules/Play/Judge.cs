using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The judgement of a touched note; a miss is none.</summary>
public enum JudgementKind { PERFECT = 0, GOOD = 1, COOL = 2, BAD = 3 }

/// <summary>
/// Which notes a finger reaches, and how well it met them. Distances are world units from a note's head to the hit
/// line: above 0 before it, below 0 past it.
/// </summary>
public static class Judge
{
    /// <summary>Charts keep 32-bit times; whatever lies this little beyond a border still lies on it.</summary>
    internal const float Rounding = 2e-4f;

    const float PerfectZone = 0.5f, GoodZone = 0.75f, CoolZone = 0.9f;
    const float LaneHalfWidth = 0.79f, NearExtraWidth = 0.3f, MostSightReach = 1.3f;

    /// <summary>Tolerances grow with the speed of notes, and so stay the same in time, up to a limit.</summary>
    public static float Scale(float speed) => Math.Min(GameConfig.MAX_MULTI_TOUCH_AREA, speed / GameConfig.DEFAULT_BOX_SPEED);

    public static JudgementKind Kind(double distance, float scale)
    {
        var off = Math.Abs(distance) - Rounding;
        return off <= PerfectZone * scale ? JudgementKind.PERFECT
            : off <= GoodZone * scale ? JudgementKind.GOOD
            : off <= CoolZone * scale ? JudgementKind.COOL
            : JudgementKind.BAD;
    }

    /// <summary>Seconds after a note's moment up to which a touch is still COOL.</summary>
    public static double LatestCool(float speed) => CoolZone * Scale(speed) / speed;

    /// <summary>The finger is on the note itself.</summary>
    public static bool Covers(double distance, double body, float across) =>
        across <= LaneHalfWidth && distance <= HalfHead + Rounding && distance >= -BehindHead(body) - Rounding;

    /// <summary>The finger is close enough to mean the note.</summary>
    public static bool IsNear(double distance, double body, bool isLong, float across, float scale) =>
        across <= LaneHalfWidth + NearExtraWidth
        && distance <= GameConfig.OFFSET_BOX_TOUCHED * scale + Rounding
        && distance >= -BehindHead(body) - (isLong ? 0 : GameConfig.OFFSET_BOX_TOUCHED * scale) - Rounding;

    /// <summary>How far past the line an untouched note counts as missed.</summary>
    public static double MissDistance(double body, float scale) => BehindHead(body) + GameConfig.OFFSET_BOX_TOUCHED * scale + Rounding;

    /// <summary>A finger that holds may stray as far from the lane as a press on the note, or as its own press was.</summary>
    public static bool StaysOnLane(float across, float acrossAtPress) => across <= Math.Max(LaneHalfWidth, acrossAtPress);

    /// <summary>How far beside a note a sight that rests still covers it. Less than a lane: else it would cover three of them.</summary>
    public static float SightReach(float speed) => Math.Min(MostSightReach, LaneHalfWidth + NearExtraWidth * speed / GameConfig.DEFAULT_BOX_SPEED);

    static float HalfHead => GameConfig.DEFAULT_BOX_SIZE / 2;

    static double BehindHead(double body) => Math.Max(HalfHead, body - HalfHead);
}
