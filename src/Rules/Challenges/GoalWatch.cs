using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Rules.Challenges;

/// <summary>
/// Watches a run, in whatever mode, for the goal of a challenge: it stops the run at the moment at which the goal is out of
/// reach, and keeps what came of it.
/// </summary>
public sealed class GoalWatch(RunSetup setup, Run run, ChallengeAchievement goal)
{
    /// <summary>The run was stopped.</summary>
    public bool IsBroken { get; private set; }

    /// <summary>To be called whenever the run has told something.</summary>
    public void Look()
    {
        if (run.IsOver || !goal.IsBroken(run.Tally.Result)) return;
        IsBroken = true;
        run.Finish(lost: true);
    }

    /// <summary>
    /// Stores what came of the run. Only who has reached the goal has won; but whoever sang the song to its end has done so,
    /// whatever became of the goal.
    /// </summary>
    /// <param name="result">Of the song.</param>
    public void Store(RunResult result)
    {
        var isReached = false;
        Prefs.Together(() =>
        {
            HandOver.CompletePlayResult(setup, run.Tally); // conditions may ask for all of it
            isReached = result == RunResult.WIN && setup.Choice.Counts && AchievementCollection.IsReached(goal, new FinishedGameActivity(run.Tally.Result));
            HandOver.Store(setup, run, result == RunResult.WIN && !isReached ? RunResult.LOSE : result, sung: result);
            if (isReached) goal.MarkPassed();
        });
        Tell(result, isReached);
    }

    void Tell(RunResult result, bool isReached)
    {
        var stop = goal.Stop.id;
        if (isReached) AnalyticsEvents.OnChallengeCollected(stop, goal.id);
        else if (result == RunResult.WIN) AnalyticsEvents.OnBrokeChallengeAtEnd(stop, goal.id);
        else if (result == RunResult.CHALLENGE_BROKEN) AnalyticsEvents.OnBrokeChallengeWhilePlaying(stop, goal.id);
    }
}
