using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Results;

/// <summary>Hands what came of a run to the result screen, and the player what it earned.</summary>
public static class HandOver
{
    /// <summary>
    /// At the end of a run, whatever screens follow: completes the play record, fills <see cref="DataTransaction"/>, and
    /// saves score, coins and a cleared week together.
    /// </summary>
    /// <param name="coinMultiplier">Of the player's character.</param>
    public static void Store(Run run, RunResult result, int coinMultiplier = 1) => Prefs.Together(() =>
    {
        var (outcome, state) = (DataTransaction.Instance, LevelController.ins);
        state.AddScore(run.Tally.Score, postToLeaderboard: result == RunResult.WIN);
        CompletePlayResult(run.Tally);
        run.Tally.Result.isWin = result == RunResult.WIN;
        Fill(outcome, run.Tally, result);
        if (outcome.IsWin && state.IsClearWeek()) state.ClearWeek();
        if (GameConfig.IS_COIN_SYSTEM_ENABLED != 0) Pay(outcome, run.Rules, coinMultiplier);
    });

    static void Pay(DataTransaction outcome, RunRules rules, int coinMultiplier)
    {
        (outcome.coinBonus, outcome.listGachaItemRewards) = (0, []);
        if (!rules.KeepsScore) return;
        outcome.xCoinTimes = LevelController.ins.Mode.MultipliesCoins ? coinMultiplier : 1;
        outcome.coinBonus = outcome.xCoinTimes * Coins(outcome.gameResult, LevelController.ins.GetCurrentSong(), rules.Difficulty);
        PlayerDataStore.AddCoin(outcome.coinBonus);
        if (outcome.IsWin) outcome.listGachaItemRewards = RewardSystem.ins.Dips.GrantTickets();
    }

    /// <summary>What goals and achievements read at the end of a play.</summary>
    public static void CompletePlayResult(Tally tally)
    {
        var (result, state) = (tally.Result, LevelController.ins);
        (result.gameMode, result.isClearWeek, result.isTryWeek) = (state.gameMode, state.IsClearWeek(), state.IsTryWeek);
        tally.Write();
        result.date = Clock.Now;
    }

    static void Fill(DataTransaction outcome, Tally tally, RunResult result)
    {
        (outcome.perfectCount, outcome.goodCount, outcome.coolCount, outcome.badCount, outcome.missCount) =
            (tally.Perfect, tally.Good, tally.Cool, tally.Bad, tally.Misses);
        (outcome.gameAccuracy, outcome.topPercent, outcome.ratingFC) = (tally.Accuracy, tally.TopPercent, tally.RatingFC);
        (outcome.matchRecorder, outcome.gameResult) = (tally.Result, result);
    }

    /// <summary>Only won runs pay: what the song gives, or the usual amount of the mode.</summary>
    public static int Coins(RunResult result, Song? song, Difficulty difficulty) => result != RunResult.WIN ? 0
        : song?.GetCoinBonus(difficulty) is { } own and not -1 ? own : LevelController.ins.Mode.CoinsFor(difficulty);
}
