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

/// <summary>What lies over a running song: bars, text and buttons. The pause and what follows a loss are pieces of their own.</summary>
public class GameUI : Component, IRunScreen
{
    const string BotLine = "BOT PLAY\n{3} | {4} | Speed:x{5:0.#}", PracticeLine = "PRACTICE MODE\n{3} | {4} | Speed:x{5:0.#}";

    /// <summary>Distance of the lines as a share of their size; three must fit in, too.</summary>
    const float TwoLines = 1.4f, ThreeLines = 1.13f;

    readonly InfoText info = new(Screen.Landscape ? " | " : "\n");
    bool hasNewScore, hasNewHealth, isAutoPlay;
    float mostHealth;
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
    /// <summary>What a mode adds, one under the other below the bars: its goal, buttons of skills.</summary>
    public required Node underBars { get; init; }

    // They know this screen, so that they are built after it
    public PauseGameUI pause { get; set; } = null!;
    public AfterLoss AfterLoss { get; set; } = null!;

    /// <summary>What it tells, with a gap for each value.</summary>
    public string Line { get; set; } = "{3} | {4} | Speed:x{5:0.#}{6}Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
    /// <summary>Health and time mean something.</summary>
    public bool HasBars { get; set; } = true;
    /// <summary>The player wants a bar of health other than the usual one, on every stage.</summary>
    public bool HasChosenBar { get; init; }
    /// <summary>What the bar shows in place of the run's health.</summary>
    public Health? ShownHealth { get; set; }

    /// <summary>The player has chosen a way out; nothing else counts any more.</summary>
    public bool IsLeaving { get; private set; }

    public bool CanBePaused => !IsLeaving && !controller.isStartLoading && !controller.IsOver && !AdsManager.IsOnScreen;

    bool CanSkipTutorial => !controller.IsOver && controller.Setup.HasLesson;

    /// <summary>Who sings for the player.</summary>
    public Character? Player => controller.mapData.CurrentMyPlayer.OrNone();

    protected override void OnCreate()
    {
        controller.OnUpdateAccuracy += OnNewScore;
        controller.OnUpdateHealthBar += OnNewHealth;
        controller.CountInBegins += StartGameCount;
        ApplySetting();
    }

    protected override void OnStart()
    {
        gButtonSkipTutorial.Active = CanSkipTutorial;
        OfferPause();
        if (ShownHealth is null) WearBars(controller.Setup.Stage);
        WearCountDown(controller.Setup.Stage);
        healthBar.Init(ShownHealth ?? controller.CurrentRun.Health);
        controller.mapData.SingersChanged += ShowSingers;
        ShowSingers();
        controller.musicController.AddRange([healthBar.myIcon.Node, healthBar.opIcon.Node, timeBar.wings.Node]);
        UpdateScoreInfo();
        if (controller.CurrentRun.Rules.TwoPlayers) return; // help for one of two is unfair
        SkillItemController.PlaceAll(this);
        LuckyStars.Place(this);
    }

    /// <summary>The stage may have bars of its own.</summary>
    void WearBars(StageRecord stage)
    {
        if (stage.healthBar.Length > 0 && !HasChosenBar) healthBar.Wear(stage.healthBar);
        if (stage.timeBar.Length > 0) timeBar.Wear(stage.timeBar);
    }

    void WearCountDown(StageRecord stage)
    {
        if (SelectedCosmetics.Instance.CountDownPage != SelectedCosmetics.UsualCountDown) return;
        countIn.Wear(stage.countDown.Length > 0 ? stage.countDown : SelectedCosmetics.UsualCountDown, stage.countDownSounds);
    }

    // However much happened in the frame, it is shown once. A bar that has run out falls after the loss was seen.
    protected override void OnLateFrame()
    {
        if (hasNewScore || isAutoPlay != controller.CurrentRun.Has(Favour.PlaysItself)) UpdateScoreInfo();
        hasNewScore = false;
        hasNewHealth |= mostHealth != controller.CurrentRun.Health.Max;
        if (!hasNewHealth || controller.IsOver) return;
        ShowSingers(); // another one of a side may have sung
        healthBar.UpdateBar();
        (hasNewHealth, mostHealth) = (false, controller.CurrentRun.Health.Max);
    }

    protected override void OnPause(bool paused)
    {
        if (paused && !AdsManager.IsOnScreen && Get<AdBannerRewardController>() is not { AwaitsReturn: true }) pause.Open();
    }

    protected override void OnDestroy()
    {
        controller.OnUpdateAccuracy -= OnNewScore;
        controller.OnUpdateHealthBar -= OnNewHealth;
        controller.CountInBegins -= StartGameCount;
        AdsManager.showBannerView(); // the run may have hidden it
    }

    void OnNewScore() => hasNewScore = true;

    void OnNewHealth(float share) => hasNewHealth = true;

    void ShowSingers() => healthBar.ShowSingers(controller.mapData.CurrentMyPlayer, controller.mapData.CurrentOpPlayer);

    // What the run shows

