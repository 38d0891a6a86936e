using Hitline.Engine;
using Hitline.Rules.App;
using Hitline.Rules.Play;
using Hitline.Rules.Results;

namespace Hitline.Game.Play;

/// <summary>What follows a run: revival or loss, the result and its screen, and all ways out of the scene.</summary>
public class Ending : RunPiece
{
    /// <summary>The song has been played to its end.</summary>
    public virtual void EndSong()
    {
        LevelController.ins.AddScore(Controller.score, postToLeaderboard: true);
        GoToResultScreen(RunResult.WIN);
    }

    /// <summary>Health is gone: shows why, then the loss.</summary>
    public virtual void PreGameOver()
    {
        if (PreGameOverController.Instance.OrNone() is { } sequence) sequence.PreGameOver(ShowGameOver);
        else ShowGameOver();
    }

    public virtual void ShowGameOver()
    {
        if (Controller.gameUI.OrNone() is { } ui) ui.ShowGameOverScreen();
        else CheckAndShowRevivalPopup();
    }

    /// <summary>Offers to go on, as often as a run allows.</summary>
    public virtual void CheckAndShowRevivalPopup()
    {
        var level = LevelController.ins;
        var mayGoOn = level.IsPracticeMode() || level.numRevival < GameConfig.NUMBER_REVIVAL_TIME;
        if (mayGoOn && Controller.gameUI.OrNone() is { } ui) ui.ShowReplayScreen();
        else gameOver();
    }

    /// <summary>Gives the run up as lost.</summary>
    public virtual void gameOver()
    {
        LevelController.ins.AddScore(Controller.score, postToLeaderboard: false);
        GoToResultScreen(RunResult.LOSE);
    }

    public virtual void GoToResultScreen(RunResult result)
    {
        HandOver.Store(Controller.CurrentRun, result);
        Controller.TellFinished();
        Scenes.Load(SceneNames.SCENE_GAME_RESULT);
    }

    public virtual void GoToHome() => Scenes.Load(SceneNames.SCENE_MODE_SELECT);

    /// <summary>Begins to build the scene of the next run behind this one.</summary>
    public virtual void StartLoadNextLevel() { }

    public virtual void ReplayLevel()
    {
        LevelController.ins.ReplaySong();
        Scenes.Load(LevelController.GetSceneGameName());
    }
}
