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

/// <summary>The game as a whole: what is there before the first scene, whichever that is.</summary>
public static class App
{
    /// <summary>Begins with a scene, or with the one that players see first. The folders are open by now.</summary>
    /// <exception cref="FormatException">There is no such scene.</exception>
    public static void Start(LocalSettings settings, string? scene = null)
    {
        Web.ToFrame = Loop.Post;
        CachedDownloads.TryAll(FileStore.DeleteUnfinished);
        RemoteConfig.Start(settings);
        SettingController.SettingDefaultLanguage();
        SettingController.SpeakLanguage();
        LevelController.ins.Load();
        LevelController.ins.PostSongScore = SongLeaderboard.PostScore;
        LevelController.ins.PostStoryScore = (score, topPercent) => GameModeLeaderboard.Of(GameMode.StoryMode).PostScore(score, topPercent);

        Loop.FrameBegins += SettingController.SpeakLanguage;
        Loop.FrameBegins += RemoteConfig.Step;
        Loop.FrameBegins += () => GameActivityCenter.Instance.Step();
        Loop.FrameBegins += Prefs.Tick;
        Loop.FrameBegins += AdsManager.Resume; // who stays on a screen for an hour can still ask for one
        FileDownloader.PackCame += ReadAnew;
        Scenes.Loaded += _ => Prefs.Save();
        Scenes.Loaded += new SavingTrouble().Tell;
        Scenes.Loaded += name => Log.Info($"SCENE LOADED: {name}, Single");
        Scenes.Unloaded += name => Log.Info($"SCENE UNLOADED: {name}");

        ContentSounds.Register();
        GameScenes.Register();
        if (scene is not null && !Scenes.Has(scene)) throw new FormatException($"There is no scene '{scene}', only {string.Join(", ", Scenes.Names)}");
        Scenes.Fallback = SceneNames.SCENE_MODE_SELECT;
        _ = AudioManager2.Instance;
        new Node("keys", Scenes.Survivors).Add<KeyFocus>();
        var notices = AchievementNotificationController.Place(Scenes.Survivors, RewardReceivedPopup.Place(Scenes.Survivors), mode => PlayMode.Of(mode)?.Button?.Caption ?? "");
        GameActivityCenter.Instance.Register(new AchievementEventHandler(mode => PlayMode.Of(mode)?.IsOffered == true, notices.Show));
        Scenes.Loaded += name =>
        {
            if (name == SceneNames.SCENE_HOME) notices.Forget(); // comes again only when all data have been cleared
        };
        AdsManager.Start(HouseAdverts.Place());
        if (scene is not null && scene != SceneNames.SCENE_HOME) AdsManager.Init(); // otherwise the home screen does
        Scenes.Load(scene ?? SceneNames.SCENE_HOME);
    }

    /// <summary>The pack may have taken the place of an older one, of which not all fits together with it.</summary>
    static void ReadAnew(Pack pack)
    {
        Atlas.Forget(IsInIt);
        Resources.Forget(IsInIt);
        Cast.Forget(IsInIt);
        Portrait.Forget();

        bool IsInIt(string name) => PackedKind.Bears(name, pack.Id);
    }

    /// <summary>The player ends the game. A loss counts then, too, and what an advert has earned.</summary>
    public static void Close()
    {
        if (GameController.THIS is { CurrentRun.IsLost: true } lost) lost.Ending.CountLoss();
        if (Scenes.Survivors.Find<AdvertPage>() is { IsSeen: true } advert) advert.Leave();
    }

    /// <summary>The state of a program that has just started. The folders stay as they are.</summary>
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
