using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Game.Play;

/// <summary>A match has a winner, and neither best scores nor coins.</summary>
public sealed class MatchEnding : Ending
{
    protected override string SceneAfter => SceneNames.SCENE_TWO_RUMBLER_GAME_RESULT;

    protected override void OnEndAnimationsDone() => GoToResultScreen(RunResult.WIN);

    protected override void Store(RunResult result)
    {
        var tally = Controller.CurrentRun.Tally;
        HandOver.CompletePlayResult(tally);
        DataTransaction.Instance.twoRumblerGamePlay = Controller.CurrentRun.Match;
        GameActivityCenter.Instance.PushActivity(new FinishedGameActivity(tally.Result));
    }
}
