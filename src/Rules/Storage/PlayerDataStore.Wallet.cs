using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// Coins, tickets and daily gifts of the player, and removed ads.
public static partial class PlayerDataStore
{
    static readonly Saved<int> coins = new("PlayerCoin", () => GameConfig.DEFAULT_PLAYER_COIN);

    public static int GetCoin() => coins;

    public static void SetCoin(int amount) => coins.Value = amount;

    public static void AddCoin(int amount) => SetCoin(int.CreateSaturating((long)GetCoin() + amount));

    public static void SubtractCoin(int amount) => SetCoin(GetCoin() - amount);

    /// <summary>Number of tickets of one kind.</summary>
    public static Saved<int> GachaItemCount(string item) => new("gachaItem_" + item);

    /// <summary>Whether a lucky dip has opened automatically, which happens only once.</summary>
    public static Saved<bool> IsGachaAutoShown(string gachaId) => new("show_gacha_" + gachaId);

    /// <summary>Number of ads watched for coins on the day of <see cref="LastCoinAdsDate"/>.</summary>
    public static readonly Saved<int> CoinAdsCountToday = new("NumTimeGetMoreCoinByAdsInDay");
    public static readonly Saved<DateTime?> LastCoinAdsDate = new("lastTimeGetMoreCoin");

    // Daily gifts
    /// <summary>Number of days on which the player has opened the game while these gifts were available.</summary>
    public static Saved<int> LoginDayCount(string bonusId) => new("login-day-" + bonusId);
    public static readonly Saved<DateTime?> LastLoginDate = new("last-time-login");
    public static Saved<bool> IsLoginBonusClaimed(string bonusId, int day) => new($"login-bonus-claimed-reward-{bonusId}-{day}");

    /// <summary>Whether ads are removed. Those that the player asks for are still shown.</summary>
    public static readonly Saved<bool> IsRemoveAds = new("remove_ads");
}
