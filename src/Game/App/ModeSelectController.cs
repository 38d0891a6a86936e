using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>The hub, from which every mode is reached. Song lists and the like are its sub-screens.</summary>
public sealed class ModeSelectController : SceneController
{
    public const string SUBSCENE_STORY_MODE = "StoryMode";

    /// <summary>With a text behind it, the free-play list opens and searches for that.</summary>
    public const string Search = "search_";

    /// <summary>None outside of the hub; ask whether it exists.</summary>
    public static ModeSelectController? ins { get; private set; }

    /// <summary>Shown while no sub-screen is open.</summary>
    public Node main = null!;

    /// <summary>Back to the main screen.</summary>
    public void CloseSubScreen()
    {
        OnCloseSubScreen();
        OpenSubScreen("");
    }

    public void Open(HubMode mode)
    {
        if (isStartLoading) return;
        if (mode.Mode != GameMode.Challenge) LevelController.ins.SetGameMode(mode.Mode);
        if (mode.IsInHub)
        {
            OpenSubScreen(mode.Mode.ToString());
            // As on the way to a scene of its own
            if (PlayerDataStore.GameLaunchCount >= GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS) AdsManager.ShowAdsAndLoading(isMain: false);
        }
        else LoadScene(mode.List());
        AnalyticsEvents.OnMenuClick(mode.Label);
    }

    /// <summary>Plays the chosen week from its first song.</summary>
    public void OnClickStartStoryMode()
    {
        var level = LevelController.ins;
        if (isStartLoading || !level.IsWeekUnlocked(level.gameMode, level.currentWeek)) return;
        if (level.GetWeekSong(level.currentWeek) is not [var first, ..]) return;
        level.timeStartLoadGame = Clock.Seconds;
        Run(PlaySongTask(first, level.gameMode, level.gameDifficultMode, isTryWeek: false, changeScene: true, AudioManager2.Instance.StopBGM));
        AnalyticsEvents.OnDesignEvent("StoryMode:PlaySong:" + first.id);
    }

    /// <summary>Opens a locked week, or lets it be tried, for an advert that is seen to its end.</summary>
    public void OnClickTryWeekWithAds()
    {
        AnalyticsEvents.OnMenuClick("Try week");
        var level = LevelController.ins;
        if (isStartLoading || level.GetWeekSong(level.currentWeek) is not [var first, ..]) return;
        var isTry = GameConfig.UNLOCK_WEEK <= 0;
        AudioManager2.Instance.StopBGM();
        Run(PlaySongTask(first, level.gameMode, level.gameDifficultMode, isTry, changeScene: false, () => Reward.ForAdvert(
            earned: () =>
            {
                var action = isTry ? "TryWeek" : "UnlockWeek";
                AnalyticsEvents.OnDesignEvent($"WeekSelect:{(level.gameMode == GameMode.StoryModeNoteUp ? "NoteUp" : "")}{action}:{level.currentWeek}");
                if (!isTry) level.UnlockWeek(level.currentWeek, level.gameMode);
                Scenes.Load(LevelController.GetSceneGameName());
            },
            otherwise: DropStart)));
    }

    // Nothing was earned: the hub is as it was before the press.
    void DropStart()
    {
        SceneLoading.Instance.EndLoading();
        isStartLoading = false;
        AudioManager2.Instance.ResumeMainBgm();
    }

    protected override void OnCreate()
    {
        ins = this;
        base.OnCreate();
    }

    protected override void OnStart()
    {
        base.OnStart();
        SceneLoading.Instance.EndLoading();
    }

    protected override Node? EnterSubScreen(string name)
    {
        var mode = name.StartsWith(Search, StringComparison.Ordinal) ? GameMode.FreePlay
            : Enum.TryParse(name, out GameMode named) ? named : (GameMode?)null;
        var screen = mode is null ? null : base.EnterSubScreen(HubMode.ScreenOf(mode.Value));
        if (screen is not null && mode != GameMode.Challenge) LevelController.ins.SetGameMode(mode!.Value);
        main.Active = screen is null;
        return screen;
    }
}
