namespace Hitline.Game.Economy;

/// <summary>
/// Keeps all coin counters up to date. Whatever changes the player's coins has to call <see cref="UpdatePlayerCoin"/>.
/// </summary>
public sealed class PlayerInfoController
{
    public static readonly PlayerInfoController Instance = new();

    readonly List<PlayerInfo> playerInfos = [];

    public void Register(PlayerInfo bar)
    {
        if (!playerInfos.Contains(bar)) playerInfos.Add(bar);
    }

    public void Unregister(PlayerInfo bar) => playerInfos.Remove(bar);

    public void UpdatePlayerCoin()
    {
        foreach (var bar in playerInfos) bar.UpdateCoinInfo();
    }
}
