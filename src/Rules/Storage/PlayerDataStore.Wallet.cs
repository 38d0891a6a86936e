using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// What the player can spend, and what was paid for.
public static partial class PlayerDataStore
{
    static readonly Saved<int> coins = new("PlayerCoin", () => GameConfig.DEFAULT_PLAYER_COIN);

    public static int GetCoin() => coins;

    public static void SetCoin(int amount) => coins.Value = amount;

    public static void AddCoin(int amount) => SetCoin(GetCoin() + amount);

    public static void SubtractCoin(int amount) => SetCoin(GetCoin() - amount);

    /// <summary>Only adverts that the player asks for are shown.</summary>
    public static readonly Saved<bool> IsRemoveAds = new("remove_ads");
}
