using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// What the player can spend, and what was paid for.
public static partial class PlayerDataStore
{
    static readonly Saved<int> coins = new("PlayerCoin", () => GameConfig.DEFAULT_PLAYER_COIN);

    public static int GetCoin() => coins;

    public static void SetCoin(int amount) => coins.Value = amount;

    public static void AddCoin(int amount) => SetCoin(int.CreateSaturating((long)GetCoin() + amount));

    public static void SubtractCoin(int amount) => SetCoin(GetCoin() - amount);

    /// <summary>Tickets of a kind.</summary>
    public static Saved<int> GachaItemCount(string item) => new("gachaItem_" + item);

    /// <summary>The lucky dip has opened by itself; it does so once.</summary>
    public static Saved<bool> IsGachaAutoShown(string gachaId) => new("show_gacha_" + gachaId);

    /// <summary>Adverts watched for coins on the day of the date.</summary>
    public static readonly Saved<int> CoinAdsCountToday = new("NumTimeGetMoreCoinByAdsInDay");
    public static readonly Saved<DateTime?> LastCoinAdsDate = new("lastTimeGetMoreCoin");

    // Daily gifts
    /// <summary>Days on which the player came, as long as these gifts were there.</summary>
    public static Saved<int> LoginDayCount(string bonusId) => new("login-day-" + bonusId);
    public static readonly Saved<DateTime?> LastLoginDate = new("last-time-login");
    public static Saved<bool> IsLoginBonusClaimed(string bonusId, int day) => new($"login-bonus-claimed-reward-{bonusId}-{day}");

    /// <summary>Only adverts that the player asks for are shown.</summary>
    public static readonly Saved<bool> IsRemoveAds = new("remove_ads");
}
