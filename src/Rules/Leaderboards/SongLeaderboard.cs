using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Leaderboards;

/// <summary>The leaderboards of songs. A score that couldn't be posted is kept until the service is available again.</summary>
public static class SongLeaderboard
{
    /// <summary>The score that still has to be posted for a song.</summary>
    static Saved<int> PendingScore(Song song) => new("SongScoreDue_" + song.id);

    public static void PostScore(GameMode mode, Song song, int score)
    {
        PendingScore(song).Value = score;
        Send(song, mode, static () => { }, static () => { });
    }

    /// <summary>Posts all scores that are due, one after the other, as long as the service responds.</summary>
    public static void PostPendingScores()
    {
        if (LeaderboardClient.HasSongBoards) PostNext(new(LevelController.ins.songData.listSong));
    }

    static void PostNext(Queue<Song> songs)
    {
        while (songs.TryDequeue(out var song))
        {
            if (!PendingScore(song).IsStored) continue;
            Send(song, GameMode.FreePlay, () => PostNext(songs), static () => { });
            return;
        }
    }

    /// <summary>
    /// Fetches the best players of a song. If a score of this player is due, it is posted first, so that the list contains it.
    /// </summary>
    public static void GetTopPlayers(Song song, Action<List<SongLeaderboardPlayer>> onSuccess, Action onFailed)
    {
        if (PendingScore(song).IsStored) Send(song, GameMode.FreePlay, Ask, Ask);
        else Ask();

        void Ask() => LeaderboardClient.GetSongLeaderboard(song, onSuccess, onFailed);
    }

    /// <param name="onResponse">Called when the service has responded, whether it accepted the score or not.</param>
    static void Send(Song song, GameMode mode, Action onResponse, Action onFailed)
    {
        var score = PendingScore(song).Value;
        LeaderboardClient.PostSongScore(mode, song, score, isTaken =>
        {
            // A better score may have been added meanwhile
            if (isTaken && PendingScore(song) == score) PendingScore(song).Reset();
            onResponse();
        }, onFailed);
    }
}
