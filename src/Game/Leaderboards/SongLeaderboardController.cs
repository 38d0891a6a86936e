using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>The leaderboard of a song, over the current screen. Story and free play share it.</summary>
public sealed class SongLeaderboardController : Component
{
    Label title = null!;
    PlayerList list = null!;
    PlayerNamePopup playerNamePopup = null!;
    Song? currentSong;

    /// <summary>Whether the song has a leaderboard in the given mode.</summary>
    public static bool IsFor(GameMode mode, Song song) =>
        LeaderboardClient.HasSongBoards && song.week > 0 && mode is (GameMode.FreePlay or GameMode.StoryMode);

    /// <summary>Opens the leaderboard of a song over the current scene.</summary>
    public static void Open(Song song)
    {
        var board = Scenes.Root.Find<SongLeaderboardController>(withHidden: true) ?? Build(Scenes.Root);
        board.Show(song);
    }

    static SongLeaderboardController Build(Node scene)
    {
        var canvas = scene.Canvas("song leaderboard", PanelOrders.SongLeaderboard);
        canvas.Active = false;
        canvas.Add(new FadeTransition(canvas));
        canvas.Background();
        canvas.Header("", Hide);
        canvas.Add(new BackKey { Press = Hide });
        var board = new SongLeaderboardController
        {
            title = Marquee.Add(canvas.Box("title").Sized(886, 96).TopLeft(158, 40), TextSize.Huge, Theme.Cream, Theme.Title),
            playerNamePopup = PlayerNamePopup.Build(scene),
        };
        var window = canvas.Box("list").Stretch(top: Kit.PageTop);
        board.list = PlayerList.Build(window, () => board.LoadSongLeaderboard(board.currentSong!));
        return canvas.Add(board);

        void Hide() => canvas.Active = false;
    }

    void Show(Song song)
    {
        currentSong = song;
        title.Text = song.songName;
        Node.Active = true;
        list.Clear();
        if (PlayerDataStore.HasPlayerName) LoadSongLeaderboard(song);
        else playerNamePopup.Open(() => LoadSongLeaderboard(song));
    }

    void LoadSongLeaderboard(Song song)
    {
        if (!LeaderboardClient.HasSongBoards)
        {
            list.ShowFailure();
            return;
        }
        list.ShowWaiting();
        SongLeaderboard.GetTopPlayers(song, ShowPlayers, ShowFailure);

        void ShowPlayers(IReadOnlyList<LeaderboardPlayer> players)
        {
            if (IsAwaited()) list.Show(players);
        }

        void ShowFailure()
        {
            if (IsAwaited()) list.ShowFailure();
        }

        // The player may have closed the leaderboard by now, or opened that of another song
        bool IsAwaited() => IsActive && currentSong == song;
    }
}

public static class SongRanks
{
    /// <summary>Adds a small button that opens the leaderboard of a song.</summary>
    public static Node AddRanksButton(this Node parent, Song song, float height)
    {
        var ranks = parent.Plate("ranks", "well").Sized(92, height);
        ranks.Icon("trophy", 42, Theme.Ink).Center();
        ranks.Add(new Button { Click = () => SongLeaderboardController.Open(song) });
        ranks.WithTooltip("Rankings").Add<ButtonSound>();
        return ranks;
    }
}
