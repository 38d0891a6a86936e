using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// The player's name and picture, and the chosen characters and looks of the play field. A prefix keeps the kinds of choices
// apart.
public static partial class PlayerDataStore
{
    public const string
        DEFAULT_NOTE_ID = "default-note",
        DEFAULT_CHARACTER_ID = "default-player",
        DEFAULT_OPPONENT_ID = "default-op",
        DEFAULT_COMPANION_ID = "default-companion",
        DEFAULT_HEALTH_BAR_ID = "default-health-bar",
        DEFAULT_TOUCH_EFFECT_ID = "default-touch-effect",
        DEFAULT_COMBO_TEXT_ID = "default-combo-text",
        DEFAULT_COUNT_DOWN_ID = "default-count-down-start-game",
        DEFAULT_MAP_ID = "default-map",
        DEFAULT_SONG_ID = "default-song";

    /// <summary>Prefixes for songs whose stage, and for songs whose music, can be chosen for other songs.</summary>
    public const string MAP_PREFIX = "MAP-", SONG_PREFIX = "SONG-";

    const string Unnamed = "Anonymous";

    /// <summary>The name that other players see.</summary>
    public static readonly Saved<string> PlayerName = new("PlayerNameKey", Unnamed);
    public static bool HasPlayerName => PlayerName != Unnamed && !string.IsNullOrWhiteSpace(PlayerName);

    /// <summary>Name of the player's portrait; empty for the first one.</summary>
    public static readonly Saved<string> PlayerAvatarId = new("PlayerAvatarIdKey");

    public static Saved<string> InUseId(string prefix, string defaultId) => new(prefix + "InUseCharacter", defaultId);

    public static Saved<bool> IsItemUnlocked(string prefix, string id) => new($"{prefix}UnlockCharacter{id}");

    /// <summary>Id of the gun that the player has chosen.</summary>
    public static Saved<string> currentGunId => new("current_gun_id", GameConfig.DEFAULT_GUN_ID);

    /// <summary>Weapons can be unlocked and chosen separately, but no mode uses them yet.</summary>
    public static Saved<bool> IsWeaponUnlocked(string id) => new("UnlockWeapon" + id);
    public static Saved<string> InUseWeapon(string usual) => new("InUseWeapon", usual);

    public static Saved<bool> IsStageUnlocked(string songId) => IsItemUnlocked(MAP_PREFIX, songId);
    public static Saved<bool> IsMusicUnlocked(string songId) => IsItemUnlocked(SONG_PREFIX, songId);

    /// <summary>Whether characters with this voice sing with it in songs that have a melody.</summary>
    /// <param name="voice">Id of the voice, as returned by <see cref="Characters.CastRecord.VoiceOf"/>.</param>
    public static Saved<bool> IsVoiceOn(string voice) => new("CharacterVoice" + voice, true);

    /// <param name="noteId">Id of the note skin, "_" and the lane.</param>
    public static Color GetNoteColor(string noteId) =>
        new(NoteColor("R", noteId), NoteColor("G", noteId), NoteColor("B", noteId));

    public static void SetNoteColor(string noteId, Color color) => Prefs.RunTransaction(() =>
    {
        NoteColor("R", noteId).Value = color.R;
        NoteColor("G", noteId).Value = color.G;
        NoteColor("B", noteId).Value = color.B;
    });

    static Saved<float> NoteColor(string part, string noteId) => new($"NOTE-Color-{part}-{noteId}", 1);
}
