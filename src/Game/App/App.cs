using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Achievements;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Leaderboards;
using Hitline.Game.Modes;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.App;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>Starts the game and sets up everything that has to exist before the first scene.</summary>
public static class App
{
    /// <summary>Starts the game with the given scene, or else with the home screen. The folders must be open already.</summary>
    /// <exception cref="FormatException">There is no such scene.</exception>
    public static void Start(LocalSettings settings, string? scene = null)
    {
        Web.PostToMainThread = Loop.Post;
        CachedDownloads.TryAll(FileStore.DeleteUnfinished);
        RemoteConfig.Start(settings);
        SettingController.SettingDefaultLanguage();
        SettingController.ApplyLanguage();
        LevelController.ins.Load();
        LevelController.ins.PostSongScore = SongLeaderboard.PostScore;
        LevelController.ins.PostStoryScore = (score, topPercent) =>
            GameModeLeaderboard.Of(GameMode.StoryMode).PostScore(score, topPercent);

        Loop.FrameBegins += SettingController.ApplyLanguage;
        Loop.FrameBegins += RemoteConfig.Step;
        Loop.FrameBegins += () => GameActivityCenter.Instance.Step();
        Loop.FrameBegins += Prefs.Tick;
        Loop.FrameBegins += AdsManager.Resume; // replaces expired ads even if the player stays on one screen
        FileDownloader.PackDownloaded += ReloadContent;
        Scenes.Loaded += _ => Prefs.Save();
        Scenes.Loaded += new SaveWarning().OnSceneLoaded;
        Scenes.Loaded += name => Log.Info($"SCENE LOADED: {name}, Single");
        Scenes.Unloaded += name => Log.Info($"SCENE UNLOADED: {name}");

        ContentSounds.Register();
        GameScenes.Register();
        if (scene is not null && !Scenes.Has(scene))
            throw new FormatException($"There is no scene '{scene}'; use one of: {string.Join(", ", Scenes.Names)}");
        Scenes.Fallback = SceneNames.SCENE_MODE_SELECT;
        _ = AudioManager2.Instance;
        new Node("keys", Scenes.Persistent).Add<KeyFocus>();
        var rewards = RewardReceivedPopup.Build(Scenes.Persistent);
        var notices = AchievementNotificationController.Build(Scenes.Persistent, rewards,
            nameOf: mode => PlayMode.Of(mode)?.Button?.Caption ?? "");
        GameActivityCenter.Instance.Register(
            new AchievementEventHandler(mode => PlayMode.Of(mode)?.IsOffered == true, notices.Show));
        Scenes.Loaded += name =>
        {
            if (name == SceneNames.SCENE_HOME) notices.Clear(); // shown again only after "Clear all data"
        };
        AdsManager.Start(HouseAds.Create());
        if (scene is not null && scene != SceneNames.SCENE_HOME) AdsManager.Init(); // otherwise the home screen does this
        Scenes.Load(scene ?? SceneNames.SCENE_HOME);
    }

    /// <summary>
    /// Drops everything cached from an older version of a pack that has just been downloaded, as the two versions may not fit
    /// together.
    /// </summary>
    static void ReloadContent(Pack pack)
    {
        Atlas.Invalidate(IsInPack);
        Resources.Invalidate(IsInPack);
        Cast.Invalidate(IsInPack);
        Portrait.Invalidate();

        bool IsInPack(string name) => PackedKind.HasId(name, pack.Id);
    }

    /// <summary>
    /// Called when the player closes the game. Records a loss that is still on screen, and grants the reward of an ad that
    /// has been watched long enough.
    /// </summary>
    public static void Close()
    {
        if (GameController.THIS is { CurrentRun.IsLost: true } lost) lost.Ending.RecordLoss();
        if (Scenes.Persistent.Find<AdPage>() is { IsWatched: true } ad) ad.Leave();
    }

    /// <summary>Resets all static state to that of a fresh start. The folders stay as they are.</summary>
    public static void Reset()
    {
        Loop.Reset();
        Resources.Reset();
        SongTracks.Reset();
        GameController.Reset();
        ModeBoard.Reset();
        StaticState.Reset();
    }
}
