using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Results;

/// <summary>
/// Carries the outcome of a run to the screen that shows it. Each run overwrites only what its mode fills, so a
/// screen reads only that.
/// </summary>
public sealed class DataTransaction
{
    public static DataTransaction Instance { get; private set; } = new();

    public float gameAccuracy;
    public int topPercent;
    public int perfectCount, goodCount, coolCount, badCount, missCount;
    /// <summary>Rating of the run: "SFC", "GFC", "FC", "SDCB", "Clear" or "?".</summary>
    public string ratingFC = "";
    public RunResult gameResult = RunResult.LOSE;
    public PlayResult? matchRecorder;
    /// <summary>Where the run took place, with everyone who stood there.</summary>
    public StageRecord? stage;
    /// <summary>Coins of the run, already added to the player's.</summary>
    public int coinBonus;
    /// <summary>The character's multiplier that coinBonus includes.</summary>
    public int xCoinTimes = 1;
    /// <summary>Tickets of the run, already given to the player.</summary>
    public List<GachaItemData> listGachaItemRewards = [];
    /// <summary>Of a match of two players.</summary>
    public RumblerMatchResult? twoRumblerGamePlay;
    /// <summary>Dishes eaten in the food mode.</summary>
    public int totalDisk;

    public bool IsWin => gameResult == RunResult.WIN;

    public int TotalNote => perfectCount + goodCount + coolCount + badCount + missCount;

    /// <summary>No run has filled the record yet.</summary>
    public bool IsDefault =>
        gameAccuracy == 0 && topPercent == 0 && TotalNote == 0 && ratingFC == "" && gameResult == RunResult.LOSE
        && coinBonus == 0 && xCoinTimes == 1;

    public static void Reset() => Instance = new();

    /// <summary>Gives a result screen that was opened without a run something to show.</summary>
    public void InitDataForTestCase()
    {
        gameAccuracy = topPercent = perfectCount = goodCount = coolCount = badCount = missCount = coinBonus = 0;
        (gameResult, ratingFC, xCoinTimes) = (RunResult.LOSE, "", 1);
        matchRecorder = new() { difficulty = Difficulty.normal, date = Clock.Now, week = 1, weekId = "1", songId = "1" };
        LevelController.ins.currentScore = matchRecorder.score;
    }
}
