using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>Coins that players earn by watching ads.</summary>
public static class FreeCoins
{
    const string Event = "Coin:GetMore:WatchAds";

    /// <summary>Whether the player can still watch ads for coins today.</summary>
    public static bool IsOffered => GameConfig.GET_MORE_COIN_BY_ADS_ENABLE >= 1
        && PlayerDataStore.CoinAdsCountToday < GameConfig.NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY;

    /// <summary>
    /// Resets the count of watched ads on a new day. Setting the clock back resets nothing, but the next day after that does.
    /// </summary>
    public static void ResetDailyFreeCoinCount() => Prefs.RunTransaction(() =>
    {
        var today = Clock.Now.Date;
        if (today > (PlayerDataStore.LastCoinAdsDate.Value ?? DateTime.MinValue)) PlayerDataStore.CoinAdsCountToday.Value = 0;
        PlayerDataStore.LastCoinAdsDate.Value = today;
    });

    /// <summary>Returns the factor by which an ad multiplies earned coins, for a position of the needle from 0 to 1.</summary>
    public static float MultiplierAt(float needle)
    {
        var scale = GameConfig.LIST_COIN_BOOST_RATE_BY_ADS;
        return scale[Math.Clamp((int)(needle * scale.Length), 0, scale.Length - 1)];
    }

    /// <summary>Multiplies coins that the player has already received, by adding the difference.</summary>
    /// <returns>The multiplied amount.</returns>
    public static int Multiply(int coins, float times)
    {
        var more = (int)((times - 1) * coins);
        PlayerDataStore.AddCoin(more);
        AnalyticsEvents.OnDesignEvent(Event);
        return coins + more;
    }

    /// <summary>Gives the player the coins for a watched ad.</summary>
    public static void Earn()
    {
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.AddCoin(GameConfig.NUM_COIN_GET_MORE_BY_ADS);
            PlayerDataStore.CoinAdsCountToday.Value++;
        });
        AnalyticsEvents.OnDesignEvent(Event);
    }
}
