using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// Songs that the player has played and unlocked. Earlier versions named songs differently; what they saved still counts.
public static partial class PlayerDataStore
{
    // Counters
    public static readonly Saved<int> GameLaunchCount = new("number_time_play_game");
    public static readonly Saved<int> SongPlayCount = new("number_time_play_song");

    // Best scores. The id stands for a song, a week or several songs in a row
    public static int GetHighScore(GameMode mode, string id) =>
        Math.Max(HighScore(mode, id), new Saved<int>("high_score_" + LegacyHighScoreId(mode, id)));

    /// <returns>Whether the score is a new best.</returns>
    public static bool SetHighScore(GameMode mode, string id, int score)
    {
        if (GetHighScore(mode, id) >= score) return false;
        HighScore(mode, id).Value = score;
        return true;
    }

    static Saved<int> HighScore(GameMode mode, string id) => new($"high_score_{mode}_{id}");

    /// <summary>Whether the song was played to its end. A best score alone may come from a lost run.</summary>
    public static Saved<bool> IsSongWon(GameMode mode, string id) => new($"song_won_{mode}_{id}");

    /// <summary>Whether the player has skipped the explanations of the tutorial.</summary>
    public static readonly Saved<bool> IsLessonSkipped = new("lesson_skipped");

    public static readonly Saved<bool> IsHighScoreConverted = new("IsConvertHighScoreOldToNew");

    /// <summary>Stars of a song, as saved by earlier versions.</summary>
    public static Saved<int> HighScoreStar(string songId) => new("high_score_star_" + songId);

    // Songs
    public static bool AreSongsFree => GameConfig.NUMBER_ADS_TO_UNLOCK_SONG <= 0;

    public static bool IsSongUnlocked(GameMode mode, string songId) => AreSongsFree || WasSongOpened(mode, songId);

    public static bool WasSongOpened(GameMode mode, string songId) =>
        SongOpened($"{mode}_{songId}") || SongOpened(LegacySongId(mode, songId));

    public static void SetSongUnlocked(GameMode mode, string songId) => SongOpened($"{mode}_{songId}").Value = true;

    /// <summary>Number of rewarded ads watched to unlock a song.</summary>
    public static int GetSongAdsCount(GameMode mode, string songId) =>
        Math.Max(SongAds($"{mode}_{songId}"), SongAds(LegacySongId(mode, songId)));

    public static void SetSongAdsCount(GameMode mode, string songId, int count) => SongAds($"{mode}_{songId}").Value = count;

    /// <summary>Whether the player can change how the song is played in this mode.</summary>
    public static Saved<bool> IsSongOptionUnlocked(GameMode mode, string songId) => new($"SongOption-{mode}-{songId}");

    static Saved<bool> SongOpened(string id) => new("unlock_song_" + id);

    static Saved<int> SongAds(string id) => new("ads_song_" + id);

    /// <summary>Whether a singer is available in the character test.</summary>
    public static Saved<bool> IsTestSingerOpen(string singer) => new("unlock_char_" + singer);

    public static Saved<bool> IsFavoriteSong(GameMode mode, string songId) => new($"favorite_song_{mode}_{songId}");

    public static Saved<bool> IsNoteUpOpened(GameMode mode, string songId)
    {
        var prefix = mode == GameMode.FreePlay ? "" : $"{mode}-";
        return new($"{prefix}unlock-note_up-{songId}");
    }

    public static Saved<bool> IsSecondCharacterOpened(string songId) => new("IsUnlockChar2" + songId);

    /// <summary>Comma-separated ids of the songs that were unlocked last.</summary>
    public static readonly Saved<string> LastSongsUnlocked = new("last_songs_unlock");
    public static readonly Saved<int> SongsUnlocked = new("total_number_song_unlock");

    // Weeks
    public static Saved<bool> IsWeekUnlocked(GameMode mode, string weekId) => new($"WeekUnlock-{weekId}-{mode}");

    public static Saved<bool> IsWeekCompleted(GameMode mode, string weekId) => new($"WeekComplete-{weekId}-{mode}");

    /// <summary>The furthest open week of an event; for an empty event id, that of the story.</summary>
    public static Saved<int> CurrentWeekUnlock(GameMode mode, string eventId) => new(mode == GameMode.StoryModeNoteUp
        ? $"current-week-unlock_{eventId}note-up"
        : eventId + "current-week-unlock");

    public static Saved<bool> AreEventRewardsReceived(string eventId, int week) =>
        new(string.Create(CultureInfo.InvariantCulture, $"{eventId}_reward_{week}"));

    static string LegacySongId(GameMode mode, string songId) => mode switch
    {
        GameMode.SkywayFreePlay => "-2rumbler" + songId,
        GameMode.FreePlayShottingGame => "shotting-" + songId,
        GameMode.CharacterTest => songId.Split('_', 2) is [var singer, var song] ? $"ctest-{singer}-{song}" : "ctest--" + songId,
        GameMode.TwoRumbler => songId + "-2rumbler",
        _ => songId,
    };

    static string LegacyHighScoreId(GameMode mode, string id) => mode switch
    {
        GameMode.SkywayFreePlay or GameMode.TwoRumbler => "-2rumbler" + id,
        GameMode.FreePlayShottingGame => "shotting-" + id,
        GameMode.CharacterTest => "ctest-" + id,
        GameMode.StoryModeNoteUp => "note-up" + id,
        _ => id,
    };
}
