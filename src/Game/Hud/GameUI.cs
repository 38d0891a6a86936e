using System.Collections;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;

namespace Hitline.Game.Hud;

/// <summary>
/// The HUD of a run: bars, text and buttons. The pause panel and the screens after a loss have classes of their own.
/// </summary>
public class GameUI : Component, IRunScreen
{
    const string BotLine = "BOT PLAY\n{3} | {4} | Speed:x{5:0.#}", PracticeLine = "PRACTICE MODE\n{3} | {4} | Speed:x{5:0.#}";

    /// <summary>Line height relative to the font size, for two lines and for three, which must fit into the same space.</summary>
    const float TwoLines = 1.4f, ThreeLines = 1.13f;

    readonly InfoText info = new(Screen.Landscape ? " | " : "\n");
    bool hasNewScore, hasNewHealth, isAutoPlay;
    float maxHealth;
    string autoPlayLine = "";

    public required GameController controller { get; init; }
    public required HealthBar healthBar { get; init; }
    public required MusicTimeBar timeBar { get; init; }
    public required FpsCounter fpsCounter { get; init; }
    public required Label textInfo { get; init; }
    public required CountIn countIn { get; init; }
    public required Node buttonPause { get; init; }
    public required Node gButtonSkip { get; init; }
    public required Node gButtonSkipTutorial { get; init; }
    /// <summary>A column below the bars for what a mode adds, such as its goal and the buttons of skills.</summary>
    public required Node underBars { get; init; }

    // Set later, because they need this object
    public PauseGameUI pause { get; set; } = null!;
    public GameOverFlow GameOverFlow { get; set; } = null!;

    /// <summary>The text with song, score and accuracy, which has a numbered placeholder for each value.</summary>
    public string InfoFormat { get; set; } = "{3} | {4} | Speed:x{5:0.#}{6}Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
    /// <summary>Whether the mode uses health and time.</summary>
    public bool HasBars { get; set; } = true;
    /// <summary>Whether the player has chosen a health bar, which is then used on every stage.</summary>
    public bool HasCustomBar { get; init; }
    /// <summary>What the health bar shows; null for the run's health.</summary>
    public Health? ShownHealth { get; set; }

    /// <summary>True once the player has chosen a way out; nothing else counts any more.</summary>
    public bool IsLeaving { get; private set; }

    public bool CanBePaused => !IsLeaving && !controller.isStartLoading && !controller.IsOver && !AdsManager.IsOnScreen;

    bool CanSkipTutorial => !controller.IsOver && controller.Setup.HasLesson;

    /// <summary>The character that sings for the player.</summary>
    public Character? Player => controller.mapData.CurrentMyPlayer.OrNull();

    protected override void OnCreate()
    {
        controller.OnUpdateAccuracy += OnNewScore;
        controller.OnUpdateHealthBar += OnNewHealth;
        controller.CountInStarted += StartGameCount;
        ApplySetting();
    }

    protected override void OnStart()
    {
        gButtonSkipTutorial.Active = CanSkipTutorial;
        UpdatePauseButton();
        if (ShownHealth is null) ApplyBarSkins(controller.Setup.Stage);
        ApplyCountDownSkin(controller.Setup.Stage);
        healthBar.Init(ShownHealth ?? controller.CurrentRun.Health);
        controller.mapData.SingersChanged += ShowSingers;
        ShowSingers();
        controller.musicController.AddRange([healthBar.myIcon.Node, healthBar.opIcon.Node, timeBar.wings.Node]);
        UpdateScoreInfo();
        if (controller.CurrentRun.Rules.TwoPlayers) return; // helping only one of two players would be unfair
        SkillItemController.AddAll(this);
        LuckyStars.AddTo(this);
    }

    /// <summary>Uses the bars of the stage, if it has any.</summary>
    void ApplyBarSkins(StageRecord stage)
    {
        if (stage.healthBar.Length > 0 && !HasCustomBar) healthBar.ApplySkin(stage.healthBar);
        if (stage.timeBar.Length > 0) timeBar.ApplySkin(stage.timeBar);
    }

