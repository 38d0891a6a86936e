using static Hitline.Rules.Characters.CharacterResourceCollection;
using static Hitline.Rules.Storage.PlayerDataStore;

namespace Hitline.Rules.Characters;

/// <summary>The characters that players can choose for each role, and those they have chosen.</summary>
public sealed class SelectedCharacterResource
{
    public static SelectedCharacterResource Instance { get; private set; } = new();

    public readonly CharacterResourceCollection
        players = new("characters/collections/players", CastRecord.FolderName, PLAYER_PREFIX, DEFAULT_CHARACTER_ID),
        companions = new("characters/collections/companions", CastRecord.FolderName, COMPANION_PREFIX, DEFAULT_COMPANION_ID),
        opponents = new("characters/collections/opponents", CastRecord.FolderName, OP_PREFIX, DEFAULT_OPPONENT_ID);

    public IEnumerable<CharacterResourceCollection> All => [players, companions, opponents];

    public static void Reset() => Instance = new();

    /// <summary>Replaces the stage's own characters with those that the player has chosen.</summary>
    public void Enter(StageRecord stage)
    {
        if (!stage.isAllowChangeCharacter) return;
        stage.myPlayer.Replace(players.GetCustom());
        stage.companionPlayer.Replace(companions.GetCustom());
        stage.opPlayer.Replace(opponents.GetCustom());
    }
}
