namespace Hitline.Rules.Ads;

/// <summary>Full-screen adverts between two screens. The desktop has none.</summary>
public static class AdsManager
{
    /// <summary>Answers exactly once, here before it returns, whether an advert is on screen; the way on is free when it isn't.</summary>
    /// <param name="isMain">An important break, at which adverts may follow each other sooner.</param>
    /// <param name="whenClosed">Follows only an advert that was shown.</param>
    public static void ShowAdsAndLoading(bool isMain, Action<bool>? whenShown = null, Action? whenClosed = null) =>
        whenShown?.Invoke(false);

    /// <summary>Shows an advert that earns something when it is seen to its end, and calls back once. None on the desktop.</summary>
    public delegate void RewardedAdvert(Action onReward, Action onFail, Action onSkip);

    public static RewardedAdvert? Rewarded { get; set; }

    public static bool IsRewardedInterstitialAdReady => Rewarded is not null;

    /// <param name="onFail">At once, when there is nothing to show.</param>
    /// <param name="onSkip">The player didn't see it to its end.</param>
    public static void ShowRewardedAd(Action onReward, Action onFail, Action onSkip)
    {
        if (Rewarded is { } show) show(onReward, onFail, onSkip);
        else onFail();
    }
}
