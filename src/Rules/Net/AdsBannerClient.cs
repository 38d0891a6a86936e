using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Client of the banner service, which sends banners for the game and counts their views and clicks.</summary>
public static class AdsBannerClient
{
    static readonly ApiRequestRunner service = new("/adsBanners", () => GameConfig.BANNER_TOKEN);

    public static void GetBanners(Action<BannerDataList> onSuccess, Action onFailed) =>
        service.Get("", [("gamePackageId", GameConfig.PACKAGE_ID), ("os", ExtendedRequest.Os)], onSuccess, onFailed);

    public static void ReportBannerClicked(string id) =>
        service.Post<GeneralResponse>("/click", new OnAdsBannerClickedRequest { bannerId = id });

    public static void ReportBannerViewed(string id) =>
        service.Post<GeneralResponse>("/view", new OnAdsBannerViewedRequest { rawBannerIds = id });

    /// <summary>Counts a click on a banner that the service doesn't know, by placement and date.</summary>
    public static void CountClick(string placement)
    {
        if (GameConfig.IS_CALL_API_REQUEST <= 0 || GameConfig.HIT_COUNTER_URL.Length == 0) return;
        TimeData.FetchDate(day =>
        {
            var key = $"{GameConfig.PACKAGE_ID}/{placement}-{day.year}-{day.month}-{day.day}";
            var request = WebRequestHelper.Get($"{GameConfig.HIT_COUNTER_URL}/hit/{key}");
            Web.Send(request, static _ => 0, static _ => { }, static _ => { });
        });
    }

    sealed class OnAdsBannerClickedRequest
    {
        public required string bannerId;
        public string gamePackageId = GameConfig.PACKAGE_ID, os = ExtendedRequest.Os;
    }

    sealed class OnAdsBannerViewedRequest
    {
        /// <summary>Ids separated by commas.</summary>
        public required string rawBannerIds;
        public string gamePackageId = GameConfig.PACKAGE_ID, os = ExtendedRequest.Os;
    }
}
