using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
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

    /// <summary>True once a scene change has begun; further ones are ignored.</summary>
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

    /// <summary>
    /// Calls <paramref name="then"/> once the song can be played from this computer, and downloads it if necessary. If that
    /// fails, the player is told. Must be called before the player pays for a song in any way.
    /// </summary>
    public void WhenDownloaded(Song song, Difficulty difficulty, Action then)
    {
        if (!SceneFlow.CheckAvailable(song, difficulty)) GoBack();
        else if (song.IsLocal(difficulty)) Continue(null);
        else Fetch(onFailed => SceneFlow.Download(song, difficulty, onFailed), Continue);

        void Continue(string? failure)
        {
            if (IsPlayable(song, difficulty)) then();
            else GiveUp(song, difficulty, failure);
        }
    }

    /// <summary>
    /// Calls <paramref name="then"/> once a pack is on this computer, and downloads it if necessary. If that fails, the player is
    /// told.
    /// </summary>
    public void WhenDownloaded(Pack pack, Action then)
    {
        if (pack.IsDownloaded) then();
        else Fetch(onFailed => SceneFlow.Download(pack, onFailed, "Cancel"), failure =>
        {
            if (pack.IsDownloaded) then();
            else if (failure is not null) ToastManager.Show(failure);
        });
    }

    /// <param name="download">Starts the download. Its argument is a callback for reporting an error.</param>
    /// <param name="onEnded">Called at the end with the reported error, or null.</param>
    void Fetch(Func<Action<string>, IEnumerator> download, Action<string?> onEnded)
    {
        if (!isStartLoading) Run(Task());

        IEnumerator Task()
        {
            isStartLoading = true;
            yield return ShowLoadingScreen();
            string? failure = null;
            yield return download(reason => failure = reason);
            CancelSceneChange();
            onEnded(failure);
        }
    }

    IEnumerator LoadSceneTask(string scene)
    {
        isStartLoading = true;
        var load = Scenes.LoadHeld(scene);
        AudioManager2.Instance.PlaySFX("confirmMenu");
        yield return ShowLoadingScreen();
        yield return ActivateAfterAd(load);
    }

    IEnumerator Prepare(SongChoice choice)
    {
        AudioManager2.Instance.PlaySFX("confirmMenu"); // confirms the press
        var (song, difficulty) = (choice.Song, choice.Difficulty);
        var isWhole = song.isIncludeInBuild || song.PackFor(difficulty).IsUpToDate;
        if (isWhole) SongTracks.Preload(song, difficulty); // decoded while the scene changes
        if (!isStartLoading)
        {
            isStartLoading = true;
            yield return ShowLoadingScreen();
        }
        string? failure = null;
        if (!isWhole)
        {
            yield return SceneFlow.Download(song, difficulty, reason => failure = reason);
            SongTracks.Preload(song, difficulty);
        }
        if (IsPlayable(song, difficulty))
        {
            WardrobeDownloads.FetchMissing();
            foreach (var borrowed in BorrowedSongs.For(choice.Mode)) yield return FetchBorrowed(borrowed);
            yield break;
        }
        CancelSceneChange();
        GiveUp(song, difficulty, failure);
    }

    static bool IsPlayable(Song song, Difficulty difficulty) => song.IsLocal(difficulty) && SongTracks.HasFiles(song, difficulty);

    /// <summary>
    /// Downloads the stage or music that the player has borrowed from another song. If that fails, the song keeps its own. If the
    /// player skips the download, the choice remains for the next time.
    /// </summary>
    static IEnumerator FetchBorrowed(CharacterResourceCollection songs)
    {
        if (songs.MissingPack is not { } pack) yield break;
        yield return SceneFlow.Download(pack, reason =>
        {
            ToastManager.Show(reason);
            songs.UseDefault();
        });
    }

    /// <param name="failure">Why the song isn't available; null if the player has cancelled the download.</param>
    void GiveUp(Song song, Difficulty difficulty, string? failure)
    {
        if (song.IsLocal(difficulty)) failure = SceneFlow.SongDamaged;
        if (failure is null) GoBack();
        else SceneFlow.DownloadSongFailPopup(song, failure, GoBack);
    }

    /// <summary>
    /// Called when the requested song isn't available. On a screen with a list of songs, the player just stays there.
    /// </summary>
    protected virtual void GoBack() => AudioManager2.Instance.ResumeMainBgm();

    /// <summary>Cancels a scene change that has begun, and shows the screen as it was before.</summary>
    public void CancelSceneChange()
    {
        SceneLoading.Instance.EndLoading();
        isStartLoading = false;
    }

    IEnumerator ShowLoadingScreen()
    {
        // The waits below need running time, which a pause may have stopped
        GameTime.Scale = 1;
        foreach (var trigger in listTrigger) trigger();
        if (delayTimeBeforeLoading > 0) yield return Wait.For(delayTimeBeforeLoading);
        SceneLoading.Instance.StartLoading();
        yield return Wait.For(GameConfig.ANIM_TIME);
    }

    static IEnumerator ActivateAfterAd(SceneLoad load)
    {
        if (PlayerDataStore.GameLaunchCount < GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS) load.Activate();
        else AdsManager.ContinueAfterAd(isMain: false, load.Activate);
        yield return load;
    }
}
