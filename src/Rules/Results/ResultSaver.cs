using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Results;

/// <summary>Saves the outcome of a run and gives the player what it has earned.</summary>
public static class ResultSaver
{
    /// <summary>
    /// Saves score, coins, tickets, a cleared week and the rewards for it in one transaction at the end of a run, and keeps the
    /// outcome for the screens that follow.
    /// </summary>
    /// <param name="sung">Result of the song itself, if <paramref name="result"/> depends on another goal.</param>
    /// <param name="dishes">Number of dishes eaten so far.</param>
    public static DataTransaction Save(RunSetup setup, Run run, RunResult result, RunResult? sung = null, int dishes = 0)
    {
        var tally = run.Tally;
        var state = LevelController.ins;
        Prefs.RunTransaction(() =>
        {
            if (run.Match is null) state.AddScore(setup.Choice, tally.Score, postToLeaderboard: result == RunResult.WIN);
            CompletePlayResult(setup, tally);
            tally.Result.isWin = result == RunResult.WIN;
            var outcome = new DataTransaction(result, tally.Result)
            {
                Setup = setup,
                IsSung = (sung ?? result) == RunResult.WIN,
                badCount = tally.Bad,
                ratingFC = tally.RatingFC,
                twoRumblerGamePlay = run.Match,
                totalDisk = dishes,
                currentScore = state.currentScore,
            };
            if (outcome.IsWin && setup.Choice.SavesResults && tally.Score > 0)
            {
                var storyScore = state.GetHighScore(setup.Choice, state.currentScore, "");
                outcome = outcome with
                {
                    IsBest = tally.Score >= state.BestScoreOf(setup.Mode, setup.Song),
                    IsStoryBest = setup.Mode.IsStory && state.currentScore >= storyScore,
                };
            }
            DataTransaction.Instance = run.Match is null && !setup.EarnsOnlyScore ? Reward(outcome, setup, run.Rules) : outcome;
            if (!setup.EarnsOnlyScore) PushActivity(sung ?? result, tally.Result);
        });
        var isInStory = setup.Mode.Id == GameMode.StoryMode && setup.Song.week > 0;
        if (isInStory && setup.Choice.SavesResults && !setup.EarnsOnlyScore)
            state.PostStoryScore?.Invoke(state.GetHighScore(setup.Choice, state.currentScore, ""), tally.Result.topPercent);
        return DataTransaction.Instance;
    }

    static DataTransaction Reward(DataTransaction outcome, RunSetup setup, RunRules rules)
    {
        if (outcome.IsWin && LevelController.ins.IsClearWeek(setup.Choice))
            outcome = outcome with { Week = LevelController.ins.ClearWeek(setup.Choice) };
        if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0 || !rules.KeepsScore) return outcome;
        if (!setup.Choice.SavesResults || setup.Choice.IsPartialSong) return outcome;
        var factor = setup.Mode.MultipliesCoins ? setup.Stage.myPlayer.Chosen?.CoinMultiplier ?? 1 : 1;
        var coins = factor * (outcome.IsWin ? Coins(setup) : 0);
        PlayerDataStore.AddCoin(coins);
        return outcome with
        {
            coinBonus = coins,
            xCoinTimes = factor,
            listGachaItemRewards = outcome.IsWin ? RewardSystem.ins.LuckyDips.GrantTickets() : [],
        };
    }

    /// <summary>Notifies the handlers of player activities at once, so that rewards are saved together with the run.</summary>
    static void PushActivity(RunResult sung, PlayResult play)
    {
        if (sung == RunResult.WIN) GameActivityCenter.Instance.PushActivity(new FinishedGameActivity(play));
        else if (sung == RunResult.LOSE) GameActivityCenter.Instance.PushActivity(new LostGameActivity(play));
        GameActivityCenter.Instance.Step();
    }

    /// <summary>Completes the result with what goals and achievements check at the end of a run.</summary>
    public static void CompletePlayResult(RunSetup setup, Tally tally)
    {
        var result = tally.Result;
        result.gameMode = setup.Mode.Id;
        result.isClearWeek = LevelController.ins.IsClearWeek(setup.Choice);
        result.isTryWeek = setup.Choice.IsTryWeek;
        tally.UpdateResult();
        result.date = Clock.Now;
    }

    /// <summary>Returns the coins for a won run: those of the song, or the default of the mode.</summary>
    public static int Coins(RunSetup setup)
    {
        var bonus = setup.Song.GetCoinBonus(setup.Difficulty);
        if (bonus != -1) return bonus;
        var amounts = setup.Mode.Coins(setup.Choice);
        return amounts[Math.Min((int)setup.Difficulty, amounts.Length - 1)];
    }
}
