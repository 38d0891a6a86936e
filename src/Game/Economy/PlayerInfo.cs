using System.Globalization;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>The coin bar of a screen.</summary>
public sealed class PlayerInfo : Component
{
    public Label coinText = null!;

    public static Node Build(Node parent)
    {
        var bar = parent.Plate("coins", "pill").Sized(240, 88);
        bar.Icon("coin", 54).Left(26);
        var text = bar.Line("amount", 36, Look.Cream, Align.Right, Look.Title);
        text.Node.Stretch(left: 90, right: 30);
        bar.Add(new PlayerInfo { coinText = text });
        return bar;
    }

    public void UpdateCoinInfo() => coinText.Text = PlayerDataStore.GetCoin().ToString(CultureInfo.InvariantCulture);

    protected override void OnStart()
    {
        PlayerInfoController.Instance.Register(this);
        Node.Active = GameConfig.IS_COIN_SYSTEM_ENABLED >= 1;
        UpdateCoinInfo();
    }

    protected override void OnDestroy() => PlayerInfoController.Instance.Unregister(this);
}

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
