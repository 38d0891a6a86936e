using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Play;

// Methods for screens, stage events and buttons. They pass each request on to the piece that handles it.
public partial class GameController
{
    readonly Effect autoPlay = new(Buff.AutoPlay);

    public GameState gameState => Clock.State;
    public bool isPlaying => gameState == GameState.PLAYING;
    public bool isPreparing => gameState == GameState.PREPARING;

    public int score => CurrentRun.Tally.Score;
    public int combo => CurrentRun.Tally.Combo;
    public int missCount => CurrentRun.Tally.Misses;
    public float GetAccuracy() => CurrentRun.Tally.Accuracy;
    public string GetRatingFC() => CurrentRun.Tally.RatingFC;
    public float GetSpeedRate() => CurrentRun.Speed / GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>Starts the count-in. Does nothing while the song is loading or playing, or during a cutscene.</summary>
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
        Listeners.Raise(ref CountInStarted, this);
        StageCamera.Run(StageCamera.ZoomOut(musicController.bpm));
    }

    public void PauseTutorial(bool awaitsTouch) => Clock.PauseTutorial(awaitsTouch);
    public void ResumeTutorial() => Clock.ResumeTutorial();

    /// <summary>Skips this many seconds of the song, notes and music alike.</summary>
    public void SkipTime(float seconds) => Clock.Skip(seconds);

    public void SeekToTime(float time)
    {
        Clock.Jump(time);
        Script.Seek();
    }

    /// <summary>Continues after a loss, with half or all of the health.</summary>
    public void Revival(bool half)
    {
        CurrentRun.Health.Revive(half);
        CurrentRun.Tally.MissedInARow = 0;
        Script.Revive();
        Clock.Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL, Setup.Mode.HasRevivalGrace);
        startGame();
    }

    /// <summary>Continues from a little earlier, and gives the player a lucky star.</summary>
    public void ResumeGameAndGetReward()
    {
        PowerUps.GiveStar();
        Clock.Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
        startGame();
    }

    /// <summary>Runs an action at the song time at which the touch happened, or at once while the song isn't playing.</summary>
    public void InvokeAtTouch(Action action, in Touch touch)
    {
        if (isPlaying) CurrentRun.Schedule(Clock.TimeBefore(SoundSystem.Main.HeardTime - touch.Time), action);
        else action();
    }

    /// <summary>Lets the game play the player's notes from now on. A hold note that it has begun is held to its end.</summary>
    public void AutoPlay() => CurrentRun.Apply(autoPlay);

    /// <summary>Takes health, unless the player is protected.</summary>
    /// <param name="floor">If above 0, the damage can't be fatal: about this much health is left.</param>
    public void DecreaseHP(float amount, int floor) => CurrentRun.Health.TakeDamage(amount, floor);

    /// <summary>Carries out an event of the stage's script.</summary>
    public void HandleEvent(NoteEventItem item) => Script.HandleEvent(item);

    /// <summary>Applies settings that the player has changed while the run was paused.</summary>
    public void ApplySettings()
    {
        Layout.UpdateTapAreaPosition(0.5f);
        LaneFeedback?.SetTapAreaTransparent();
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
