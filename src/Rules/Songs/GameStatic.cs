using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>Small stored values, and keys under which earlier versions stored theirs.</summary>
public static class GameStatic
{
    const string LastUnlocked = "last_songs_unlock", TotalUnlocked = "total_number_song_unlock", NewSongs = "recent_add_new_songs";

    public static int getHighScoreStar(string songId) => Prefs.GetInt("high_score_star_" + songId);

    /// <summary>Remembers the songs that were unlocked last.</summary>
    public static void setLastSongsUnlock(string songId)
    {
        var songs = Prefs.GetText(LastUnlocked).Split(',', StringSplitOptions.RemoveEmptyEntries).ToList();
        if (songs.Count > 0 && songs.Count >= GameConfig.NUMBER_SONG_LAST_UNLOCK) songs.RemoveAt(0);
        Prefs.SetText(LastUnlocked, string.Join(',', [.. songs, songId]));
        Prefs.Save();
    }

    /// <summary>Counts one more unlocked song.</summary>
    public static void countTotalNumberSongUnlock()
    {
        Prefs.SetInt(TotalUnlocked, Prefs.GetInt(TotalUnlocked) + 1);
        Prefs.Save();
    }

    /// <summary>The song list tells at its next opening that there are new songs.</summary>
    public static void SetRecentAddNewSongsFlag() => addSongExtra(1);

    public static void addSongExtra(int value) => Prefs.SetInt(NewSongs, value);

    /// <summary>Whether songs have been added since this was asked last.</summary>
    public static bool TakeNewSongsFlag()
    {
        var hasNews = Prefs.GetInt(NewSongs) == 1;
        if (hasNews) Prefs.Delete(NewSongs);
        return hasNews;
    }

    /// <summary>Place of the song before the first locked one.</summary>
    public static int getFirstSongLock(GameMode mode) =>
        Math.Max(0, LevelController.ins.listSong.FindIndex(song => !PlayerDataStore.IsSongUnlocked(mode, song.id)) - 1);

    public static bool hasSongData(string songId) =>
        LevelController.ins.songData.listSong.Exists(song => song.id.Equals(songId, StringComparison.OrdinalIgnoreCase))
        || Folder.Content.Has($"MusicData/{songId}.mp3");

    public static bool isRemoveAds() => Prefs.GetInt("remove_ads") > 0;

    public static string MakeKeyForSkywayMode(string songId) => "-2rumbler" + songId;

    public static string MakeKeyForShottingGameMode(string songId) => "shotting-" + songId;

    public static string MakeKeyForTwoRumblerMode(string songId) => songId + "-2rumbler";

    public static string MakeKeyForCharacterTestMode(string songId, string characterId) => $"ctest-{characterId}-{songId}";
}