    /// <summary>Hides what the player doesn't want to see.</summary>
    public void ApplySetting()
    {
        var hasRoom = !controller.StageAnimations.IsPlaying; // only they are seen then
        healthBar.Node.Active = hasRoom && HasBars && SettingController.IsShowHUD;
        textInfo.Node.Active = hasRoom && SettingController.IsShowHUD && !controller.Setup.Mode.TwoPlayers; // it tells of one
        timeBar.Node.Active = hasRoom && HasBars && SettingController.IsShowSongLengthStatus;
        fpsCounter.ShowFPS(SettingController.IsShowFPSStatus);
        hasNewScore = true; // perhaps in another language
        autoPlayLine = $"<color=#FFC23D>{TextTranslator.Translate("AUTO PLAY")}</color>\n";
    }

    /// <summary>Writes song, score and accuracy anew.</summary>
    public void UpdateScoreInfo()
    {
        var setup = controller.Setup;
        isAutoPlay = controller.CurrentRun.Has(Favour.PlaysItself);
        var (isPractice, tellsSo) = (setup.Mode.IsPractice, isAutoPlay && !setup.Choice.isBotPlay && !setup.Mode.IsPractice);
        var line = TextTranslator.Translate(
            setup.Choice.isBotPlay ? BotLine : isPractice ? PracticeLine : Line);
        info.Read(line, tellsSo ? autoPlayLine : "");
        textInfo.LineHeight = tellsSo ? ThreeLines : TwoLines;
        info.Write(textInfo, new(
            setup.ScoreBefore + controller.score, controller.missCount, controller.GetAccuracy(),
            setup.Music.singer, setup.Music.songName, controller.GetSpeedRate(), TextTranslator.Translate(controller.GetRatingFC())));
    }

    /// <summary>Ready, set, go, in the song's tempo.</summary>
    public void StartGameCount()
    {
        countIn.Play(60f / Math.Max(1, controller.musicController.bpm));
        AdsManager.hideBannerView(force: !controller.Layout.HasRoomForBanner);
    }

    /// <summary>Tells at the foot of the screen what there is to do, until the player has done it once.</summary>
    public void Hint(string english)
    {
        var hint = Node.Plate("hint", "toast").Sized(900, 100).Bottom(40);
        hint.Words(english, 38, Look.Cream, Align.Center).Node.Stretch(left: 40, bottom: 8, right: 40, top: 8);
        controller.Happened += told => hint.Active &= told is not ({ What: What.Hit, Side: Side.Player } or { What: What.Died });
    }

    public void OfferPause() => buttonPause.Active = !PlayerDataStore.isTutorialRun && !controller.CurrentRun.IsOver;

    /// <summary>A scene of the stage plays: only it is seen, and it can be skipped.</summary>
    public void StartAnimation()
    {
        (gButtonSkipTutorial.Active, gButtonSkip.Active) = (CanSkipTutorial, !CanSkipTutorial); // one says enough
        underBars.Active = healthBar.Node.Active = timeBar.Node.Active = textInfo.Node.Active = false;
        if (controller.CurrentRun.IsOver) controller.Feedback.Field.Active = false;
        else controller.Feedback.ShowTapAreas(false);
        OfferPause();
    }

    public void EndAnimation()
    {
        HideSkipButton();
        if (controller.CurrentRun.IsOver) return; // only its outcome is still to be shown
        underBars.Active = true;
        gButtonSkipTutorial.Active = CanSkipTutorial;
        ApplySetting();
        controller.Feedback.ShowTapAreas(true);
    }

    public void HideSkipButton() => gButtonSkip.Active = false;

    // What follows a loss

    public void PreGameOver(Action onFinish)
    {
        OfferPause();
        Get<PreGameOverController>()!.PreGameOver(onFinish);
    }

    public void ShowGameOverScreen(Animator? animator) => AfterLoss.ShowGameOverScreen(animator);

    public void ShowReplayScreen() => AfterLoss.ShowReplayScreen();

    /// <summary>Makes room for what follows the run.</summary>
    public void HideRun(bool keepsText)
    {
        underBars.Active = healthBar.Node.Active = timeBar.Node.Active = controller.Feedback.Field.Active = false;
        textInfo.Node.Active &= keepsText;
    }

    public void ShowRun()
    {
        underBars.Active = controller.Feedback.Field.Active = true;
        ApplySetting();
    }

    // Ways out

    /// <summary>Escape pauses the song, and leads on from what follows it.</summary>
    public void GoBack()
    {
        if (!controller.CurrentRun.IsOver) pause.Open();
        else if (controller.StageAnimations.IsPlaying) controller.SkipAnimation();
        else if (AfterLoss.gGameOver.Node.Active) AfterLoss.gGameOver.OnClickNextBtn();
    }

    public void SkipTutorial()
    {
        if (!CanBePaused) return;
        IsLeaving = true;
        controller.PauseGame();
        controller.Ending.SkipLesson();
    }

    /// <summary>Leaves for the menu, or to play the song again. The first way chosen counts.</summary>
    public void Leave(bool again)
    {
        if (IsLeaving) return;
        IsLeaving = true;
        GameTime.Scale = 1; // a pause ends with its song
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
