using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

// The banner along the bottom edge: shown in menus, and during runs only to players who have played enough songs.
public static partial class AdsManager
{
    static bool isBannerWanted;

    /// <summary>Height of the visible banner in screen pixels; 0 without one.</summary>
    public static int BannerHeight { get; private set; }

    /// <summary>Shows the banner as soon as it is loaded.</summary>
    public static void showBannerView()
    {
        if (isNoAds) return;
        isBannerWanted = true;
        if (banner.IsLoaded)
        {
            ShowLoadedBanner();
            return;
        }
        AnalyticsEvents.OnDesignEvent("Ads:FailedShow:bannerView");
        banner.Load(service, ShowLoadedBanner);
    }

    /// <param name="force">Whether to hide the banner even where it may stay visible during runs.</param>
    public static void hideBannerView(bool force)
    {
        var mayStay = GameConfig.IS_SHOW_BANNER_IN_GAME > 0
            || PlayerDataStore.SongPlayCount >= GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME;
        if (mayStay && !force) return;
        isBannerWanted = false;
        BannerHeight = 0;
        service?.HideBanner();
    }

    /// <summary>Raised when the player clicks the banner.</summary>
    public static event Action? BannerClicked;

    public static void ClickBanner()
    {
        AnalyticsEvents.OnDesignEvent("Ads:OnAdClicked:BannerView");
        PlayerDataStore.LastTimeOutGame.Reset(); // only a click during a song counts; its handler sets the time again
        BannerClicked?.Invoke();
    }

    static void ShowLoadedBanner()
    {
        if (!isBannerWanted) return;
        BannerHeight = service!.ShowBanner();
    }
}
