using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

/// <summary>Who the player is and what the player has chosen. The selection screens write the ids in use.</summary>
public sealed class PlayerProfileStore : StorageService
{
    public const string
        DEFAULT_NOTE_ID = "default-note",
        DEFAULT_CHARACTER_ID = "default-player",
        DEFAULT_OPPONENT_ID = "default-op",
        DEFAULT_COMPANION_ID = "default-companion",
        DEFAULT_HEALTH_BAR_ID = "default-health-bar",
        DEFAULT_TOUCH_EFFECT_ID = "default-touch-effect",
        DEFAULT_COMBO_TEXT_ID = "default-combo-text",
        DEFAULT_COUNT_DOWN_ID = "default-count-down-start-game";

    const string Anonymous = "Anonymous", CatalogueDate = "CachedSongDataKey", AdsCatalogueDate = "CachedSongDataAdsKey";

    // What is in use

    public string GetInUseNoteId() => GetValue("NOTE-InUseCharacter", DEFAULT_NOTE_ID);
    public string GetInUseCharacterId() => GetValue("InUseCharacter", DEFAULT_CHARACTER_ID);
    public string GetInUseOpponentId() => GetValue("OP-InUseCharacter", DEFAULT_OPPONENT_ID);
    public string GetInUseCompanionId() => GetValue("CO-InUseCharacter", DEFAULT_COMPANION_ID);
    public string GetInUseHealthBarId() => GetValue("healthbar-InUseCharacter", DEFAULT_HEALTH_BAR_ID);
    public string GetInUseTouchEffectId() => GetValue("toucheffect-InUseCharacter", DEFAULT_TOUCH_EFFECT_ID);
    public string GetInUseComboTextId() => GetValue("combotext-InUseCharacter", DEFAULT_COMBO_TEXT_ID);
    public string GetInUseCountDownId() => GetValue("countdown-InUseCharacter", DEFAULT_COUNT_DOWN_ID);

    public bool HasCustomNote() => GetInUseNoteId() != DEFAULT_NOTE_ID;
    public bool HasCustomCharacter() => GetInUseCharacterId() != DEFAULT_CHARACTER_ID;
    public bool HasCustomOpponent() => GetInUseOpponentId() != DEFAULT_OPPONENT_ID;
    public bool HasCustomCompanion() => GetInUseCompanionId() != DEFAULT_COMPANION_ID;
    public bool HasCustomHealthBar() => GetInUseHealthBarId() != DEFAULT_HEALTH_BAR_ID;
    public bool HasCustomTouchEffect() => GetInUseTouchEffectId() != DEFAULT_TOUCH_EFFECT_ID;
    public bool HasCustomComboText() => GetInUseComboTextId() != DEFAULT_COMBO_TEXT_ID;
    public bool HasCustomCountDown() => GetInUseCountDownId() != DEFAULT_COUNT_DOWN_ID;

    public void ClearInUseCharacters()
    {
        DeleteValue("InUseCharacter");
        DeleteValue("OP-InUseCharacter");
        DeleteValue("CO-InUseCharacter");
    }

    // The furthest open week of an event, or of the story when the event is empty

    public int GetCurrentWeekUnlock(string eventId) => GetValue(eventId + "current-week-unlock", 0);
    public void SetCurrentWeekUnlock(string eventId, int week) => SetValue(eventId + "current-week-unlock", week);
    public int GetNoteUpCurrentWeekUnlock(string eventId) => GetValue($"current-week-unlock_{eventId}note-up", 0);
    public void SetNoteUpCurrentWeekUnlock(string eventId, int week) => SetValue($"current-week-unlock_{eventId}note-up", week);

    // Name and picture on leaderboards

    public string GetPlayerName() => GetValue("PlayerNameKey", Anonymous);
    public void SetPlayerName(string name) => SetValue("PlayerNameKey", name);
    public bool HasPlayerName() => GetPlayerName() != Anonymous;
    public string GetPlayerAvatarId() => GetValue("PlayerAvatarIdKey", "");
    public void SetPlayerAvatarId(string id) => SetValue("PlayerAvatarIdKey", id);

    // Age of what was downloaded: local time, to the minute. An unreadable date counts as none.

    public bool IsSongDataExpired() => IsOlderThan(CatalogueDate, GameConfig.NUM_HOUR_EXPIRE_SONGDATA) ?? true;
    public void SetSongDataCachedDate(DateTime date) => SetDate(CatalogueDate, date);
    public bool IsSongDataAdsExpired() => IsOlderThan(AdsCatalogueDate, GameConfig.NUM_HOUR_EXPIRE_SONGDATA_ADS) ?? true;
    public void SetSongDataAdsCachedDate(DateTime date) => SetDate(AdsCatalogueDate, date);

    /// <summary>Files without a date came with the game and stay.</summary>
    public bool IsSongAssetExpired(string songId) =>
        IsOlderThan("SongAssetKey_" + songId, GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA) ?? false;
    public void SetSongAssetDate(string songId, DateTime date) => SetDate("SongAssetKey_" + songId, date);
    public void DeleteSongAssetDate(string songId) => DeleteValue("SongAssetKey_" + songId);

    void SetDate(string key, DateTime date) => SetValue(key, DateText.Write(date, DateText.Minute));

    bool? IsOlderThan(string key, int hours) =>
        DateText.Read(GetValue(key, "")) is { } date ? (Clock.Now - date).TotalHours > hours : null;
}
