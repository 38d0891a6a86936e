namespace Hitline.Game.Results;

/// <summary>Of a result that has nothing to tell: its run has told all, or nobody counts plays there.</summary>
sealed class ToldResultController : GameResultSceneController
{
    protected override void ShowResult() => gGameResult.Active = true;
}
