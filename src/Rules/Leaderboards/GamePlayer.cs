using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Leaderboards;

/// <summary>Who somebody is to other players.</summary>
public class GamePlayer
{
    public string name = "", playerId = "", gamePackageId = "", avatarId = "";

    /// <summary>Whoever plays on this computer, as of now.</summary>
    public static GamePlayer CurrentPlayer => new()
    {
        name = PlayerDataStore.PlayerName, playerId = ExtendedRequest.DeviceId, gamePackageId = GameConfig.PACKAGE_ID, avatarId = PlayerDataStore.PlayerAvatarId,
    };
}

/// <summary>Somebody on a leaderboard. Whoever plays here is shown as they call themselves now, whatever the service says.</summary>
public class LeaderboardPlayer : GamePlayer
{
    public float score;

    public bool IsMainPlayer => Told.Id == ExtendedRequest.DeviceId;
    public string Name => IsMainPlayer ? PlayerDataStore.PlayerName : Told.Name;
    public string AvatarId => IsMainPlayer ? PlayerDataStore.PlayerAvatarId : Told.AvatarId;

    protected virtual (string Id, string Name, string AvatarId) Told => (playerId, name, avatarId);
}

/// <summary>Somebody on the board of a song, where name and picture are packed into the id.</summary>
public sealed class SongLeaderboardPlayer : LeaderboardPlayer
{
    const char Seam = '_';

    public static string Pack(GamePlayer player) => string.Join(Seam, player.playerId, player.name, player.avatarId);

    protected override (string Id, string Name, string AvatarId) Told =>
        playerId.Split(Seam) is [var id, .. var name, var avatar] ? (id, string.Join(Seam, name), name.Length > 0 ? avatar : "") : (playerId, "", "");
}
