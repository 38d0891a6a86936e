using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

// What of a song the player has opened: rising notes, and the second singer.
public sealed partial class Song
{
    /// <summary>Songs in which the opponent may be played from the start.</summary>
    static readonly string[] openForSecondCharacter = [TutorialId, "pay-the-crow"];

    public bool IsNoteUpUnlocked(GameMode mode) => GameConfig.IS_LOCK_NOTE_UP < 1 || Prefs.GetInt(NoteUpKey(mode)) > 0;

    public void UnlockNoteUp(GameMode mode) => Prefs.SetInt(NoteUpKey(mode), 1);

    public bool IsSecondCharacterUnlocked() =>
        GameConfig.IS_LOCK_SWAP_CHARACTER < 1 || Prefs.GetInt(SecondCharacterKey) > 0 || openForSecondCharacter.Contains(id);

    public void UnlockSecondCharacter() => Prefs.SetInt(SecondCharacterKey, 1);

    string SecondCharacterKey => "IsUnlockChar2" + id;

    string NoteUpKey(GameMode mode) => (mode == GameMode.FreePlay ? "" : $"{mode}-") + "unlock-note_up-" + id;
}
