using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Leaderboards;

/// <summary>The best players of a song. A score that couldn't be sent waits until the service is there again.</summary>
public static class SongLeaderboard
{
    /// <summary>The score that the board of a song still lacks.</summary>
    static Saved<int> Due(Song song) => new("SongScoreDue_" + song.id);

    public static void PostScore(GameMode mode, Song song, int score)
    {
        Due(song).Value = score;
        Send(song, mode, static () => { }, static () => { });
    }

    /// <summary>Sends what is due, song by song, as long as the service answers.</summary>
    public static void PostDue()
    {
        if (LeaderboardClient.HasSongBoards) PostNext(new(LevelController.ins.songData.listSong));
    }

    static void PostNext(Queue<Song> songs)
    {
        while (songs.TryDequeue(out var song))
        {
            if (!Due(song).IsStored) continue;
            Send(song, GameMode.FreePlay, () => PostNext(songs), static () => { });
            return;
        }
    }

    /// <summary>The player's own score is among them, if it was only late.</summary>
    public static void GetTopPlayers(Song song, Action<List<SongLeaderboardPlayer>> onSuccess, Action onFailed)
    {
        if (Due(song).IsStored) Send(song, GameMode.FreePlay, Ask, Ask);
        else Ask();

        void Ask() => LeaderboardClient.GetSongLeaderboard(song, onSuccess, onFailed);
    }

    /// <param name="onAnswer">The service has answered, whether it took the score or not.</param>
    static void Send(Song song, GameMode mode, Action onAnswer, Action onFailed)
    {
        var score = Due(song).Value;
        LeaderboardClient.PostSongScore(mode, song, score, isTaken =>
        {
            if (isTaken && Due(song) == score) Due(song).Forget(); // a better one may have followed
            onAnswer();
        }, onFailed);
    }
}
