namespace Hitline.Game.Results;

/// <summary>Of a result whose run has told its play already.</summary>
sealed class ToldResultController : GameResultSceneController
{
    protected override void ShowResult() => gGameResult.Active = true;
}
