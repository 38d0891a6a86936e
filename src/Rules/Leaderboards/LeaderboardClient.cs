using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Leaderboards;

/// <summary>Client of the leaderboard services: one for modes, one for songs.</summary>
public static class LeaderboardClient
{
    static readonly ApiRequestRunner modes = new("/leaderboard", () => GameConfig.LEADERBOARD_TOKEN);
    static readonly ApiRequestRunner songs = new("/songLeaderboard", () => GameConfig.SONG_LEADERBOARD_TOKEN);

    /// <summary>Whether there is a leaderboard server. Without one, players need neither a name nor a picture.</summary>
    public static bool IsAvailable => ApiRequestRunner.HasServer;

    public static bool HasSongBoards => IsAvailable && GameConfig.IS_ENABLE_SONG_LEADERBOARD > 0;

    /// <param name="onSuccess">Receives the best players, in the order of the service.</param>
    public static void GetGameModeLeaderboard(GameMode mode, Action<List<LeaderboardPlayer>> onSuccess, Action onFailed) =>
        modes.Get("/", [.. ExtendedRequest.Queries, ("gameModeName", $"{mode}")], Listed(onSuccess, onFailed), onFailed);

    /// <param name="onSuccess">Receives the best players after the post.</param>
    public static void PostGameModeScore(GameMode mode, int score, Action<List<LeaderboardPlayer>> onSuccess)
    {
        var posted = new ModeScore { gameModeName = $"{mode}", gameMode = mode, score = score };
        modes.Post("/player", posted, Listed(onSuccess, () => { }));
    }

    public static void GetSongLeaderboard(Song song, Action<List<SongLeaderboardPlayer>> onSuccess, Action onFailed)
    {
        var key = KeyOf(GameMode.FreePlay, song);
        songs.Get<SongResponse>("/leaderboard", [("leaderboardKey", key)], response => onSuccess(response.board), onFailed);
    }

    /// <param name="onResponse">Receives whether the service has accepted the score.</param>
    public static void PostSongScore(GameMode mode, Song song, int score, Action<bool> onResponse, Action onFailed)
    {
        var posted = new SongScore
        {
            userKey = SongLeaderboardPlayer.Pack(GamePlayer.CurrentPlayer),
            leaderboardKey = KeyOf(mode, song),
            value = score,
            gameMode = mode,
        };
        songs.Post<Receipt>("/leaderboard", posted, receipt => onResponse(receipt.success == true), onFailed);
    }

    // The response may come from a web page that has nothing to do with the service
    static Action<ModeResponse> Listed(Action<List<LeaderboardPlayer>> onSuccess, Action onFailed) => response =>
    {
        if (response.topPlayers is { } players) onSuccess(players);
        else onFailed();
    };

    static string KeyOf(GameMode mode, Song song) => $"{GameConfig.PACKAGE_ID}_{mode}_{song.songName}";

    sealed class ModeScore
    {
        public string gameModeName = "";
        public GameMode gameMode;
        public GamePlayer player = GamePlayer.CurrentPlayer;
        public int score;
    }

    sealed class ModeResponse
    {
        [MaxEntries(10_000)] public List<LeaderboardPlayer>? topPlayers = null;
    }

    sealed class SongScore : ExtendedRequest
    {
        public string userKey = "", leaderboardKey = "";
        public float value;
        public GameMode gameMode;
    }

    sealed class SongResponse
    {
        [MaxEntries(10_000)] public List<SongLeaderboardPlayer> board = [];
    }
}
