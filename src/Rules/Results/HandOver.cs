using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Results;

/// <summary>Gives the player what a play has earned.</summary>
public static class HandOver
{
    /// <summary>
    /// At the end of a play, whatever screens follow: saves points, coins, tickets, a cleared week and the awards for it
    /// together, and keeps the outcome for the screens.
    /// </summary>
    /// <param name="sung">What became of the song itself, where something else is asked for.</param>
    /// <param name="dishes">Eaten so far.</param>
    public static DataTransaction Store(RunSetup setup, Run run, RunResult result, RunResult? sung = null, int dishes = 0)
    {
        var (tally, state) = (run.Tally, LevelController.ins);
        Prefs.Together(() =>
        {
            if (run.Match is null) state.AddScore(setup.Choice, tally.Score, postToLeaderboard: result == RunResult.WIN);
            CompletePlayResult(setup, tally);
            tally.Result.isWin = result == RunResult.WIN;
            var outcome = new DataTransaction(result, tally.Result)
            {
                Setup = setup, IsSung = (sung ?? result) == RunResult.WIN, badCount = tally.Bad, ratingFC = tally.RatingFC, twoRumblerGamePlay = run.Match, totalDisk = dishes,
                currentScore = state.currentScore,
            };
            if (outcome.IsWin && setup.Choice.Counts && tally.Score > 0) outcome = outcome with
            {
                IsBest = tally.Score >= state.BestOf(setup.Mode, setup.Song),
                IsStoryBest = setup.Mode.IsStory && state.currentScore >= state.GetHighScore(setup.Choice, state.currentScore, ""),
            };
            DataTransaction.Instance = run.Match is null && !setup.OnlyScores ? Pay(outcome, setup, run.Rules) : outcome;
            if (!setup.OnlyScores) Tell(sung ?? result, tally.Result);
        });
        if (setup is { OnlyScores: false, Choice.Counts: true, Mode.Id: GameMode.StoryMode, Song.week: > 0 })
            state.PostStoryScore?.Invoke(state.GetHighScore(setup.Choice, state.currentScore, ""), tally.Result.topPercent);
        return DataTransaction.Instance;
    }

    static DataTransaction Pay(DataTransaction outcome, RunSetup setup, RunRules rules)
    {
        if (outcome.IsWin && LevelController.ins.IsClearWeek(setup.Choice)) outcome = outcome with { Week = LevelController.ins.ClearWeek(setup.Choice) };
        if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0 || !rules.KeepsScore || !setup.Choice.Counts || setup.Choice.IsPart) return outcome;
        var factor = setup.Mode.MultipliesCoins ? setup.Stage.myPlayer.Chosen?.CoinMultiplier ?? 1 : 1;
        var coins = factor * (outcome.IsWin ? Coins(setup) : 0);
        PlayerDataStore.AddCoin(coins);
        return outcome with { coinBonus = coins, xCoinTimes = factor, listGachaItemRewards = outcome.IsWin ? RewardSystem.ins.Dips.GrantTickets() : [] };
    }

    /// <summary>Whoever counts plays hears of it at once, so that what it brings is saved with it.</summary>
    static void Tell(RunResult sung, PlayResult play)
    {
        if (sung == RunResult.WIN) GameActivityCenter.Instance.PushActivity(new FinishedGameActivity(play));
        else if (sung == RunResult.LOSE) GameActivityCenter.Instance.PushActivity(new LostGameActivity(play));
        GameActivityCenter.Instance.Step();
    }

    /// <summary>What goals and achievements read at the end of a play.</summary>
    public static void CompletePlayResult(RunSetup setup, Tally tally)
    {
        var result = tally.Result;
        (result.gameMode, result.isClearWeek, result.isTryWeek) = (setup.Mode.Id, LevelController.ins.IsClearWeek(setup.Choice), setup.Choice.IsTryWeek);
        tally.Write();
        result.date = Clock.Now;
    }

    /// <summary>For a won run: what the song gives, or the usual amount of the mode.</summary>
    public static int Coins(RunSetup setup)
    {
        if (setup.Song.GetCoinBonus(setup.Difficulty) is var own and not -1) return own;
        var amounts = setup.Mode.Coins(setup.Choice);
        return amounts[Math.Min((int)setup.Difficulty, amounts.Length - 1)];
    }
}
