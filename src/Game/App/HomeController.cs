using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.Story;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Net;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>Waits for what the game needs, then lets the player in: to the hub, at the very first start into a song.</summary>
public sealed class HomeController : SceneController
{
    bool isLoadingDone, isEnterPressed;
    string sceneToEnter = SceneNames.SCENE_MODE_SELECT;

    public Label version = null!;

    /// <summary>Shown while the game waits for something, and otherwise.</summary>
    public Node waiting = null!, greeting = null!;

    public GameIntroController intro = null!;

    /// <summary>Everything is there, and only the player is missing.</summary>
    public bool AwaitsPress => isLoadingDone && !isEnterPressed;

    /// <summary>A press before everything is there counts as soon as it is.</summary>
    public void EnterGame()
    {
        if (isStartLoading || isEnterPressed) return;
        AudioManager2.Instance.PlaySFX("clickText");
        isEnterPressed = true;
        if (isLoadingDone) Enter();
    }

    protected override void OnStart()
    {
        base.OnStart();
        SceneLoading.Instance.EndLoading();
        version.Text = TextTranslator.Translate("version ") + GameConfig.GAME_VERSION_STR;
        Run(StartUp());
    }

    void Enter()
    {
        if (sceneToEnter != SceneNames.SCENE_MODE_SELECT) AudioManager2.Instance.StopBGM();
        LoadScene(sceneToEnter);
    }

    IEnumerator StartUp()
    {
        yield return WaitForSettings();
        var isOver = false;
        SongDataLoaderController.Refresh(() => isOver = true);
        if (PlayerDataStore.isFirstHomeVisit) yield return WaitUntil(() => isOver || isEnterPressed); // what comes later is there with the next menu
        LevelController.ins.RenewListSong();
        if (PlayerDataStore.CountryCode.Value.Length == 0) GeoCountry.GetCurrentGeoCountry(RememberCountry);
        var isFirstVisit = PlayerDataStore.isFirstHomeVisit;
        if (isFirstVisit)
        {
            CountLaunch();
            yield return Greet();
            yield return Consent.Ask();
            AdsManager.Init();
        }
        LogVersion();
        if (isFirstVisit) yield return PlayIntro();
        isLoadingDone = true;
        if (isEnterPressed) Enter();
    }

    /// <summary>An advert may come before everything else, unless it keeps the player waiting.</summary>
    IEnumerator Greet()
    {
        var isThere = false;
        if (!AdsManager.AppOpen_LoadAds(Show)) yield break;
        for (var until = Clock.Seconds + GameConfig.TIME_WAIT_LOAD_APP_OPEN_ADS; !isThere && Clock.Seconds < until;) yield return null;
        while (AdsManager.IsOnScreen) yield return null;

        void Show()
        {
            isThere = true;
            if (this.Exists() && !isLoadingDone && !isEnterPressed) AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: false);
        }
    }

    /// <summary>The very first start leads into the lesson at once. Who has pressed already wants to go on, and may see the film another time.</summary>
    IEnumerator PlayIntro()
    {
        if (PlayerDataStore.GameLaunchCount < 2 || isEnterPressed) yield break;
        intro.PreloadGameIntro();
        while (intro is { HasGameIntroAvailable: true, IsPreloaded: false } && !isEnterPressed) yield return null;
        if (!isEnterPressed) intro.PlayGameIntro();
    }

    // Once after each installation and update.
    static void LogVersion()
    {
        if (PlayerDataStore.VersionLogged == GameConfig.GAME_VERSION_STR) return;
        PlayerDataStore.VersionLogged.Value = GameConfig.GAME_VERSION_STR;
        AnalyticsEvents.OnDesignEvent("Application:Version:" + GameConfig.GAME_VERSION_STR);
    }

    static void RememberCountry(bool isKnown, string code)
    {
        if (isKnown) PlayerDataStore.CountryCode.Value = code;
    }

    IEnumerator WaitForSettings() => WaitUntil(() => RemoteConfig.isLoad);

    IEnumerator WaitUntil(Func<bool> isThere)
    {
        for (var until = Clock.Seconds + GameConfig.TIME_WAIT_LOAD_SONG_DATA; !isThere() && Clock.Seconds < until;)
        {
            (waiting.Active, greeting.Active) = (true, false);
            yield return null;
        }
        (waiting.Active, greeting.Active) = (false, true);
    }

    void CountLaunch()
    {
        PlayerDataStore.isFirstHomeVisit = false;
        PlayerDataStore.GameLaunchCount.Value++;
        var level = LevelController.ins;
        if (PlayerDataStore.GameLaunchCount != 1 || GameConfig.IS_GO_TO_SCENE_GAME_IN_FIRST_TIME != 1 || level.listSong.Count == 0) return;
        if (level.GetSong(GameConfig.TUTORIAL_SONG_ID) is { } tutorial)
        {
            level.StartGame(GameMode.FreePlay, tutorial.id, isTryWeek: false);
            PlayerDataStore.isTutorialRun = true;
        }
        sceneToEnter = LevelController.GetSceneGameName();
    }
}
