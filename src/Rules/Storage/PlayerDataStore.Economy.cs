using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// Coins, gacha items and the login bonus.
public static partial class PlayerDataStore
{
    public static int GetCoin() => Prefs.GetInt("PlayerCoin", GameConfig.DEFAULT_PLAYER_COIN);
    public static void SetCoin(int amount) => SaveInt("PlayerCoin", amount);
    public static void AddCoin(int amount) => SetCoin(GetCoin() + amount);
    public static void SubtractCoin(int amount) => SetCoin(GetCoin() - amount);

    /// <summary>What a gacha draw costs.</summary>
    public static int GetGachaItemCount(string itemId) => Prefs.GetInt("gachaItem_" + itemId);
    public static void SetGachaItemCount(string itemId, int count) => SaveInt("gachaItem_" + itemId, count);
    public static void AddGachaItem(string itemId, int amount) => SetGachaItemCount(itemId, GetGachaItemCount(itemId) + amount);

    /// <summary>The popup of the gacha has opened by itself; it does so once.</summary>
    public static bool IsGachaAutoShown(string gachaId) => IsSet("show_gacha_" + gachaId);
    public static void SetGachaAutoShown(string gachaId, int value) => SaveInt("show_gacha_" + gachaId, value);

    /// <summary>Day of the last coins for an advert; the first day of all while there is none.</summary>
    public static DateTime GetLastCoinAdsDate() => GetDay("lastTimeGetMoreCoin");
    public static void SetLastCoinAdsDate(DateTime day) => SetDay("lastTimeGetMoreCoin", day);
    public static int GetCoinAdsCountToday() => Prefs.GetInt("NumTimeGetMoreCoinByAdsInDay");
    public static void SetCoinAdsCountToday(int count) => SaveInt("NumTimeGetMoreCoinByAdsInDay", count);

    public static DateTime GetLastLoginDate() => GetDay("last-time-login");
    public static void SetLastLoginDate(DateTime day) => SetDay("last-time-login", day);

    /// <summary>Days on which the player came while this bonus ran.</summary>
    public static int GetLoginDayCount(string masterId) => Prefs.GetInt("login-day-" + masterId);
    public static void SetLoginDayCount(string masterId, int days) => SaveInt("login-day-" + masterId, days);

    public static bool IsLoginBonusClaimed(string masterId, int day) => IsSet(LoginBonus(masterId, day));
    public static void SetLoginBonusClaimed(string masterId, int day, int value) => SaveInt(LoginBonus(masterId, day), value);

    static string LoginBonus(string masterId, int day) => string.Create(CultureInfo.InvariantCulture, $"login-bonus-claimed-reward-{masterId}-{day}");

    static DateTime GetDay(string key) => DateText.Read(Prefs.GetText(key))?.Date ?? DateTime.MinValue;

    static void SetDay(string key, DateTime day)
    {
        Prefs.SetText(key, DateText.Write(day, DateText.Day));
        Prefs.Save();
    }
}
