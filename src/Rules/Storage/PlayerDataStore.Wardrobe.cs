using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// How the player wants to be called, and characters and the play field to be. A prefix keeps each kind of things apart from the others.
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

    /// <summary>Of the songs whose stage, and whose music, can be chosen for every other song.</summary>
    public const string MAP_PREFIX = "MAP-", SONG_PREFIX = "SONG-";

    const string Unnamed = "Anonymous";

    /// <summary>The name under which others know the player.</summary>
    public static readonly Saved<string> PlayerName = new("PlayerNameKey", Unnamed);
    public static bool HasPlayerName => PlayerName != Unnamed && !string.IsNullOrWhiteSpace(PlayerName);

    /// <summary>Name of the picture beside it; empty for the first of all.</summary>
    public static readonly Saved<string> PlayerAvatarId = new("PlayerAvatarIdKey");

    public static Saved<string> InUseId(string prefix, string defaultId) => new(prefix + "InUseCharacter", defaultId);

    public static Saved<bool> IsItemUnlocked(string prefix, string id) => new($"{prefix}UnlockCharacter{id}");

    /// <summary>The gun with which the player shoots.</summary>
    public static Saved<string> currentGunId => new("current_gun_id", GameConfig.DEFAULT_GUN_ID);

    /// <summary>Weapons are a choice of their own; no mode reads it yet.</summary>
    public static Saved<bool> IsWeaponUnlocked(string id) => new("UnlockWeapon" + id);
    public static Saved<string> InUseWeapon(string usual) => new("InUseWeapon", usual);

    public static Saved<bool> IsStageUnlocked(string songId) => IsItemUnlocked(MAP_PREFIX, songId);
    public static Saved<bool> IsMusicUnlocked(string songId) => IsItemUnlocked(SONG_PREFIX, songId);

    /// <summary>Who has this voice sings with it, if there is a melody.</summary>
    /// <param name="voice">As <see cref="Characters.CastRecord.VoiceOf"/> names it.</param>
    public static Saved<bool> IsVoiceOn(string voice) => new("CharacterVoice" + voice, true);

    /// <param name="noteId">Note skin, "_" and lane.</param>
    public static Color GetNoteColor(string noteId) => new(NoteColor("R", noteId), NoteColor("G", noteId), NoteColor("B", noteId));

    public static void SetNoteColor(string noteId, Color color) => Prefs.Together(() =>
        (NoteColor("R", noteId).Value, NoteColor("G", noteId).Value, NoteColor("B", noteId).Value) = (color.R, color.G, color.B));

    static Saved<float> NoteColor(string part, string noteId) => new($"NOTE-Color-{part}-{noteId}", 1);
}
