using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Play;

// What screens, events and buttons ask of a run, passed on to whoever knows it.
public partial class GameController
{
    readonly Effect autoPlay = new(Favour.PlaysItself);

    public GameState gameState => Clock.State;
    public bool isPlaying => gameState == GameState.PLAYING;
    public bool isPreparing => gameState == GameState.PREPARING;

    public int score => CurrentRun.Tally.Score;
    public int combo => CurrentRun.Tally.Combo;
    public int missCount => CurrentRun.Tally.Misses;
    public float GetAccuracy() => CurrentRun.Tally.Accuracy;
    public string GetRatingFC() => CurrentRun.Tally.RatingFC;
    public float GetSpeedRate() => CurrentRun.Speed / GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>Counts in and starts, or goes on after a loss. Nothing happens before the song is loaded, nor while it or the stage plays.</summary>
    public void startGame()
    {
        if (!Loader.IsDone || StageAnimations.IsPlaying || gameState is not (GameState.PREPARING or GameState.PAUSE)) return;
        Clock.Start();
        AnnounceCountIn();
    }

    public void PauseGame() => Clock.Pause();

    public void ResumeGame()
    {
        Clock.Resume();
        AnnounceCountIn();
    }

    void AnnounceCountIn()
    {
        if (!Clock.IsCountingIn) return;
        Listeners.Tell(ref CountInBegins, this);
        StageCamera.Run(StageCamera.StepBack(musicController.bpm));
    }

    public void PauseTutorial(bool awaitsTouch) => Clock.PauseTutorial(awaitsTouch);
    public void ResumeTutorial() => Clock.ResumeTutorial();

    /// <summary>Leaves out so many seconds of the song, notes and music alike.</summary>
    public void SkipTime(float seconds) => Clock.Skip(seconds);

    public void SeekToTime(float time)
    {
        Clock.Jump(time);
        Script.Seek();
    }

    /// <summary>Goes on after a loss, with half or all of the health.</summary>
    public void Revival(bool half)
    {
        CurrentRun.Health.Revive(half);
        CurrentRun.Tally.MissedInARow = 0;
        Script.Revive();
        Clock.Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL, Setup.Mode.SparesRevived);
        startGame();
    }

    /// <summary>Goes on a little earlier, and with a lucky star.</summary>
    public void ResumeGameAndGetReward()
    {
        Help.GiveStar();
        Clock.Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
        startGame();
    }

    /// <summary>Does something at the moment of the song at which a touch came; at once while the song stands still.</summary>
    public void Do(Action what, in Touch touch)
    {
        if (isPlaying) CurrentRun.At(Clock.TimeBefore(SoundSystem.Main.Moment - touch.Time), what);
        else what();
    }

    /// <summary>From now on the player's notes play themselves; a hold that has begun so is held to its end.</summary>
    public void AutoPlay() => CurrentRun.Apply(autoPlay);

    /// <summary>Takes health, but for what keeps it off.</summary>
    /// <param name="floor">Above 0 it never runs out.</param>
    public void DecreaseHP(float amount, int floor) => CurrentRun.Health.Hurt(amount, floor);

    /// <summary>Lets a scripted event happen.</summary>
    public void HandleEvent(NoteEventItem item) => Script.HandleEvent(item);

    /// <summary>The player has changed settings while the run was paused.</summary>
    public void ApplySettings()
    {
        Layout.UpdateTapAreaPosition(0.5f);
        Feedback.SetTapAreaTransparent();
        CurrentRun.Rules.ShowOpponentNotes = Setup.ShowsOpponentNotes;
        Loader.UpdateNoteDelay();
    }

    public void SkipAnimation() => StageAnimations.SkipAnimation();
    public void CheckAndShowRevivalPopup() => Ending.CheckAndShowRevivalPopup();
    public void gameOver() => Ending.gameOver();
    public void GoToHome() => Ending.GoToHome();
    public void NextLevel() => Ending.NextLevel();
    public void ReplayLevel() => Ending.ReplayLevel();
}
