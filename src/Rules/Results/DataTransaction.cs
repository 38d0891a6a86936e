using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Results;

/// <summary>The outcome of a run. It exists as soon as the song is over and everything is saved; screens only show it.</summary>
public sealed record DataTransaction(RunResult gameResult, PlayResult matchRecorder)
{
    static DataTransaction? last;

    /// <summary>The outcome of the last run.</summary>
    public static DataTransaction Instance
    {
        get => last ??= InitDataForTestCase();
        set => last = value;
    }

    public static void Reset() => last = null;

    /// <summary>Creates an outcome for a result screen that was opened without a run.</summary>
    static DataTransaction InitDataForTestCase() =>
        new(RunResult.LOSE, new() { difficulty = Difficulty.normal, date = Clock.Now, week = 1, weekId = "1", songId = "1" });

    public bool IsWin => gameResult == RunResult.WIN;

    /// <summary>Whether the song was played to its end, even if another goal wasn't reached.</summary>
    public bool IsSung { get; init; } = gameResult == RunResult.WIN;

    /// <summary>What was played; null if there was no run.</summary>
    public RunSetup? Setup { get; init; }

    public int badCount { get; init; }

    /// <summary>Rating of the run: "SFC", "GFC", "FC", "SDCB", "Clear" or "?".</summary>
    public string ratingFC { get; init; } = "";

    /// <summary>Total score of this song and those played in a row before it.</summary>
    public int currentScore { get; init; }

    /// <summary>
    /// Whether no run of the song, even a lost one, scored higher before. <see cref="IsStoryBest"/> is the same for the story.
    /// </summary>
    public bool IsBest { get; init; }
    public bool IsStoryBest { get; init; }

    /// <summary>Coins earned with the run, already added to the player's.</summary>
    public int coinBonus { get; init; }
    /// <summary>The character's multiplier, already included in <see cref="coinBonus"/>.</summary>
    public int xCoinTimes { get; init; } = 1;
    /// <summary>Tickets earned with the run, already added to the player's.</summary>
    public IReadOnlyList<GachaItemData> listGachaItemRewards { get; init; } = [];

    /// <summary>The story week that was cleared with the run; null for none.</summary>
    public ClearedWeek? Week { get; init; }

    /// <summary>Result of a match of two players; null for other runs.</summary>
    public RumblerMatchResult? twoRumblerGamePlay { get; init; }

    /// <summary>Number of dishes eaten in the food mode.</summary>
    public int totalDisk { get; init; }
}
