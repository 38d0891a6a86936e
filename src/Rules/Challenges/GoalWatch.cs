using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Rules.Challenges;

/// <summary>Stops a run as soon as the goal of a challenge is out of reach, and stores the outcome. Works in any mode.</summary>
public sealed class GoalWatch(RunSetup setup, Run run, ChallengeAchievement goal)
{
    /// <summary>Whether the run was stopped because the goal was out of reach.</summary>
    public bool IsBroken { get; private set; }

    /// <summary>Checks the goal. To be called after every event of the run.</summary>
    public void Check()
    {
        if (run.IsOver || !goal.IsBroken(run.Tally.Result)) return;
        IsBroken = true;
        run.Finish(lost: true);
    }

    /// <summary>
    /// Stores the outcome of the run. It is won only if the goal was reached, but a song played to its end counts as finished.
    /// </summary>
    /// <param name="result">The result of the song, regardless of the goal.</param>
    public void Save(RunResult result)
    {
        var isReached = false;
        Prefs.RunTransaction(() =>
        {
            ResultSaver.CompletePlayResult(setup, run.Tally); // conditions may depend on any part of the result
            var counts = result == RunResult.WIN && setup.Choice.SavesResults;
            isReached = counts && AchievementCollection.IsReached(goal, new FinishedGameActivity(run.Tally.Result));
            var outcome = result == RunResult.WIN && !isReached ? RunResult.LOSE : result;
            ResultSaver.Save(setup, run, outcome, sung: result);
            if (isReached) goal.MarkPassed();
        });
        ReportToAnalytics(result, isReached);
    }

    void ReportToAnalytics(RunResult result, bool isReached)
    {
        var stop = goal.Stop.id;
        if (isReached) AnalyticsEvents.OnChallengeCollected(stop, goal.id);
        else if (result == RunResult.WIN) AnalyticsEvents.OnBrokeChallengeAtEnd(stop, goal.id);
        else if (result == RunResult.CHALLENGE_BROKEN) AnalyticsEvents.OnBrokeChallengeWhilePlaying(stop, goal.id);
    }
}
