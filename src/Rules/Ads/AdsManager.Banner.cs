using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

// The strip along the lower edge: there in menus, and in runs only for those who have played a while.
public static partial class AdsManager
{
    static bool isBannerWanted;

    /// <summary>How many pixels of the screen the banner covers, from its lower edge; 0 without one.</summary>
    public static int BannerHeight { get; private set; }

    /// <summary>Shows the banner, as soon as there is one.</summary>
    public static void showBannerView()
    {
        if (isNoAds) return;
        isBannerWanted = true;
        if (banner.IsLoaded)
        {
            PlaceBanner();
            return;
        }
        AnalyticsEvents.OnDesignEvent("Ads:FailedShow:bannerView");
        banner.Load(service, PlaceBanner);
    }

    /// <param name="force">Otherwise it stays where runs may have one, too.</param>
    public static void hideBannerView(bool force)
    {
        var mayStay = GameConfig.IS_SHOW_BANNER_IN_GAME > 0
            || PlayerDataStore.SongPlayCount >= GameConfig.NUM_LEVEL_SHOW_BANNER_IN_GAME;
        if (mayStay && !force) return;
        (isBannerWanted, BannerHeight) = (false, 0);
        service?.HideBanner();
    }

    /// <summary>The player has followed the banner.</summary>
    public static event Action? BannerClicked;

    public static void ClickBanner()
    {
        AnalyticsEvents.OnDesignEvent("Ads:OnAdClicked:BannerView");
        PlayerDataStore.LastTimeOutGame.Forget(); // only a click in a song counts
        BannerClicked?.Invoke();
    }

    static void PlaceBanner()
    {
        if (!isBannerWanted) return;
        BannerHeight = service!.ShowBanner();
    }
}
