using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>The singers of the character test, in display order.</summary>
public sealed class CharacterConfig
{
    public const string File = "CharacterConfig.json";

    public List<CharacterData> characterData = [];

    /// <summary>Unlocks the singers that are available from the start.</summary>
    public void UnlockDefaults()
    {
        foreach (var id in GameConfig.UNLOCK_CHARACTER_ID_DEFAULT.Split(','))
            characterData.Find(singer => singer.characterID == id)?.Unlock();
    }
}

/// <summary>A singer of the character test.</summary>
public sealed class CharacterData
{
    /// <summary>Id in the cast.</summary>
    public string characterID = "";
    public string characterIcon = "";
    /// <summary>How the singer sounds, in a few English words.</summary>
    public string description = "";

    /// <summary>One sound for each lane.</summary>
    public List<string> voices = [];
    /// <summary>Whether the singer uses <see cref="voices"/> instead of the voice from the cast.</summary>
    public bool singsByLane;
    /// <summary>
    /// For each lane, the key at which its sound plays as recorded. <see cref="instOffsets"/> overrides them for single songs.
    /// </summary>
    public List<int> commonInstOffsets = [];
    public List<CharacterSongData> instOffsets = [];

    /// <summary>Ids in the character test's own catalogue. The first song is unlocked together with the singer.</summary>
    public List<string> songIds = [];

    public bool IsUnlocked => PlayerDataStore.IsTestSingerOpen(characterID);

    public List<int> GetInstOffsets(string songId) =>
        instOffsets.Find(song => song.songId == songId)?.instOffsets ?? commonInstOffsets;

    public void Unlock() => Prefs.RunTransaction(() =>
    {
        PlayerDataStore.IsTestSingerOpen(characterID).Value = true;
        if (songIds.Count > 0) PlayerDataStore.SetSongUnlocked(GameMode.CharacterTest, $"{characterID}_{songIds[0]}");
    });
}

public sealed class CharacterSongData
{
    public string songId = "";
    public List<int> instOffsets = [];
}
