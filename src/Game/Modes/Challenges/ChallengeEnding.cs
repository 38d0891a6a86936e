using Hitline.Game.Play;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>The run also ends when its goal is out of reach, and has a result of its own.</summary>
sealed class ChallengeEnding : Ending
{
    public GoalWatch Watch => field ??= new(Controller.Setup, Controller.CurrentRun, ChallengeRoadMap.Instance.Playing);

    protected override string SceneAfter => SceneNames.SCENE_CHALLENGE_GAME_RESULT;

    /// <summary>A goal that broke is no lost song: it shows what broke it, and then the result.</summary>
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

    protected override void Store(RunResult result) => Watch.Store(result);
}
