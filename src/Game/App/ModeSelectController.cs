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

/// <summary>The hub, from which the player reaches every mode. Song lists and similar screens are its sub-screens.</summary>
public sealed class ModeSelectController : SceneController
{
    /// <summary>The hub, or null before it was first opened. It may already be destroyed, so check with Exists().</summary>
    public static ModeSelectController? ins { get; private set; }

    /// <summary>Whether the player has chosen a wide-screen mode and hasn't returned to the hub's main screen since.</summary>
    public static bool IsInWideMode =>
        LevelController.ins.Mode.IsWide && PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value.Length > 0;

    /// <summary>The hub's main screen, shown while no sub-screen is open.</summary>
    public Node main = null!;

    /// <summary>Tells the player how to unlock a locked mode.</summary>
    public SomethingWentWrong modeWarning = null!;

    /// <summary>Notices appear above the logo.</summary>
    public override float? NotificationTop => main.Active ? 130 : null;

    /// <summary>
    /// Returns an action that opens the mode in which an achievement can be earned; null if the hub doesn't offer that mode.
    /// </summary>
    public static Action? GetNavigationTo(AchievementDestination destination)
    {
        var mode = PlayMode.Of(destination.Mode);
        // Modes without a button, such as free play with rising notes, are reached through the mode whose screen they share
        if (mode is { Button: null }) mode = PlayMode.Of(mode.ScreenOwner);
        if (mode is null || !mode.IsOffered) return null;
        return () => ins!.Open(mode, destination.Week, mode.Id == GameMode.FreePlay ? destination.Song?.songName : null);
    }

    /// <param name="week">Story week to open; null for the next one to play.</param>
    /// <param name="song">Song name to enter in the search field of the song list; null for none.</param>
    public void Open(PlayMode mode, int? week = null, string? song = null)
    {
        if (isStartLoading) return;
        if (mode.IsLocked)
        {
            modeWarning.ShowWarning(mode.UnlockHint, mode.Button!.Caption);
            return;
        }
        if (mode.Id != GameMode.Challenge) LevelController.ins.SetGameMode(mode.Id);
        if (mode.Mode.IsStory) LevelController.ins.currentWeek = week ?? LevelController.NoWeek;
        if (mode.IsInHub)
        {
            OpenSubScreen(song is null ? mode.Id.ToString() : FreePlayController.Search + song);
            // The same ad as on the way to a mode with its own scene
            if (PlayerDataStore.GameLaunchCount >= GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS)
                AdsManager.ShowAdsAndLoading(isMain: false);
        }
        else LoadScene(mode.EntryScene);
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
        // The player may have been offline until now
        SongDataLoaderController.Refresh(static () => { });
        SongLeaderboard.PostPendingScores();
    }

    protected override Node? EnterSubScreen(string name)
    {
        if (name.StartsWith(FreePlayController.Search, StringComparison.Ordinal)) name = nameof(GameMode.FreePlay);
        var mode = Enum.TryParse(name, out GameMode named) ? PlayMode.Of(named) : null;
        var screen = mode is null ? null : base.EnterSubScreen(mode.ScreenOwner.ToString());
        if (screen is not null && named != GameMode.Challenge) LevelController.ins.SetGameMode(named);
        main.Active = screen is null;
        return screen;
    }
}
