using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// Scores of songs, weeks and songs played in a row, and the coins for a cleared week.
public sealed partial class LevelController
{
    int scoreWeek = NoWeek;

    /// <summary>
    /// Score of the current week: that of the songs played in a row, and the best scores of those skipped as already won.
    /// </summary>
    public int weekScore { get; private set; }

    /// <summary>Posts a new best score of a song to its leaderboard.</summary>
    public Action<GameMode, Song, int>? PostSongScore;
    /// <summary>Posts the best score of the story to its leaderboard, with the top percentage of the last run.</summary>
    public Action<int, int>? PostStoryScore;

    /// <param name="postToLeaderboard">Whether the song was played to its end.</param>
    public void AddScore(SongChoice played, int score, bool postToLeaderboard)
    {
        var mode = played.Mode;
        var song = played.Song;
        if (played.isBotPlay || mode.IsPractice || song.id.Length == 0) return;
        currentScore = int.CreateSaturating((long)currentScore + score);
        if (song.week != scoreWeek)
        {
            weekScore = ScoreBefore(mode, song);
            scoreWeek = song.week;
        }
        // Encores don't belong to their week
        if (!mode.IsStory || !song.isFreePlayOnly) weekScore = int.CreateSaturating((long)weekScore + score);
        if (!played.SavesResults) return;

        PlayerDataStore.SetHighScore(mode.Id, eventId + "mode-story", currentScore);
        PlayerDataStore.SetHighScore(mode.Id, $"{eventId}week-{song.weekId}", weekScore);
        var storedAs = eventId + song.StorageId(mode.SongMode);
        var isBest = PlayerDataStore.SetHighScore(mode.SongMode, storedAs, score);
        if (!postToLeaderboard) return;

        if (!played.IsTryWeek) PlayerDataStore.IsSongWon(mode.Id, storedAs).Value = true;
        var hasLeaderboard = GameConfig.IS_ENABLE_SONG_LEADERBOARD > 0 && mode.SongMode == GameMode.FreePlay && song.week > 0;
        if (isBest && hasLeaderboard) PostSongScore?.Invoke(mode.SongMode, song, score);
        if (mode.Id == GameMode.EventMode && IsLastOfWeek(song)) SetCurrentWeekUnlock(currentWeek + 1);
    }

    /// <summary>
    /// Returns the best scores of the songs before this one in its week, which are already won if they were skipped.
    /// </summary>
    int ScoreBefore(Mode mode, Song song)
    {
        if (!mode.IsStory || song.isFreePlayOnly) return 0;
        var earlier = SongsToClear(song.week).TakeWhile(other => other.id != song.id);
        return int.CreateSaturating(earlier.Sum(other => (long)BestScoreOf(mode, other)));
    }

    public int GetHighScore(SongChoice played, int score, string songId)
    {
        var id = played.Mode.IsStory ? "mode-story" : GetSong(songId)?.StorageId(played.gameMode) ?? songId;
        return Math.Max(score, PlayerDataStore.GetHighScore(played.gameMode, eventId + id));
    }

    /// <summary>Returns the best score of a song in all modes that share their records with this one.</summary>
    public int BestScoreOf(Mode mode, Song song) =>
        PlayerDataStore.GetHighScore(mode.SongMode, eventId + song.StorageId(mode.SongMode));

    /// <summary>
    /// Whether a song is the last of its week, or of a night of an event. An encore may follow, but doesn't belong to the week.
    /// </summary>
    public bool IsLastOfWeek(Song song) => SongsToClear(song.week).LastOrDefault()?.id == song.id;

    /// <summary>Whether a song is the last of its story week, regardless of whether it was won.</summary>
    public bool IsClearWeek(SongChoice played) => played.SavesResults && played.Mode.IsStory && IsLastOfWeek(played.Song);

    public int GetCoinBonusWhenClearWeek(SongChoice played)
    {
        if (GameConfig.IS_COIN_SYSTEM_ENABLED == 0) return 0;
        return SongsToClear(played.Song.week).Sum(song => CoinsInClearedWeek(song, played.gameDifficultMode));
    }

    static int CoinsInClearedWeek(Song song, Difficulty difficulty)
    {
        var bonus = song.GetCoinBonus(difficulty);
        return bonus != -1 ? bonus : WeekClearCoins(difficulty);
    }

    IEnumerable<Song> SongsToClear(int week) => GetWeekSong(week).Where(song => !song.isFreePlayOnly);

    /// <summary>Gives the player the coins for a cleared week, and opens the weeks that follow.</summary>
    public ClearedWeek ClearWeek(SongChoice played)
    {
        var week = played.Song.week;
        var coins = GetCoinBonusWhenClearWeek(played);
        List<WeekInfo> opened = [];
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.AddCoin(coins);
            if (!played.IsTryWeek) opened = Weeks.Clear(played.gameMode, week);
        });
        return new(week, weekScore, coins, opened);
    }

    /// <summary>Copies the best scores of weeks, which earlier versions saved under the numbers of the weeks.</summary>
    public void ConvertHighScoreOldToNew()
    {
        if (PlayerDataStore.IsHighScoreConverted) return;
        foreach (var week in weeksInfo)
            foreach (var mode in new[] { GameMode.StoryMode, GameMode.StoryModeNoteUp })
            {
                var old = PlayerDataStore.GetHighScore(mode, $"week-{week.week}");
                PlayerDataStore.SetHighScore(mode, "week-" + week.weekId, old);
            }
        PlayerDataStore.IsHighScoreConverted.Value = true;
    }

    static int WeekClearCoins(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY,
        Difficulty.hard => GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD,
        Difficulty.hell => GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL,
        _ => GameConfig.NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR,
    };

    void ResetScores()
    {
        currentScore = 0;
        weekScore = 0;
        scoreWeek = NoWeek;
    }
}

/// <summary>A story week whose last song was won.</summary>
/// <param name="weekScore">Total score of its songs.</param>
/// <param name="Opened">Weeks that were opened by clearing it.</param>
public sealed record ClearedWeek(int Week, int weekScore, int Coins, IReadOnlyList<WeekInfo> Opened);
