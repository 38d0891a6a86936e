using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Modes;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.App;

/// <summary>The hub, from which every mode is reached. Song lists and the like are its sub-screens.</summary>
public sealed class ModeSelectController : SceneController
{
    /// <summary>None outside of the hub; ask whether it exists.</summary>
    public static ModeSelectController? ins { get; private set; }

    /// <summary>The player has chosen a mode with wide songs, and hasn't gone back to the hub's main screen since.</summary>
    public static bool IsInWideMode => LevelController.ins.Mode.IsWide && PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value.Length > 0;

    /// <summary>Shown while no sub-screen is open.</summary>
    public Node main = null!;

    /// <summary>Says what opens a locked mode.</summary>
    public SomethingWentWrong modeWarning = null!;

    /// <summary>Over the name of the game.</summary>
    public override float? RoomForNotices => main.Active ? 130 : null;

    /// <summary>Leads to where an achievement can be reached, if the hub has it.</summary>
    public static Action? WayTo(AchievementPlace place)
    {
        var mode = PlayMode.Of(place.Mode);
        if (mode is { Button: null }) mode = PlayMode.Of(mode.ScreenOf); // as single songs with rising notes
        return mode is not { IsOffered: true } ? null : () => ins!.Open(mode, place.Week, mode.Id == GameMode.FreePlay ? place.Song?.songName : null);
    }

    /// <param name="week">Of the story; none for the one that comes next.</param>
    /// <param name="song">Searched for in the list of songs.</param>
    public void Open(PlayMode mode, int? week = null, string? song = null)
    {
        if (isStartLoading) return;
        if (mode.IsLocked)
        {
            modeWarning.ShowWarning(mode.HowToOpen, mode.Button!.Caption);
            return;
        }
        if (mode.Id != GameMode.Challenge) LevelController.ins.SetGameMode(mode.Id);
        if (mode.Mode.IsStory) LevelController.ins.currentWeek = week ?? LevelController.NoWeek;
        if (mode.IsInHub)
        {
            OpenSubScreen(song is null ? mode.Id.ToString() : FreePlayController.Search + song);
            // As on the way to a scene of its own
            if (PlayerDataStore.GameLaunchCount >= GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS) AdsManager.ShowAdsAndLoading(isMain: false);
        }
        else LoadScene(mode.Entrance);
        AnalyticsEvents.OnMenuClick(mode.Button!.Label);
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
        // Who was offline before may have a network by now
        SongDataLoaderController.Refresh(static () => { });
        SongLeaderboard.PostDue();
    }

    protected override Node? EnterSubScreen(string name)
    {
        if (name.StartsWith(FreePlayController.Search, StringComparison.Ordinal)) name = nameof(GameMode.FreePlay);
        var mode = Enum.TryParse(name, out GameMode named) ? PlayMode.Of(named) : null;
        var screen = mode is null ? null : base.EnterSubScreen(mode.ScreenOf.ToString());
        if (screen is not null && named != GameMode.Challenge) LevelController.ins.SetGameMode(named);
        main.Active = screen is null;
        return screen;
    }
}
