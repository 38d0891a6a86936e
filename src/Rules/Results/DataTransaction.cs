using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Results;

/// <summary>What came of a play. It is there as soon as the song is over, all of it has been stored, and screens only show it.</summary>
public sealed record DataTransaction(RunResult gameResult, PlayResult matchRecorder)
{
    static DataTransaction? last;

    /// <summary>Of the last play.</summary>
    public static DataTransaction Instance
    {
        get => last ??= InitDataForTestCase();
        set => last = value;
    }

    public static void Reset() => last = null;

    /// <summary>Gives a result screen that was opened without a play something to show.</summary>
    static DataTransaction InitDataForTestCase() =>
        new(RunResult.LOSE, new() { difficulty = Difficulty.normal, date = Clock.Now, week = 1, weekId = "1", songId = "1" });

    public bool IsWin => gameResult == RunResult.WIN;

    /// <summary>The song was sung to its end, whatever else was asked for.</summary>
    public bool IsSung { get; init; } = gameResult == RunResult.WIN;

    /// <summary>What was played; none without a play.</summary>
    public RunSetup? Setup { get; init; }

    public int badCount { get; init; }

    /// <summary>Rating of the run: "SFC", "GFC", "FC", "SDCB", "Clear" or "?".</summary>
    public string ratingFC { get; init; } = "";

    /// <summary>Points of all songs that were sung in one go with this one.</summary>
    public int currentScore { get; init; }

    /// <summary>No try at the song brought more points, lost ones included; nor did any at the story.</summary>
    public bool IsBest { get; init; }
    public bool IsStoryBest { get; init; }

    /// <summary>Coins of the run, already added to the player's.</summary>
    public int coinBonus { get; init; }
    /// <summary>The character's multiplier that coinBonus includes.</summary>
    public int xCoinTimes { get; init; } = 1;
    /// <summary>Tickets of the run, already given to the player.</summary>
    public IReadOnlyList<GachaItemData> listGachaItemRewards { get; init; } = [];

    /// <summary>The week of the story that was cleared with it.</summary>
    public ClearedWeek? Week { get; init; }

    /// <summary>Of a match of two players.</summary>
    public RumblerMatchResult? twoRumblerGamePlay { get; init; }

    /// <summary>Dishes eaten in the food mode.</summary>
    public int totalDisk { get; init; }
}
