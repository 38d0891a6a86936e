using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Flow;

/// <summary>
/// Base class of all scene controllers. Changes scenes behind the loading overlay, and remembers the open sub-screen, so that the
/// player comes back to it.
/// </summary>
public abstract class SceneController : Component
{
    /// <summary>Called when a scene change begins.</summary>
    public List<Action> listTrigger = [];

    public float delayTimeBeforeLoading;

    /// <summary>The sub-screens, which are identified by the names of their nodes.</summary>
    public List<Node> subScenes = [];

    public string currentSubScene { get; private set; } = "";

    /// <summary>True once a scene change or a download has begun; further ones are ignored.</summary>
    public bool isStartLoading { get; protected set; }

    /// <summary>
    /// Whether the screen is ready for reward popups and notices: it has presented its own results and isn't being left.
    /// </summary>
    public virtual bool AllowsNotifications => !isStartLoading;

    /// <summary>
    /// Whether reward popups and notices may appear now: the current screen is ready for them, and so are its sub-screens, which
    /// can start songs themselves; no run or ad is in progress.
    /// </summary>
    public static bool CanShowNotifications =>
        !AdsManager.IsOnScreen
        && !Mode.IsRunScene(Scenes.Active)
        && Scenes.Root.FindAll<SceneController>().All(screen => screen.AllowsNotifications);

    /// <summary>
    /// Distance from the top of the screen at which a notice covers neither singers nor buttons, in pixels; null if there is
    /// none.
    /// </summary>
    public virtual float? NotificationTop => null;

    protected static Saved<string> LastSubScreen => PlayerDataStore.SubScreen(Scenes.Active);

    /// <summary>Called when the scene is ready. Until then, the loading screen covers it.</summary>
    protected override void OnStart()
    {
        OpenSubScreen("");
        SceneLoading.Instance.EndLoading();
    }

    // App-open ads never appear over a song, nor while one is being started.
    protected override void OnPause(bool paused)
    {
        if (paused || Mode.IsRunScene(Scenes.Active)) return;
        if (Scenes.Root.FindAll<SceneController>().Any(screen => screen.isStartLoading)) return; // also a song list of the hub
        AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: true);
    }

    /// <summary>Opens a sub-screen and remembers it. An empty name opens the one that was open last.</summary>
    public virtual void OpenSubScreen(string name)
    {
        if (name.Length == 0) name = LastSubScreen;
        else LastSubScreen.Value = name;
        currentSubScene = name;
        var shown = EnterSubScreen(name);
        foreach (var subScene in subScenes) subScene.Active = subScene == shown;
    }

    /// <summary>Prepares a sub-screen and returns its node; null if there is none with that name.</summary>
    protected virtual Node? EnterSubScreen(string name) => subScenes.Find(subScene => subScene.Name == name);

    /// <summary>Returns to the main screen.</summary>
    public virtual void CloseSubScreen()
    {
        OnCloseSubScreen();
        OpenSubScreen("");
    }

    /// <summary>Returns to the hub, which either contains this screen or is another scene.</summary>
    public virtual void Leave()
    {
        if (Node.Parent?.FindAbove<SceneController>() is { } hub) hub.CloseSubScreen();
        else LoadScene(SceneNames.SCENE_MODE_SELECT);
    }

    /// <summary>Forgets the open sub-screen, so that the main screen is shown next time.</summary>
    public void OnCloseSubScreen() => LastSubScreen.Value = "";

    /// <summary>Changes to another scene. An ad may be shown before it opens.</summary>
    public void LoadScene(string scene)
    {
        if (!isStartLoading) Run(LoadSceneTask(scene));
    }

    public void OpenEvent(string eventId)
    {
        LoadScene(eventId);
        AnalyticsEvents.OnMenuClick("OnClickEvent_" + eventId);
    }

    /// <summary>Makes a song the current one and, if <paramref name="changeScene"/> is set, opens the scene of its run.</summary>
    public IEnumerator PlaySongTask(SongChoice choice, bool changeScene, Action? callback = null)
    {
        yield return Prepare(choice);
        if (!isStartLoading) yield break;
        LevelController.ins.StartGame(choice);
        callback?.Invoke();
        if (!changeScene) yield break;
        var scene = LevelController.GetSceneGameName();
        yield return Scenes.Load(scene);
    }

    /// <summary>Makes a song the current one and opens the scene of its run. An ad may be shown before it opens.</summary>
    public IEnumerator PlaySongAfterAdTask(SongChoice choice, Action callback)
    {
        yield return PlaySongTask(choice, changeScene: false, callback);
        if (isStartLoading) yield return ActivateAfterAd(Scenes.LoadHeld(LevelController.GetSceneGameName()));
    }

    /// <summary>Continues with the next song of a story week.</summary>
    public IEnumerator PlayStorySongTask(SongChoice choice)
    {
        yield return Prepare(choice);
        if (!isStartLoading) yield break;
        LevelController.ins.PrepareStartGame(choice);
        yield return ActivateAfterAd(Scenes.LoadHeld(LevelController.GetSceneGameName()));
    }

    IEnumerator LoadSceneTask(string scene)
    {
        var load = Scenes.LoadHeld(scene);
        AudioManager2.Instance.PlaySFX("confirmMenu");
        yield return ShowLoadingScreen();
        yield return ActivateAfterAd(load);
    }

    IEnumerator Prepare(SongChoice choice)
    {
        AudioManager2.Instance.PlaySFX("confirmMenu"); // confirms the press
        return SongFetcher.Prepare(this, choice);
    }

    /// <summary>
    /// Called when the requested song isn't available. On a screen with a list of songs, the player just stays there.
    /// </summary>
    public virtual void GoBack() => AudioManager2.Instance.ResumeMainBgm();

    /// <summary>Covers the screen when a scene change or a download begins.</summary>
    public IEnumerator ShowLoadingScreen()
    {
        isStartLoading = true;
        // The waits below need running time, which a pause may have stopped
        GameTime.Scale = 1;
        foreach (var trigger in listTrigger) trigger();
        if (delayTimeBeforeLoading > 0) yield return Wait.For(delayTimeBeforeLoading);
        SceneLoading.Instance.StartLoading();
        yield return Wait.For(GameConfig.ANIM_TIME);
    }

    /// <summary>Shows the screen as it was before, instead of changing the scene or after a download.</summary>
    public void CancelSceneChange()
    {
        SceneLoading.Instance.EndLoading();
        isStartLoading = false;
    }

    static IEnumerator ActivateAfterAd(SceneLoad load)
    {
        if (PlayerDataStore.GameLaunchCount < GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS) load.Activate();
        else AdsManager.ContinueAfterAd(isMain: false, load.Activate);
        yield return load;
    }
}
