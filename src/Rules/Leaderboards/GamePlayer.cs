using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Leaderboards;

/// <summary>A player, as seen by other players.</summary>
public class GamePlayer
{
    public string name = "", playerId = "", gamePackageId = "", avatarId = "";

    /// <summary>The player on this computer, with the current name and picture.</summary>
    public static GamePlayer CurrentPlayer => new()
    {
        name = PlayerDataStore.PlayerName,
        playerId = ExtendedRequest.DeviceId,
        gamePackageId = GameConfig.PACKAGE_ID,
        avatarId = PlayerDataStore.PlayerAvatarId,
    };
}

/// <summary>
/// A player on a leaderboard. For the player on this computer, the current name and picture replace those of the service.
/// </summary>
public class LeaderboardPlayer : GamePlayer
{
    public float score;

    public bool IsMainPlayer => Identity.Id == ExtendedRequest.DeviceId;
    public string Name => IsMainPlayer ? PlayerDataStore.PlayerName : Identity.Name;
    public string AvatarId => IsMainPlayer ? PlayerDataStore.PlayerAvatarId : Identity.AvatarId;

    protected virtual (string Id, string Name, string AvatarId) Identity => (playerId, name, avatarId);
}

/// <summary>A player on the leaderboard of a song, where name and picture are packed into the id.</summary>
public sealed class SongLeaderboardPlayer : LeaderboardPlayer
{
    const char Separator = '_';

    public static string Pack(GamePlayer player) => string.Join(Separator, player.playerId, player.name, player.avatarId);

    protected override (string Id, string Name, string AvatarId) Identity
    {
        get
        {
            // The name may contain the separator, too
            var parts = playerId.Split(Separator);
            if (parts.Length < 2) return (playerId, "", "");
            if (parts.Length == 2) return (parts[0], "", "");
            return (parts[0], string.Join(Separator, parts[1..^1]), parts[^1]);
        }
    }
}
