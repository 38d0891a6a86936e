using Hitline.Engine;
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

/// <summary>What follows a run: revival or loss, the result and its screen, and all ways out of the scene.</summary>
public class Ending : RunPiece
{
    /// <summary>Templates of the boxes that say farewell to a newcomer.</summary>
    public const string TutorialWon = "maps/TutorialWinDialogCanvas", TutorialLost = "maps/TutorialLoseDialogCanvas";
    /// <summary>The one that offers help to players whose sound comes late.</summary>
    public const string LateSound = "maps/TutorialAdjustLatencyAudioCanvas";

    bool hasEnded;

    /// <summary>The song has been played to its end.</summary>
    public void EndSong()
    {
        if (!End(RunResult.WIN)) return;
        AnalyticsEvents.OnProgressionComplete(Controller.Loader.ProgressionName, Controller.score);
        Controller.StageCamera.FocusCharacter(null);
        PlayAfter(Controller.mapData.listEndAnimation, withTales: Controller.Setup.Mode.IsStory, OnEndAnimationsDone);
    }

    /// <summary>Begins the song anew without its lesson, which never comes again. The very first leads into the hub.</summary>
    public void SkipLesson()
    {
        PlayerDataStore.IsLessonSkipped.Value = true;
        if (Controller.Setup.IsFirstLesson) GoToHome();
        else ReplayLevel();
    }

    protected virtual void OnEndAnimationsDone()
    {
        if (LeaveTutorial(TutorialWon)) return;
        if (MayHearLate())
        {
            PlayerDataStore.IsLatencyDialogShown.Value = true;
            Say(LateSound, GoOn);
        }
        else GoOn();

        void GoOn()
        {
            if (Controller.Setup.Mode is { IsStory: true } or { IsPractice: true }) ShowWinResult();
            else AdsManager.GoOnAfterAdvert(isMain: true, ShowWinResult);
        }
    }

    /// <summary>Time to offer a check of the sound: once, and only to who listens by wireless headphones.</summary>
    bool MayHearLate() => SettingController.CurrentAudioOutputDeviceSelected == SettingController.Headphones
        && !PlayerDataStore.IsLatencyDialogShown && Controller.Setup is { IsTutorial: false, Mode.OffersSoundCheck: true }
        && !Controller.StageAnimations.IsLeftOut;

    /// <summary>Health is gone: shows why, then the loss.</summary>
    public virtual void PreGameOver()
    {
        AnalyticsEvents.OnProgressionFail(Controller.Loader.ProgressionName, Controller.score);
        if (Controller.gameUI is { } ui) ui.PreGameOver(StartLoseSequence);
        else StartLoseSequence();
    }

    void StartLoseSequence()
    {
        Controller.StageCamera.FocusCharacter(null);
        PlayAfter(Controller.mapData.listLoseAnimation, withTales: Controller.Setup.HasTalk, ShowGameOver);
    }

    void PlayAfter(List<Node> animations, bool withTales, Action whenDone) => Controller.StageAnimations.Play(
        withTales ? animations : StageAnimations.WithoutTales(animations), Controller.Setup.Stage.backgroundMusicEnd, whenDone);

    protected virtual void ShowGameOver()
    {
        if (LeaveTutorial(TutorialLost)) return;
        if (Controller.gameUI is { } ui) ui.ShowGameOverScreen(Controller.mapData.animCustomGameOver);
        else CheckAndShowRevivalPopup();
    }

    /// <summary>A loss needn't be the end, as often as a run allows.</summary>
    public bool MayGoOn => Controller.Setup.Mode.IsPractice || Controller.CurrentRun.Health.numRevival < GameConfig.NUMBER_REVIVAL_TIME;

    /// <summary>Offers to go on, if that may be.</summary>
    public void CheckAndShowRevivalPopup()
    {
        if (MayGoOn && Controller.gameUI is { } ui) ui.ShowReplayScreen();
        else gameOver();
    }

    /// <summary>Gives the run up as lost.</summary>
    public void gameOver()
    {
        if (!hasEnded) GoToResultScreen(RunResult.LOSE);
    }

    /// <summary>It counts as lost, whichever way the player leaves.</summary>
    public void CountLoss() => End(RunResult.LOSE);

    public void GoToResultScreen(RunResult result)
    {
        End(result);
        Controller.TellFinished();
        Scenes.Load(SceneAfter);
    }

    protected virtual string SceneAfter => SceneNames.SCENE_GAME_RESULT;

    /// <summary>To the screen on which the song was chosen.</summary>
    public virtual void GoToHome()
    {
        Controller.PauseGame();
        PlayerDataStore.isTutorialRun = false;
        Controller.LoadScene(Controller.Setup.Mode.List());
    }

    /// <summary>Leaves the song for the next one of the list; without one for the screen on which songs are chosen.</summary>
    public void NextLevel()
    {
        Controller.PauseGame();
        LoadSong(LevelController.ins.NextSong());
    }

    /// <summary>Plays a lost song again. Who breaks off and begins anew plays the whole week, if it is one.</summary>
    public void ReplayLevel()
    {
        Controller.PauseGame();
        LoadSong(hasEnded ? LevelController.ins.TryAgain() : LevelController.ins.ReplaySong());
    }

    void LoadSong(Song? song)
    {
        if (song is null) GoToHome();
        else Controller.WhenHere(song, LevelController.ins.Choice.Difficulty, () => Controller.LoadScene(LevelController.GetSceneGameName()));
    }

    void ShowWinResult() => GoToResultScreen(RunResult.WIN);

    /// <summary>What came of the run counts once, and at once: no animation, advert or screen stands between it and the player.</summary>
    protected bool End(RunResult result)
    {
        if (hasEnded) return false;
        hasEnded = true;
        Store(result);
        return true;
    }

    protected virtual void Store(RunResult result) => HandOver.Store(Controller.Setup, Controller.CurrentRun, result);

    /// <summary>The very first song leads into the hub, however it went, after a kind word.</summary>
    bool LeaveTutorial(string farewell)
    {
        if (!PlayerDataStore.isTutorialRun) return false;
        PlayerDataStore.isTutorialRun = false;
        Say(farewell, () => Controller.LoadScene(SceneNames.SCENE_MODE_SELECT));
        return true;
    }

    static void Say(string box, Action onEnd) => Resources.Find<Node>(box)!.Copy(Scenes.Root).Find<Dialog>()!.Load(onEnd: onEnd);
}
