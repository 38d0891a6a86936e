using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Rules.Ads;

/// <summary>Holds one loaded ad of a kind until it is shown or expires.</summary>
sealed class AdSlot(AdKind kind, string reportedAs)
{
    const int AppOpenMinutes = 4 * 60;

    DateTime askedAt = Clock.UtcNow;
    bool isLoading;

    public AdKind Kind => kind;

    public bool IsLoaded { get; private set; }

    public bool IsExpired => (Clock.UtcNow - askedAt).TotalMinutes >= MinutesToLive;

    int MinutesToLive => kind == AdKind.AppOpen ? AppOpenMinutes : GameConfig.ADMOB_ADS_EXPIRED_MINUTES;

    public bool IsReady => IsLoaded && !IsExpired;

    /// <summary>Requests a new ad to replace the current one. A failed request isn't repeated automatically.</summary>
    public void Load(IAdService? service, Action? onLoaded = null)
    {
        if (service is null || isLoading) return;
        isLoading = true;
        IsLoaded = false;
        askedAt = Clock.UtcNow;
        service.Load(kind, AdsData.UnitOf(kind), found =>
        {
            isLoading = false;
            IsLoaded = found;
            if (found) onLoaded?.Invoke();
            else Report("OnAdFailedToLoad");
        });
    }

    public void Report(string what) => AnalyticsEvents.OnDesignEvent($"Ads:{what}:{reportedAs}");
}
