using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Storage;

// What is open to the player. Earlier versions named songs differently; what they stored still counts.
public static partial class PlayerDataStore
{
    public static bool IsSongUnlocked(GameMode mode, Song song) =>
        song.unlockType is SongUnlockType.ALL or SongUnlockType.BY_ADS && AreSongsFree || IsSongOpen(SongId(mode, song.id));

    public static bool IsSongUnlocked(GameMode mode, string songId) => AreSongsFree || IsSongOpen(SongId(mode, songId));
    public static void SetSongUnlocked(GameMode mode, string songId, int value) => SaveInt("unlock_song_" + SongId(mode, songId).Now, value);

    public static bool IsCharacterSongUnlocked(string songId, string characterId) =>
        AreSongsFree || IsSongOpen(CharacterSongId(songId, characterId));
    public static void SetCharacterSongUnlocked(string songId, string characterId, int value) =>
        SaveInt("unlock_song_" + CharacterSongId(songId, characterId).Now, value);

    /// <summary>Rewarded adverts watched towards unlocking the song.</summary>
    public static int GetSongAdsCount(GameMode mode, string songId) => AdsCount(SongId(mode, songId));
    public static void SetSongAdsCount(GameMode mode, string songId, int count) => SaveInt("ads_song_" + SongId(mode, songId).Now, count);

    public static int GetCharacterSongAdsCount(string songId, string characterId) => AdsCount(CharacterSongId(songId, characterId));
    public static void SetCharacterSongAdsCount(string songId, string characterId, int count) =>
        SaveInt("ads_song_" + CharacterSongId(songId, characterId).Now, count);

    public static bool IsFavoriteSong(GameMode mode, string songId) => IsSet($"favorite_song_{mode}_{songId}");
    public static void SetFavoriteSong(GameMode mode, string songId, int value) => SaveInt($"favorite_song_{mode}_{songId}", value);

    /// <summary>Every option of the song's option popup.</summary>
    public static bool IsSongOptionUnlocked(GameMode mode, string songId) => IsSet($"SongOption-{mode}-{songId}");
    public static void SetSongOptionUnlocked(GameMode mode, string songId, int value) => SaveInt($"SongOption-{mode}-{songId}", value);

    public static bool IsWeekUnlocked(GameMode mode, string weekId) => IsSet($"WeekUnlock-{weekId}-{mode}");
    public static void SetWeekUnlocked(GameMode mode, string weekId, int value) => SaveInt($"WeekUnlock-{weekId}-{mode}", value);

    public static bool IsWeekCompleted(GameMode mode, string weekId) => IsSet($"WeekComplete-{weekId}-{mode}");
    public static void SetWeekCompleted(GameMode mode, string weekId, int value) => SaveInt($"WeekComplete-{weekId}-{mode}", value);

    /// <param name="prefix">
    /// Kind of the item: empty for characters, else "CO-", "OP-", "NOTE-", "MAP-", "SONG-", "healthbar-", "toucheffect-",
    /// "combotext-" or "countdown-".
    /// </param>
    public static bool IsItemUnlocked(string prefix, string id) => IsSet($"{prefix}UnlockCharacter{id}");
    public static void SetItemUnlocked(string prefix, string id, int value) => SaveInt($"{prefix}UnlockCharacter{id}", value);

    /// <summary>A character of the character test.</summary>
    public static bool IsTestCharacterUnlocked(string characterId) => IsSet("unlock_char_" + characterId);
    public static void SetTestCharacterUnlocked(string characterId, int value) => SaveInt("unlock_char_" + characterId, value);

    static bool AreSongsFree => GameConfig.NUMBER_ADS_TO_UNLOCK_SONG <= 0;

    static bool IsSongOpen((string Now, string Before) id) => IsSet("unlock_song_" + id.Now) || IsSet("unlock_song_" + id.Before);

    static int AdsCount((string Now, string Before) id) =>
        Math.Max(Prefs.GetInt("ads_song_" + id.Now), Prefs.GetInt("ads_song_" + id.Before));

    static (string Now, string Before) CharacterSongId(string songId, string characterId) =>
        ($"{GameMode.CharacterTest}_{characterId}_{songId}", GameStatic.MakeKeyForCharacterTestMode(songId, characterId));

    static (string Now, string Before) SongId(GameMode mode, string songId) => ($"{mode}_{songId}", mode switch
    {
        GameMode.SkywayFreePlay => GameStatic.MakeKeyForSkywayMode(songId),
        GameMode.FreePlayShottingGame => GameStatic.MakeKeyForShottingGameMode(songId),
        GameMode.CharacterTest => GameStatic.MakeKeyForCharacterTestMode(songId, ""),
        GameMode.TwoRumbler => GameStatic.MakeKeyForTwoRumblerMode(songId),
        _ => songId,
    });

    static string LegacyHighScoreId(GameMode mode, string id) => mode switch
    {
        GameMode.SkywayFreePlay or GameMode.TwoRumbler => "-2rumbler" + id,
        GameMode.FreePlayShottingGame => "shotting-" + id,
        GameMode.CharacterTest => "ctest-" + id,
        GameMode.StoryModeNoteUp => "note-up" + id,
        _ => id,
    };
}
