using Hitline.Game.Play;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>Also ends a run when its goal can no longer be reached. Challenges have their own result screen.</summary>
sealed class ChallengeEnding : Ending
{
    public GoalWatch Watch => field ??= new(Controller.Setup, Controller.CurrentRun, ChallengeRoadMap.Instance.Playing);

    protected override string ResultSceneName => SceneNames.SCENE_CHALLENGE_GAME_RESULT;

    /// <summary>If the goal can no longer be reached, shows why and then the result, without an offer to continue.</summary>
    public override void PreGameOver()
    {
        if (!Watch.IsBroken)
        {
            base.PreGameOver();
            return;
        }
        End(RunResult.CHALLENGE_BROKEN);
        Controller.gameUI!.PreGameOver(() => GoToResultScreen(RunResult.CHALLENGE_BROKEN));
    }

    protected override void SaveResult(RunResult result) => Watch.Save(result);
}
