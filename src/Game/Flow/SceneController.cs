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
/// Base of the controller of every scene: changes scenes behind the loading overlay, and remembers which sub-screen is
/// open, so that the player comes back to it.
/// </summary>
public abstract class SceneController : Component
{
    /// <summary>Fired when a scene change begins.</summary>
    public List<Action> listTrigger = [];

    public float delayTimeBeforeLoading;

    /// <summary>The sub-screens, by the names of their objects.</summary>
    public List<Node> subScenes = [];

    public string currentSubScene { get; private set; } = "";

    /// <summary>A scene change has begun; further ones are ignored.</summary>
    public bool isStartLoading { get; protected set; }

    /// <summary>What the player has won may be told now: the screen has told its own things, and nobody is leaving it.</summary>
    public virtual bool IsOpenForNews => !isStartLoading;

    /// <summary>News may come over the present screen: it is open for them, and nobody sings there or watches an advert.</summary>
    public static bool TakesNews => !AdsManager.IsOnScreen && !Mode.IsRunScene(Scenes.Active) && Scenes.Root.Find<SceneController>() is not { IsOpenForNews: false };

    /// <summary>Pixels from the upper edge to where a notice hides neither singers nor buttons; none where it would.</summary>
    public virtual float? RoomForNotices => null;

    protected static Saved<string> OpenLast => PlayerDataStore.SubScreen(Scenes.Active);

    protected override void OnStart() => OpenSubScreen("");

    // Nothing lies over a song, nor over its beginning.
    protected override void OnPause(bool paused)
    {
        if (!paused && !isStartLoading && !Mode.IsRunScene(Scenes.Active)) AdsManager.AppOpen_ShowAdIfAvailable(checkInterval: true);
    }

    /// <summary>Opens a sub-screen and remembers it; the empty name stands for the one that was open last.</summary>
    public virtual void OpenSubScreen(string name)
    {
        if (name.Length == 0) name = OpenLast;
        else OpenLast.Value = name;
        currentSubScene = name;
        var shown = EnterSubScreen(name);
        foreach (var subScene in subScenes) subScene.Active = subScene == shown;
    }

    /// <summary>Gets ready for a sub-screen and answers its object; none when there is no such one.</summary>
    protected virtual Node? EnterSubScreen(string name) => subScenes.Find(subScene => subScene.Name == name);

    /// <summary>Back to the main screen.</summary>
    public virtual void CloseSubScreen()
    {
        OnCloseSubScreen();
        OpenSubScreen("");
    }

    /// <summary>Back to the hub, which may hold the screen or be another scene.</summary>
    public virtual void Leave()
    {
        if (isStartLoading) return; // hidden, it would never end
        if (Node.Parent?.FindAbove<SceneController>() is { } hub) hub.CloseSubScreen();
        else LoadScene(SceneNames.SCENE_MODE_SELECT);
    }

    /// <summary>The next opening without a name shows the main screen.</summary>
    public void OnCloseSubScreen() => OpenLast.Value = "";

    /// <summary>Leaves for another scene; an advert may come between.</summary>
    public void LoadScene(string scene)
    {
        if (!isStartLoading) Run(LoadSceneTask(scene));
    }

    public void OpenEvent(string eventId)
    {
        LoadScene(eventId);
        AnalyticsEvents.OnMenuClick("OnClickEvent_" + eventId);
    }

    /// <summary>Makes a song the current one and, if asked to, opens the scene of its run.</summary>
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

    /// <summary>Makes a song the current one and opens the scene of its run; an advert may come between.</summary>
    public IEnumerator PlaySongAfterAdvertTask(SongChoice choice, Action callback)
    {
        yield return PlaySongTask(choice, changeScene: false, callback);
        if (isStartLoading) yield return LetInAfterAdvert(Scenes.LoadHeld(LevelController.GetSceneGameName()));
    }

    /// <summary>Goes on with the next song of a story week.</summary>
    public IEnumerator PlayStorySongTask(SongChoice choice)
    {
        yield return Prepare(choice);
        if (!isStartLoading) yield break;
        LevelController.ins.PrepareStartGame(choice);
        yield return LetInAfterAdvert(Scenes.LoadHeld(LevelController.GetSceneGameName()));
    }

