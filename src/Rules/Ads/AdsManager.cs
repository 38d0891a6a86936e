using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

/// <summary>
/// Decides whether an advert may come and tells who waits for it how it ended. Whoever asks is answered exactly once,
/// also when there is no advert at all; then the way on is free at once.
/// </summary>
public static partial class AdsManager
{
    static IAdvertService? service;
    static AdvertPacing pacing = null!;
    static AdvertSlot interstitial = null!, rewarded = null!, rewardedInterstitial = null!, banner = null!, appOpen = null!;
    static Action? afterwards;

    static bool isRemoved;

    static AdsManager() => Reset();

    /// <summary>Only adverts that the player asks for are shown.</summary>
    public static bool isNoAds => isRemoved || GameConfig.ADVERTS_REMOVED > 0 || PlayerDataStore.IsRemoveAds;

    /// <summary>An advert covers the screen; no other one can be shown meanwhile.</summary>
    public static bool IsOnScreen { get; private set; }

    /// <summary>Where adverts come from; without it there are none.</summary>
    public static void Start(IAdvertService adverts)
    {
        Reset();
        service = adverts;
    }

    public static void Reset()
    {
        (service, pacing, isRemoved, IsOnScreen, isBannerWanted, BannerHeight) = (null, new(), false, false, false, 0);
        (afterwards, BannerClicked, appOpenCount, lastTimeShowAppOpenAd) = (null, null, 0, double.NegativeInfinity);
        interstitial = new(AdvertKind.Interstitial, "Interstitial");
        rewarded = new(AdvertKind.Rewarded, "rewardBasedVideo");
        rewardedInterstitial = new(AdvertKind.RewardedInterstitial, "rewardedInterstitialAd");
        banner = new(AdvertKind.Banner, "BannerView");
        appOpen = new(AdvertKind.AppOpen, "AppOpenAd");
    }

    /// <summary>Gets the first adverts ready, once the player's consent is settled.</summary>
    public static void Init()
    {
        if (!isNoAds) interstitial.Load(service);
        rewarded.Load(service);
        rewardedInterstitial.Load(service);
        showBannerView();
    }

    /// <summary>From now on nothing is advertised but for a reward.</summary>
    public static void RemoveAdsSuccess()
    {
        isRemoved = true;
        hideBannerView(force: true);
    }

    /// <summary>Replaces adverts that have become too old to be shown.</summary>
    public static void Resume()
    {
        if (interstitial.IsExpired && !isNoAds) interstitial.Load(service);
        if (rewarded.IsExpired) rewarded.Load(service);
        if (rewardedInterstitial.IsExpired) rewardedInterstitial.Load(service);
    }

    /// <summary>Shows an advert between two screens, if one may come now.</summary>
    /// <param name="isMain">An important break, at which adverts may follow each other sooner.</param>
    /// <param name="whenShown">Told before this returns whether an advert is on screen; if not, the way on is free.</param>
    /// <param name="whenClosed">Follows only an advert that was shown.</param>
    public static void ShowAdsAndLoading(bool isMain, Action<bool>? whenShown = null, Action? whenClosed = null)
    {
        var mayCome = !isNoAds && !IsOnScreen && pacing.Allows(isMain);
        if (!mayCome || !interstitial.IsReady)
        {
            if (mayCome) interstitial.Report("FailedShow");
            if (mayCome) interstitial.Load(service);
            whenShown?.Invoke(false);
            return;
        }
        if (!isMain) AnalyticsEvents.OnDesignEvent("Ads:ShowAds:NotMain", 1);
        pacing.Interrupted();
        Show(interstitial, _ =>
        {
            pacing.Interrupted();
            whenClosed?.Invoke();
        });
        whenShown?.Invoke(true);
    }

    /// <summary>Goes on, after the advert on the screen, or one that may come now.</summary>
    /// <param name="isMain">As for <see cref="ShowAdsAndLoading"/>.</param>
    public static void GoOnAfterAdvert(bool isMain, Action goOn)
    {
        if (IsOnScreen) afterwards += goOn; // nobody would see it
        else ShowAdsAndLoading(isMain, isShown => { if (!isShown) goOn(); }, goOn);
    }

    /// <summary>Shows an advert that earns something, whichever kind there is.</summary>
    /// <param name="onFail">Also called before this returns, when there is nothing to show.</param>
    /// <param name="onSkip">The player didn't see it to its end.</param>
    public static void ShowRewardedAd(Action? onReward, Action? onFail = null, Action? onSkip = null)
    {
        if (IsOnScreen) onFail?.Invoke();
        else if (rewarded.IsReady) ShowForReward(rewarded, onReward, onFail: onSkip, onSkip);
        else ShowInPlaceOfRewarded(onReward, onFail, onSkip);
    }

    static void ShowInPlaceOfRewarded(Action? onReward, Action? onFail, Action? onSkip)
    {
        rewarded.Load(service); // for the next time
        if (IsRewardedInterstitialAdReady()) ShowRewardedInterstitialAd(onReward, onFail, onSkip);
        else if (interstitial.IsReady) ShowForReward(interstitial, onReward, onFail, onSkip);
        else
        {
            AnalyticsEvents.OnDesignEvent("Ads:FailedShow:RewardedVideo");
            onFail?.Invoke();
        }
    }

    /// <summary>Whether there is an advert for an offer that doesn't wait. If not, the next one is asked for.</summary>
    public static bool IsRewardedInterstitialAdReady()
    {
        if (rewardedInterstitial.IsReady) return true;
        rewardedInterstitial.Load(service);
        return false;
    }

    /// <summary>As <see cref="ShowRewardedAd"/>, but only with an advert of that one kind.</summary>
    public static void ShowRewardedInterstitialAd(Action? onReward, Action? onFail = null, Action? onSkip = null)
    {
        if (!IsOnScreen && IsRewardedInterstitialAdReady())
        {
            ShowForReward(rewardedInterstitial, onReward, onFail, onSkip);
            return;
        }
        rewardedInterstitial.Report("FailedShow");
        onFail?.Invoke();
    }

    static void ShowForReward(AdvertSlot slot, Action? onReward, Action? onFail, Action? onSkip)
    {
        pacing.Rewarded();
        Show(slot, end =>
        {
            // One that comes in place of a rewarded one has no end to wait for
            if (slot == interstitial && end == AdvertEnd.Skipped) end = AdvertEnd.Earned;
            pacing.Rewarded(earned: end == AdvertEnd.Earned);
            (end switch { AdvertEnd.Earned => onReward, AdvertEnd.Skipped => onSkip, _ => onFail })?.Invoke();
        });
    }

    // Whoever waits is told last, when all is ready for another advert.
    static void Show(AdvertSlot slot, Action<AdvertEnd> whenOver)
    {
        IsOnScreen = true;
        hideBannerView(force: true);
        AnalyticsEvents.OnAdvertShown(slot.Kind.ToString(), AdsData.UnitOf(slot.Kind));
        service!.Show(slot.Kind, end =>
        {
            IsOnScreen = false;
            if (end == AdvertEnd.Failed) slot.Report("OnAdFailedToShow");
            showBannerView();
            whenOver(end);
            if (IsOnScreen) return;
            var goOn = afterwards;
            afterwards = null;
            goOn?.Invoke();
        });
        slot.Load(service);
    }
}
