using Hitline.Base;
using Hitline.Rules.App;
using Hitline.Rules.Play;

namespace Hitline.Rules.Results;

/// <summary>Completes the play record of a run and hands its outcome to the result screen.</summary>
public static class HandOver
{
    public static void FillPlayResult(PlayResult result, Tally tally, GameMode mode, bool isClearWeek, bool isTryWeek)
    {
        (result.gameMode, result.isClearWeek, result.isTryWeek) = (mode, isClearWeek, isTryWeek);
        tally.Write();
        result.date = Clock.Now;
    }

    public static void Fill(DataTransaction outcome, Tally tally, RunResult result)
    {
        tally.Result.isWin = result == RunResult.WIN;
        (outcome.perfectCount, outcome.goodCount, outcome.coolCount, outcome.badCount, outcome.missCount) =
            (tally.Perfect, tally.Good, tally.Cool, tally.Bad, tally.Misses);
        (outcome.gameAccuracy, outcome.topPercent, outcome.ratingFC) = (tally.Accuracy, tally.TopPercent, tally.RatingFC);
        (outcome.matchRecorder, outcome.gameResult) = (tally.Result, result);
    }

    /// <summary>Coins for a run. Practice and runs that the game plays for show earn none.</summary>
    /// <param name="songBonus">What the song gives at this difficulty, or -1 for the usual amount.</param>
    /// <param name="multiplier">Of the player's character.</param>
    public static void GrantCoins(DataTransaction outcome, RunResult result, Difficulty difficulty, bool earns, int songBonus, int multiplier = 1)
    {
        if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0) return;
        outcome.coinBonus = 0;
        if (!earns) return;
        outcome.xCoinTimes = multiplier;
        if (result == RunResult.WIN) outcome.coinBonus = multiplier * (songBonus != -1 ? songBonus : UsualCoins(difficulty));
    }

    public static int UsualCoins(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => GameConfig.NUM_COIN_BONUS_EACH_SONG_EASY,
        Difficulty.hard => GameConfig.NUM_COIN_BONUS_EACH_SONG_HARD,
        Difficulty.hell => GameConfig.NUM_COIN_BONUS_EACH_SONG_HELL,
        _ => GameConfig.NUM_COIN_BONUS_EACH_SONG,
    };

    /// <summary>How many of one gacha item a won song gives; none while the limit leaves no amount to draw.</summary>
    public static int DrawItems(Dice dice) =>
        GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG < 2 ? 0 : dice.Int(1, GameConfig.MAX_NUM_ITEM_BONUS_EACH_SONG);
}
