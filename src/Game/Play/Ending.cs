using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Story;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Play;

/// <summary>Handles what follows a run: revival or loss, the result and its screen, and every way out of the scene.</summary>
public class Ending : RunPiece
{
    /// <summary>Resource names of the dialogs that end the very first song.</summary>
    public const string TutorialWon = "maps/TutorialWinDialogCanvas", TutorialLost = "maps/TutorialLoseDialogCanvas";
    /// <summary>Resource name of the dialog that offers help with audio latency.</summary>
    public const string LatencyHelp = "maps/TutorialAdjustLatencyAudioCanvas";

    bool hasEnded;

    /// <summary>Ends the run as won: the song has been played to its end.</summary>
    public void EndSong()
    {
        if (!End(RunResult.WIN)) return;
        AnalyticsEvents.OnProgressionComplete(Controller.Loader.ProgressionName, Controller.score);
        Controller.StageCamera.FocusCharacter(null);
        PlayEndAnimations(Controller.mapData.listEndAnimation, withStory: Controller.Setup.Mode.IsStory, OnEndAnimationsDone);
    }

    /// <summary>Skips the lesson for good and restarts the song. In the very first song, opens the hub instead.</summary>
    public void SkipLesson()
    {
        PlayerDataStore.IsLessonSkipped.Value = true;
        if (Controller.Setup.IsFirstLesson) GoToHome();
        else ReplayLevel();
    }

    protected virtual void OnEndAnimationsDone()
    {
        if (LeaveTutorial(TutorialWon)) return;
        if (ShouldOfferSoundCheck())
        {
            PlayerDataStore.IsLatencyDialogShown.Value = true;
            ShowDialog(LatencyHelp, Continue);
        }
        else Continue();

        void Continue()
        {
            var mode = Controller.Setup.Mode;
            if (mode.IsStory || mode.IsPractice) ShowWinResult();
            else AdsManager.ContinueAfterAd(isMain: true, ShowWinResult);
        }
    }

    /// <summary>Whether to offer the latency check: once, and only to players who use wireless headphones.</summary>
    bool ShouldOfferSoundCheck() =>
        SettingController.CurrentAudioOutputDeviceSelected == SettingController.Headphones
        && !PlayerDataStore.IsLatencyDialogShown
        && Controller.Setup is { IsTutorial: false, Mode.OffersSoundCheck: true }
        && !Controller.StageAnimations.IsSkipped;

    /// <summary>Called when health has run out: shows what cost the last of it, then the loss.</summary>
    public virtual void PreGameOver()
    {
        AnalyticsEvents.OnProgressionFail(Controller.Loader.ProgressionName, Controller.score);
        if (Controller.gameUI is { } ui) ui.PreGameOver(StartLoseSequence);
        else StartLoseSequence();
    }

    void StartLoseSequence()
    {
        Controller.StageCamera.FocusCharacter(null);
        PlayEndAnimations(Controller.mapData.listLoseAnimation, withStory: Controller.Setup.HasDialogue, ShowGameOver);
    }

    void PlayEndAnimations(List<Node> animations, bool withStory, Action onDone)
    {
        var shown = withStory ? animations : StageAnimations.WithoutStory(animations);
        Controller.StageAnimations.Play(shown, Controller.Setup.Stage.backgroundMusicEnd, onDone);
    }

    protected virtual void ShowGameOver()
    {
        if (LeaveTutorial(TutorialLost)) return;
        if (Controller.gameUI is { } ui) ui.ShowGameOverScreen(Controller.mapData.animCustomGameOver);
        else CheckAndShowRevivalPopup();
    }

    /// <summary>Whether the player may continue after a loss. Outside practice mode, revivals are limited.</summary>
    public bool CanRevive =>
        Controller.Setup.Mode.IsPractice || Controller.CurrentRun.Health.numRevival < GameConfig.NUMBER_REVIVAL_TIME;

    /// <summary>Offers a revival if one is allowed; otherwise ends the run as lost.</summary>
    public void CheckAndShowRevivalPopup()
    {
        if (CanRevive && Controller.gameUI is { } ui) ui.ShowReplayScreen();
        else gameOver();
    }

    /// <summary>Ends the run as lost and opens the result screen.</summary>
    public void gameOver()
    {
        if (!hasEnded) GoToResultScreen(RunResult.LOSE);
    }

    /// <summary>Counts the run as lost when the player leaves after a loss, also by quitting the game.</summary>
    public void RecordLoss() => End(RunResult.LOSE);

    public void GoToResultScreen(RunResult result)
    {
        End(result);
        Controller.RaiseFinished();
        Scenes.Load(ResultSceneName);
    }

    protected virtual string ResultSceneName => SceneNames.SCENE_GAME_RESULT;

    /// <summary>Returns to the screen on which the song was chosen.</summary>
    public virtual void GoToHome()
    {
        Controller.PauseGame();
        PlayerDataStore.isTutorialRun = false;
        Controller.LoadScene(Controller.Setup.Mode.List());
    }

    /// <summary>Plays the next song of the list; after the last one, returns to the song selection.</summary>
    public void NextLevel()
    {
        Controller.PauseGame();
        LoadSong(LevelController.ins.NextSong());
    }

    /// <summary>Retries a song that has ended. A song in progress restarts its whole week, if it belongs to one.</summary>
    public void ReplayLevel()
    {
        Controller.PauseGame();
        LoadSong(hasEnded ? LevelController.ins.TryAgain() : LevelController.ins.ReplaySong());
    }

    void LoadSong(Song? song)
    {
        if (song is null)
        {
            GoToHome();
            return;
        }
        SongFetcher.WhenDownloaded(Controller, song, LevelController.ins.Choice.Difficulty,
            () => Controller.LoadScene(LevelController.GetSceneGameName()));
    }

    void ShowWinResult() => GoToResultScreen(RunResult.WIN);

    /// <summary>Saves the result once, before an animation, ad or screen can lose it. Returns false if already saved.</summary>
    protected bool End(RunResult result)
    {
        if (hasEnded) return false;
        hasEnded = true;
        SaveResult(result);
        return true;
    }

    protected virtual void SaveResult(RunResult result) => ResultSaver.Save(Controller.Setup, Controller.CurrentRun, result);

    /// <summary>Ends the very first song, won or lost, with a farewell and the hub. Returns false for other songs.</summary>
    bool LeaveTutorial(string dialog)
    {
        if (!PlayerDataStore.isTutorialRun) return false;
        PlayerDataStore.isTutorialRun = false;
        ShowDialog(dialog, () => Controller.LoadScene(SceneNames.SCENE_MODE_SELECT));
        return true;
    }

    static void ShowDialog(string box, Action onEnd) =>
        Resources.Find<Node>(box)!.Copy(Scenes.Root).Find<Dialog>()!.Load(onEnd: onEnd);
}
