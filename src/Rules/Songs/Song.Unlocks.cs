using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// Which parts of a song the player has unlocked, such as rising notes and the second singer.
public sealed partial class Song
{
    /// <summary>Songs in which the opponent may be played from the start.</summary>
    static readonly string[] openForSecondCharacter = [TutorialId, "pay-the-crow"];

    /// <summary>Returns the id under which locks and best scores are saved. In the character test, each singer has one.</summary>
    public string StorageId(GameMode mode) =>
        mode == GameMode.CharacterTest && LevelController.ins.TestedSinger is { } singer ? $"{singer.characterID}_{id}" : id;

    /// <summary>Whether the song is unlocked. If songs need no ads, only those with a price of their own can be locked.</summary>
    public bool IsUnlocked(GameMode mode) =>
        (PlayerDataStore.AreSongsFree && unlockType is SongUnlockType.ALL or SongUnlockType.BY_ADS)
        || PlayerDataStore.WasSongOpened(mode, StorageId(mode));

    public bool IsNoteUpUnlocked(GameMode mode) => GameConfig.IS_LOCK_NOTE_UP < 1 || PlayerDataStore.IsNoteUpOpened(mode, id);

    public void UnlockNoteUp(GameMode mode) => PlayerDataStore.IsNoteUpOpened(mode, id).Value = true;

    public bool IsSecondCharacterUnlocked() =>
        GameConfig.IS_LOCK_SWAP_CHARACTER < 1
        || PlayerDataStore.IsSecondCharacterOpened(id)
        || openForSecondCharacter.Contains(id);

    public void UnlockSecondCharacter() => PlayerDataStore.IsSecondCharacterOpened(id).Value = true;
}
