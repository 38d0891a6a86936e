using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

// The advert that greets players who know the game: while it starts, or when they come back to it.
public static partial class AdsManager
{
    static int appOpenCount;

    /// <summary>For a while after this moment no advert greets who comes back.</summary>
    public static double lastTimeShowAppOpenAd { get; set; }

    static bool MayGreet => service is not null && !isNoAds && PlayerDataStore.GameLaunchCount >= GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;

    /// <summary>Gets one ready. False when none may come.</summary>
    public static bool AppOpen_LoadAds(Action loadCb)
    {
        if (MayGreet) appOpen.Load(service, loadCb);
        return MayGreet;
    }

    /// <param name="checkInterval">Only at a distance from other adverts.</param>
    public static void AppOpen_ShowAdIfAvailable(bool checkInterval)
    {
        if (IsOnScreen || !MayGreet || !appOpen.IsReady || appOpenCount >= GameConfig.NUMBER_TIME_SHOW_APP_OPEN_ADS) return;
        var last = Math.Max(pacing.Last, lastTimeShowAppOpenAd);
        if (checkInterval && Clock.Seconds - last < GameConfig.TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS) return;
        appOpenCount++;
        Show(appOpen, _ => lastTimeShowAppOpenAd = Clock.Seconds);
    }
}
