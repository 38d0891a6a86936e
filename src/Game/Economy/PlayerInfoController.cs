namespace Hitline.Game.Economy;

/// <summary>Whoever changes the player's coins tells it, so that every coin bar shows the new count.</summary>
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