    void ApplyCountDownSkin(StageRecord stage)
    {
        if (SelectedCosmetics.Instance.CountDownPage != SelectedCosmetics.DefaultCountDown) return;
        var page = stage.countDown.Length > 0 ? stage.countDown : SelectedCosmetics.DefaultCountDown;
        countIn.ApplySkin(page, stage.countDownSounds);
    }

    // Updates the display once per frame, however much has happened. After a loss the health bar waits until the cause has been
    // shown.
    protected override void OnLateFrame()
    {
        if (hasNewScore || isAutoPlay != controller.CurrentRun.Has(Buff.AutoPlay)) UpdateScoreInfo();
        hasNewScore = false;
        hasNewHealth |= maxHealth != controller.CurrentRun.Health.Max;
        if (!hasNewHealth || controller.IsOver) return;
        ShowSingers(); // another character of a side may have sung
        healthBar.UpdateBar();
        hasNewHealth = false;
        maxHealth = controller.CurrentRun.Health.Max;
    }

    protected override void OnPause(bool paused)
    {
        if (!paused || AdsManager.IsOnScreen) return;
        var awaitsReturn = Get<AdBannerRewardController>()?.AwaitsReturn == true;
        if (!awaitsReturn) pause.Open();
    }

    protected override void OnDestroy()
    {
        controller.OnUpdateAccuracy -= OnNewScore;
        controller.OnUpdateHealthBar -= OnNewHealth;
        controller.CountInStarted -= StartGameCount;
        AdsManager.showBannerView(); // the run may have hidden it
    }

    void OnNewScore() => hasNewScore = true;

    void OnNewHealth(float health) => hasNewHealth = true;

    void ShowSingers() => healthBar.ShowSingers(controller.mapData.CurrentMyPlayer, controller.mapData.CurrentOpPlayer);

    // Display

    /// <summary>Shows and hides the parts of the HUD according to the player's settings.</summary>
    public void ApplySetting()
    {
        var hasRoom = !controller.StageAnimations.IsPlaying; // stage animations are shown without the HUD
        healthBar.Node.Active = hasRoom && HasBars && SettingController.IsShowHUD;
        // In a match the text would only describe one of the players
        textInfo.Node.Active = hasRoom && SettingController.IsShowHUD && !controller.Setup.Mode.TwoPlayers;
        timeBar.Node.Active = hasRoom && HasBars && SettingController.IsShowSongLengthStatus;
        fpsCounter.ShowFPS(SettingController.IsShowFPSStatus);
        hasNewScore = true; // the language may have changed
        autoPlayLine = $"<color=#FFC23D>{TextTranslator.Translate("AUTO PLAY")}</color>\n";
    }

    /// <summary>Updates the text with song, score and accuracy.</summary>
    public void UpdateScoreInfo()
    {
        var setup = controller.Setup;
        isAutoPlay = controller.CurrentRun.Has(Buff.AutoPlay);
        var isPractice = setup.Mode.IsPractice;
        var isBotPlay = setup.Choice.isBotPlay;
        var showsAutoPlay = isAutoPlay && !isBotPlay && !isPractice;
        var format = isPractice ? PracticeLine : InfoFormat;
        if (isBotPlay) format = BotLine;
        info.Parse(TextTranslator.Translate(format), showsAutoPlay ? autoPlayLine : "");
        textInfo.LineHeight = showsAutoPlay ? ThreeLines : TwoLines;
        info.Write(textInfo, new(
            Score: setup.PreviousScore + controller.score,
            Misses: controller.missCount,
            Accuracy: controller.GetAccuracy(),
            Singer: setup.Music.singer,
            Song: setup.Music.songName,
            Speed: controller.GetSpeedRate(),
            Rating: TextTranslator.Translate(controller.GetRatingFC())));
    }