    /// <summary>
    /// Goes on as soon as the song can be played from this computer; the player is told when it can't be had. Whoever takes
    /// something for a song asks here first.
    /// </summary>
    public void WhenHere(Song song, Difficulty difficulty, Action then)
    {
        if (!SceneFlow.IsThere(song, difficulty)) GoBack();
        else if (song.IsHere(difficulty)) GoOn(null);
        else Fetch(tell => SceneFlow.Download(song, difficulty, tell), GoOn);

        void GoOn(string? trouble)
        {
            if (IsPlayable(song, difficulty)) then();
            else GiveUp(song, difficulty, trouble);
        }
    }

    /// <summary>Goes on as soon as a pack is on this computer; the player is told when it can't be had.</summary>
    public void WhenHere(Pack pack, Action then)
    {
        if (pack.IsHere) then();
        else Fetch(tell => SceneFlow.Download(pack, tell, "Cancel"), trouble =>
        {
            if (pack.IsHere) then();
            else if (trouble is not null) ToastManager.Say(trouble);
        });
    }

    /// <param name="download">Is given what to tell its trouble to.</param>
    /// <param name="over">Is told that trouble.</param>
    void Fetch(Func<Action<string>, IEnumerator> download, Action<string?> over)
    {
        if (!isStartLoading) Run(Task());

        IEnumerator Task()
        {
            isStartLoading = true;
            yield return Cover();
            string? trouble = null;
            yield return download(why => trouble = why);
            DropStart();
            over(trouble);
        }
    }

    IEnumerator LoadSceneTask(string scene)
    {
        isStartLoading = true;
        var load = Scenes.LoadHeld(scene);
        AudioManager2.Instance.PlaySFX("confirmMenu");
        yield return Cover();
        yield return LetInAfterAdvert(load);
    }

    IEnumerator Prepare(SongChoice choice)
    {
        AudioManager2.Instance.PlaySFX("confirmMenu"); // answers the press
        var (song, difficulty) = (choice.Song, choice.Difficulty);
        var isWhole = song.isIncludeInBuild || song.PackFor(difficulty).IsNewest;
        if (isWhole) SongTracks.Choose(song, difficulty); // decoded while the scene changes
        if (!isStartLoading)
        {
            isStartLoading = true;
            yield return Cover();
        }
        string? trouble = null;
        if (!isWhole)
        {
            yield return SceneFlow.Download(song, difficulty, why => trouble = why);
            SongTracks.Choose(song, difficulty);
        }
        if (IsPlayable(song, difficulty))
        {
            WardrobeDownloads.FetchMissing();
            foreach (var borrowed in BorrowedSongs.For(choice.Mode)) yield return FetchBorrowed(borrowed);
            yield break;
        }
        DropStart();
        GiveUp(song, difficulty, trouble);
    }

    static bool IsPlayable(Song song, Difficulty difficulty) => song.IsHere(difficulty) && SongTracks.AreWhole(song, difficulty);

    /// <summary>Without the stage or the music that it was to borrow the song keeps its own. Who only didn't want to wait can borrow it the next time.</summary>
    static IEnumerator FetchBorrowed(CharacterResourceCollection songs)
    {
        if (songs.Missing is not { } pack) yield break;
        yield return SceneFlow.Download(pack, why =>
        {
            ToastManager.Say(why);
            songs.UseDefault();
        });
    }

    /// <param name="trouble">Why it can't be had; none when the player didn't want to wait.</param>
    void GiveUp(Song song, Difficulty difficulty, string? trouble)
    {
        if (song.IsHere(difficulty)) trouble = SceneFlow.Damaged;
        if (trouble is null) GoBack();
        else SceneFlow.DownloadSongFailPopup(song, trouble, GoBack);
    }

    /// <summary>The song that was to follow can't be had. Where songs are chosen, the player chooses another one.</summary>
    protected virtual void GoBack() => AudioManager2.Instance.ResumeMainBgm();

    /// <summary>Nothing comes of a scene change that has begun: the screen is as before the press.</summary>
    public void DropStart()
    {
        SceneLoading.Instance.EndLoading();
        isStartLoading = false;
    }

    IEnumerator Cover()
    {
        GameTime.Scale = 1; // who leaves a paused song doesn't wait for it
        foreach (var trigger in listTrigger) trigger();
        if (delayTimeBeforeLoading > 0) yield return Wait.For(delayTimeBeforeLoading);
        SceneLoading.Instance.StartLoading();
        yield return Wait.For(GameConfig.ANIM_TIME);
    }

    static IEnumerator LetInAfterAdvert(SceneLoad load)
    {
        if (PlayerDataStore.GameLaunchCount < GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS) load.LetIn();
        else AdsManager.GoOnAfterAdvert(isMain: false, load.LetIn);
        yield return load;
    }
}
