using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>Counts hits, combo and points during a run, and writes every change to the result.</summary>
public sealed class Tally
{
    readonly int[] counts = new int[4];
    readonly RunRules rules;
    readonly PlayResult result;

    public Tally(RunRules rules, PlayResult result)
    {
        (this.rules, this.result) = (rules, result);
        UpdateResult();
    }

    public PlayResult Result => result;

    public int Perfect => counts[(int)JudgementKind.PERFECT];
    public int Good => counts[(int)JudgementKind.GOOD];
    public int Cool => counts[(int)JudgementKind.COOL];
    public int Bad => counts[(int)JudgementKind.BAD];
    /// <summary>Missed notes and wrong presses.</summary>
    public int Misses { get; private set; }
    /// <summary>Notes missed since the last hit or revival. Wrong presses neither count nor start the count again.</summary>
    public int MissedInARow { get; set; }
    public int Combo { get; private set; }
    public int Score { get; private set; }
    /// <summary>Player's notes that have left the lanes.</summary>
    public int Passed { get; private set; }

    /// <summary>Factor on the points of taps, from boosts.</summary>
    public float TapFactor { get; set; } = 1;

    public void Count(JudgementKind kind)
    {
        counts[(int)kind]++;
        Combo++;
        MissedInARow = 0;
        UpdateResult();
    }

    public void MissNote()
    {
        MissedInARow++;
        Miss();
    }

    public void Miss()
    {
        Misses++;
        Combo = 0;
        UpdateResult();
    }

    public void CountPassed() => Passed++;

    /// <summary>Returns the points for a note once its touch has ended.</summary>
    internal int Points(Note note)
    {
        var points = Bonus(note.Judgement) + (int)rules.Difficulty;
        return note.IsLong
            ? points + (int)MathF.Ceiling(note.HeldLength / GameConfig.DEFAULT_BOX_SIZE - Judge.Tolerance)
            : (int)(TapFactor * (points + 1));
    }

    public void SetScore(long score)
    {
        if (!rules.KeepsScore) return;
        Score = result.score = int.CreateSaturating(score);
    }

    internal int Bonus(JudgementKind kind) => kind switch
    {
        JudgementKind.PERFECT => Combo + 2,
        JudgementKind.GOOD => 2,
        JudgementKind.COOL => 1,
        _ => 0,
    };

    /// <summary>In percent, cut to two decimals; 100 before the first judgement.</summary>
    public float Accuracy => AccuracyHundredths / 100f;

    // Whole numbers, so that 57 of 100 give 57 and not 56.99
    int AccuracyHundredths
    {
        get
        {
            var notes = Perfect + Good + Cool + Bad + Misses;
            return notes == 0 ? 10000 : (int)((4L * Perfect + 3L * Good + 2L * Cool + Bad) * 2500 / notes);
        }
    }

    /// <summary>Percentage of perfect hits among the notes that have passed.</summary>
    public float PerfectPercent => PerfectHundredths / 100f;

    int PerfectHundredths => Passed == 0 ? 0 : (int)Math.Min(10000, Perfect * 10000L / Passed);

    /// <summary>The player's rank in percent, 1 to 99: 5 means among the best 5 percent.</summary>
    public int TopPercent => Math.Clamp((40000 - 4 * AccuracyHundredths - PerfectHundredths) / 200, 1, 99);

    public string RatingFC
    {
        get
        {
            if (Misses >= 10) return "Clear";
            if (Misses > 0) return "SDCB";
            if (Cool + Bad > 0) return "FC";
            if (Good > 0) return "GFC";
            return Perfect > 0 ? "SFC" : "?";
        }
    }

    /// <summary>Writes the current values to the result.</summary>
    internal void UpdateResult()
    {
        result.perfectCount = Perfect;
        result.goodCount = Good;
        result.coolCount = Cool;
        result.missCount = Misses;
        result.accuracy = Accuracy;
        result.topPercent = TopPercent;
    }
}