    /// <summary>Starts the count-in in the song's tempo.</summary>
    public void StartGameCount()
    {
        countIn.Play(60f / Math.Max(1, controller.musicController.bpm));
        AdsManager.hideBannerView(force: !controller.Layout.HasRoomForBanner);
    }

    /// <summary>Shows a hint at the bottom of the screen until the player has followed it once.</summary>
    public void ShowHint(string english)
    {
        var hint = Node.Plate("hint", "toast").Sized(900, 100).Bottom(40);
        hint.Caption(english, 38, Theme.Cream, Align.Center).Node.Stretch(left: 40, bottom: 8, right: 40, top: 8);
        controller.RunEventRaised += HideHint;

        void HideHint(RunEvent runEvent)
        {
            var hasHit = runEvent is { Type: RunEventType.Hit, Side: Side.Player };
            if (hasHit || runEvent.Type == RunEventType.Died) hint.Active = false;
        }
    }

    public void UpdatePauseButton() => buttonPause.Active = !PlayerDataStore.isTutorialRun && !controller.CurrentRun.IsOver;

    /// <summary>Hides the HUD while an animation of the stage plays, which the player can skip.</summary>
    public void StartAnimation()
    {
        gButtonSkipTutorial.Active = CanSkipTutorial;
        gButtonSkip.Active = !CanSkipTutorial; // one skip button is enough
        underBars.Active = healthBar.Node.Active = timeBar.Node.Active = textInfo.Node.Active = false;
        if (controller.CurrentRun.IsOver) controller.Feedback.Field.Active = false;
        else controller.LaneFeedback?.ShowTapAreas(false);
        UpdatePauseButton();
    }

    public void EndAnimation()
    {
        HideSkipButton();
        if (controller.CurrentRun.IsOver) return; // only the result is still to be shown
        underBars.Active = true;
        gButtonSkipTutorial.Active = CanSkipTutorial;
        ApplySetting();
        controller.LaneFeedback?.ShowTapAreas(true);
    }

    public void HideSkipButton() => gButtonSkip.Active = false;

    // After a loss

    public void PreGameOver(Action onFinish)
    {
        UpdatePauseButton();
        Get<PreGameOverController>()!.PreGameOver(onFinish);
    }

    public void ShowGameOverScreen(Animator? animator) => GameOverFlow.ShowGameOverScreen(animator);

    public void ShowReplayScreen() => GameOverFlow.ShowReplayScreen();

    /// <summary>Hides the HUD and the notes, to make room for the screens after the run.</summary>
    public void HideHud(bool keepsText)
    {
        underBars.Active = healthBar.Node.Active = timeBar.Node.Active = controller.Feedback.Field.Active = false;
        textInfo.Node.Active &= keepsText;
    }

    public void ShowHud()
    {
        underBars.Active = controller.Feedback.Field.Active = true;
        ApplySetting();
    }

    // Leaving

    /// <summary>Handles Escape: pauses the song, or continues on the screens that follow it.</summary>
    public void GoBack()
    {
        if (!controller.CurrentRun.IsOver) pause.Open();
        else if (controller.StageAnimations.IsPlaying) controller.SkipAnimation();
        else if (GameOverFlow.gGameOver.Node.Active) GameOverFlow.gGameOver.OnClickNextBtn();
    }

    public void SkipTutorial()
    {
        if (!CanBePaused) return;
        IsLeaving = true;
        controller.PauseGame();
        controller.Ending.SkipLesson();
    }

    /// <summary>Leaves for the menu, or to play the song again. Only the first call counts.</summary>
    public void Leave(bool again)
    {
        if (IsLeaving) return;
        IsLeaving = true;
        GameTime.Scale = 1; // the game may be paused
        Run(LeaveTask(again));
    }

    IEnumerator LeaveTask(bool again)
    {
        AudioManager2.Instance.StopBGM();
        yield return Wait.For(GameConfig.ANIM_TIME);
        if (again) controller.ReplayLevel();
        else controller.GoToHome();
    }
}
