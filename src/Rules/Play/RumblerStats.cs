using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>The points and hits of one player in a match of two.</summary>
/// <param name="number">Player 1 has the lower half of the screen.</param>
/// <param name="scoreRatio">Factor on all points: the player with fewer notes gets more for each.</param>
public sealed class RumblerStats(int number, double scoreRatio)
{
    readonly int[] counts = new int[4];
    double points;

    public string Tag => $"P{number}";

    public double ScoreRatio => scoreRatio;

    /// <summary>All points. Rounded only here, because rounding the few points of each note would lose the ratio.</summary>
    public int Score => (int)Math.Round(points);

    /// <summary>Hits since the last miss.</summary>
    public int Combo { get; private set; }

    public int PerfectCount => counts[(int)JudgementKind.PERFECT];
    public int GoodCount => counts[(int)JudgementKind.GOOD];
    public int CoolCount => counts[(int)JudgementKind.COOL];
    public int BadCount => counts[(int)JudgementKind.BAD];
    /// <summary>Missed notes and wrong presses.</summary>
    public int MissCount { get; private set; }

    public void RecordHit(JudgementKind judgement)
    {
        counts[(int)judgement]++;
        Combo++;
        points += scoreRatio * judgement switch
        {
            JudgementKind.PERFECT => 3 + Math.Min(Combo, GameConfig.MAX_COMBO_SCORE_BONUS),
            JudgementKind.GOOD => 2,
            _ => 1,
        };
    }

    public void RecordMiss()
    {
        MissCount++;
        Combo = 0;
    }
}
