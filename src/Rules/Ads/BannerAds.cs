using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

/// <summary>
/// Promotional banners from a server, each for a certain placement in the game. Settings choose their source: the game's own
/// service, whose list is cached for a while, the cloud code, or the settings themselves. They are requested once per start of
/// the game.
/// </summary>
public static class BannerAds
{
    public const string
        HomeFullscreen = "home-fullscreen",
        Home = "home-banner",
        Support = "support",
        ForceUpdate = "force-update";

    /// <summary>Prefix for the placement below the results of a story week's songs, followed by the name of the week.</summary>
    public const string OfWeek = "result-";

    const string EveryGame = "Android";

    static BannerDataList? listBanner;
    static bool isFetchStarted;

    /// <summary>Whether the full-screen banner of the start screen was shown, which happens once per start of the game.</summary>
    public static bool isHomeFullscreenShown;

    /// <summary>One banner for each story week that only other games have.</summary>
    public static List<BannerData> listWeekBanner { get; private set; } = [];

    static string AppKey => $"{GameConfig.PACKAGE_ID}.{EveryGame}";

    public static void Reset()
    {
        listBanner = null;
        isFetchStarted = false;
        isHomeFullscreenShown = false;
        listWeekBanner = [];
    }

    /// <summary>Returns a placement's banners, with those not clicked yet first; null until the list has arrived.</summary>
    public static List<BannerData>? For(string placement)
    {
        StartFetchIfNeeded(placement);
        if (listBanner is null) return null;
        if (placement == HomeFullscreen && GameConfig.CLOUD_ADS_BANNER_FULL_ENABLE < 1) return [];
        var here = listBanner.All
            .Where(banner => banner.adsId == placement && (placement != ForceUpdate || banner.NeedsUpdate))
            .ToList();
        IEnumerable<BannerData>[] rules =
        [
            here.Where(banner => banner.gameId.Length == 0 || banner.gameId == AppKey),
            listBanner.All.Where(banner => string.Equals(OfWeek + banner.week, placement, StringComparison.OrdinalIgnoreCase)),
            here.Where(banner => banner.gameId == EveryGame),
        ];
        var chosen = rules.FirstOrDefault(found => found.Any(), []);
        return
        [
            .. chosen
                .OrderBy(banner => PlayerDataStore.IsBannerClicked(banner.id).Value)
                .Select(banner => banner with { adsId = placement }), // clicks are reported for this placement
        ];
    }

    /// <summary>Reports that the player sees a banner.</summary>
    public static void Show(BannerData banner)
    {
        if (banner.id.Length > 0) AdsBannerClient.ReportBannerViewed(banner.id);
    }

    /// <summary>Opens the page that a banner links to, and reports the click.</summary>
    public static void OpenLink(BannerData banner)
    {
        if (banner.id.Length == 0) AdsBannerClient.CountClick(banner.adsId);
        else
        {
            if (banner.adsId != ForceUpdate) PlayerDataStore.IsBannerClicked(banner.id).Value = true;
            AdsBannerClient.ReportBannerClicked(banner.id);
        }
        Links.Open(banner.url);
        AnalyticsEvents.OnBannerClick(banner.adsId);
    }

    static void StartFetchIfNeeded(string placement)
    {
        if (isFetchStarted || !RemoteConfig.isLoad) return;
        if (GameConfig.IS_SHOW_MY_ADS_POPUP <= 0 || GameConfig.IS_CALL_API_REQUEST <= 0) return;
        isFetchStarted = true;
        if (GameConfig.USE_CONFIG_ADS_BANNER > 0) FetchElsewhere(placement);
        else if (BannerDataList.Read(PlayerDataStore.Banners) is { Expired: false } kept) Use(kept);
        else if (ApiRequestRunner.HasServer) AdsBannerClient.GetBanners(Store, () => Log.Info("Could not get banner"));
    }

    static void FetchElsewhere(string placement)
    {
        if (GameConfig.IS_GET_BANNER_FROM_ENGINE > 0)
        {
            Use(BannerDataList.Read(GameConfig.BANNER_LIST));
            return;
        }
        if (!GSRestAPI.HasServer) return;
        var request = RecordWriter.ToJson(new BannerRequest { gameId = AppKey, adsId = placement });
        GSRestAPI.GetRequest(request, response => Use(BannerDataList.Read(response)), null, "ads_master.json");
    }

    static void Store(BannerDataList list)
    {
        PlayerDataStore.Banners.Value = RecordWriter.ToJson(list);
        Use(list);
    }

    static void Use(BannerDataList? list)
    {
        listBanner = list;
        if (list is not null)
        {
            var pictures = list.All
                .SelectMany(banner => new[] { banner.imageUrl, banner.bgUrl })
                .Where(url => url.Length > 0)
                .Select(url => TextUtils.GetLocalCachePath(url, Folder.Banners));
            FileStore.KeepOnly(Folder.Banners, pictures);
        }
        var weekNames = LevelController.ins.GetListWeekName();
        var ofOtherGames = (list?.All ?? []).Where(banner =>
            banner.week.Length > 0
            && banner.gameId.Contains(EveryGame, StringComparison.OrdinalIgnoreCase)
            && !weekNames.Contains(banner.week));
        listWeekBanner =
        [
            .. ofOtherGames
                .DistinctBy(banner => banner.week)
                .Select(banner => banner with { adsId = OfWeek + banner.week }),
        ];
        LevelController.ins.weekBannerCount = listWeekBanner.Count;
    }

    /// <summary>Request to the cloud code. Its first member names the function to call.</summary>
    sealed class BannerRequest
    {
        public bool get_banner_ads = true;
        public required string gameId, adsId;
    }
}
