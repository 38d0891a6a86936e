using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>Coins that players get for watching an advert.</summary>
public static class FreeCoins
{
    const string Event = "Coin:GetMore:WatchAds";

    /// <summary>There are some left for today.</summary>
    public static bool IsOffered => GameConfig.GET_MORE_COIN_BY_ADS_ENABLE >= 1
        && PlayerDataStore.CoinAdsCountToday < GameConfig.NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY;

    /// <summary>On a later day than the last one the count begins anew. A clock that is set back changes nothing, and the next later day counts again.</summary>
    public static void ResetDailyFreeCoinCount() => Prefs.Together(() =>
    {
        var today = Clock.Now.Date;
        if (today > (PlayerDataStore.LastCoinAdsDate.Value ?? DateTime.MinValue)) PlayerDataStore.CoinAdsCountToday.Value = 0;
        PlayerDataStore.LastCoinAdsDate.Value = today;
    });

    /// <summary>By how much an advert multiplies earned coins, with the needle at a share of its scale.</summary>
    public static float BoostAt(float needle)
    {
        var scale = GameConfig.LIST_COIN_BOOST_RATE_BY_ADS;
        return scale[Math.Clamp((int)(needle * scale.Length), 0, scale.Length - 1)];
    }

    /// <summary>Adds what the multiple of coins is more than the coins themselves, which the player has already.</summary>
    /// <returns>All of them.</returns>
    public static int Multiply(int coins, float times)
    {
        var more = (int)((times - 1) * coins);
        PlayerDataStore.AddCoin(more);
        AnalyticsEvents.OnDesignEvent(Event);
        return coins + more;
    }

    /// <summary>The advert has been watched.</summary>
    public static void Earn()
    {
        Prefs.Together(() =>
        {
            PlayerDataStore.AddCoin(GameConfig.NUM_COIN_GET_MORE_BY_ADS);
            PlayerDataStore.CoinAdsCountToday.Value++;
        });
        AnalyticsEvents.OnDesignEvent(Event);
    }
}
