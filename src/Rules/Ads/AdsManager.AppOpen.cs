using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

// App open ads: shown while the game starts or when the player returns to it, but not to new players.
public static partial class AdsManager
{
    static int appOpenCount;

    /// <summary>Time from which the interval before the next app open ad counts, in seconds of <see cref="Clock"/>.</summary>
    public static double lastTimeShowAppOpenAd { get; set; }

    static bool CanShowAppOpen =>
        service is not null
        && !isNoAds
        && PlayerDataStore.GameLaunchCount >= GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS;

    /// <summary>Loads an app open ad. Returns false if none may be shown.</summary>
    public static bool AppOpen_LoadAds(Action loadCb)
    {
        if (CanShowAppOpen) appOpen.Load(service, loadCb);
        return CanShowAppOpen;
    }

    /// <param name="checkInterval">Whether to keep the minimum interval to other ads.</param>
    public static void AppOpen_ShowAdIfAvailable(bool checkInterval)
    {
        if (IsOnScreen || !CanShowAppOpen || !appOpen.IsReady) return;
        if (appOpenCount >= GameConfig.NUMBER_TIME_SHOW_APP_OPEN_ADS) return;
        var last = Math.Max(pacing.Last, lastTimeShowAppOpenAd);
        if (checkInterval && Clock.Seconds - last < GameConfig.TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS) return;
        appOpenCount++;
        Show(appOpen, _ => lastTimeShowAppOpenAd = Clock.Seconds);
    }
}
