using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Ends a match between two players, which has a winner but brings neither best scores nor coins.</summary>
public sealed class TwoPlayersEnding : Ending
{
    protected override string ResultSceneName => SceneNames.SCENE_TWO_RUMBLER_GAME_RESULT;

    protected override void OnEndAnimationsDone() => GoToResultScreen(RunResult.WIN);
}
