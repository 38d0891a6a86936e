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

/// <summary>
/// Loads what the game needs, then lets the player into the hub, or on the very first launch straight into the tutorial song.
/// </summary>
public sealed class HomeController : SceneController
{
    bool isLoadingDone, isEnterPressed;
    string sceneToEnter = SceneNames.SCENE_MODE_SELECT;

    public Label version = null!;

    /// <summary><see cref="waiting"/> is shown while the game is loading, <see cref="greeting"/> otherwise.</summary>
    public Node waiting = null!, greeting = null!;

    public GameIntroController intro = null!;

    /// <summary>True once loading is done and the player hasn't pressed Start yet.</summary>
    public bool AwaitsPress => isLoadingDone && !isEnterPressed;

    /// <summary>Enters the game as soon as it is loaded.</summary>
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
        // A song list that arrives later is used from the next menu on.
        if (PlayerDataStore.isFirstHomeVisit) yield return WaitUntil(() => isOver || isEnterPressed);
        LevelController.ins.RefreshListSong();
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

    /// <summary>Shows an app-open ad if one loads in time and the player hasn't pressed Start yet.</summary>
    IEnumerator Greet()
    {
        var isThere = false;
        if (!AdsManager.AppOpen_LoadAds(Show)) yield break;
        var until = Clock.Seconds + GameConfig.TIME_WAIT_LOAD_APP_OPEN_ADS;
        while (!isThere && Clock.Seconds < until) yield return null;
        while (AdsManager.IsOnScreen) yield return null;

        void Show()
        {
            isThere = true;
            if (this.Exists() && !isLoadingDone && !isEnterPressed) AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: false);
        }
    }

    /// <summary>
    /// Plays the intro film, except on the very first launch, which leads straight into the tutorial. If the player has already
    /// pressed Start, the film is left for another launch.
    /// </summary>
    IEnumerator PlayIntro()
    {
        if (PlayerDataStore.GameLaunchCount < 2 || isEnterPressed) yield break;
        intro.PreloadGameIntro();
        while (intro is { HasGameIntroAvailable: true, IsPreloaded: false } && !isEnterPressed) yield return null;
        if (!isEnterPressed) intro.PlayGameIntro();
    }

    // Reports the game's version to analytics, once after each installation and update.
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
        var until = Clock.Seconds + GameConfig.TIME_WAIT_LOAD_SONG_DATA;
        while (!isThere() && Clock.Seconds < until)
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
        if (PlayerDataStore.GameLaunchCount != 1 || GameConfig.IS_GO_TO_SCENE_GAME_IN_FIRST_TIME != 1) return;
        if (level.listSong.Count == 0) return;
        if (level.GetSong(GameConfig.TUTORIAL_SONG_ID) is { } tutorial)
        {
            level.StartGame(GameMode.FreePlay, tutorial.id, isTryWeek: false);
            PlayerDataStore.isTutorialRun = true;
        }
        sceneToEnter = LevelController.GetSceneGameName();
    }
}
