using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

/// <summary>
/// Decides whether an ad may be shown, and reports to the caller how it ended. Every request gets exactly one callback, which
/// comes at once if there is no ad to show, so that the game can go on.
/// </summary>
public static partial class AdsManager
{
    static IAdService? service;
    static AdPacing pacing = null!;
    static AdSlot interstitial = null!, rewarded = null!, rewardedInterstitial = null!, banner = null!, appOpen = null!;
    static Action? afterwards;

    static bool isRemoved;

    static AdsManager() => Reset();

    /// <summary>Whether ads are removed. Those that the player asks for are still shown.</summary>
    public static bool isNoAds => isRemoved || GameConfig.ADVERTS_REMOVED > 0 || PlayerDataStore.IsRemoveAds;

    /// <summary>True while an ad covers the screen; no other ad can be shown then.</summary>
    public static bool IsOnScreen { get; private set; }

    /// <summary>Sets the source of ads; without one, no ads are shown.</summary>
    public static void Start(IAdService ads)
    {
        Reset();
        service = ads;
    }

    public static void Reset()
    {
        service = null;
        pacing = new();
        isRemoved = false;
        IsOnScreen = false;
        isBannerWanted = false;
        BannerHeight = 0;
        afterwards = null;
        BannerClicked = null;
        appOpenCount = 0;
        lastTimeShowAppOpenAd = double.NegativeInfinity;
        interstitial = new(AdKind.Interstitial, "Interstitial");
        rewarded = new(AdKind.Rewarded, "rewardBasedVideo");
        rewardedInterstitial = new(AdKind.RewardedInterstitial, "rewardedInterstitialAd");
        banner = new(AdKind.Banner, "BannerView");
        appOpen = new(AdKind.AppOpen, "AppOpenAd");
    }

    /// <summary>Loads the first ads. Called once the player's consent is settled.</summary>
    public static void Init()
    {
        if (!isNoAds) interstitial.Load(service);
        rewarded.Load(service);
        rewardedInterstitial.Load(service);
        showBannerView();
    }

    /// <summary>Removes all ads except those that the player watches for a reward.</summary>
    public static void RemoveAdsSuccess()
    {
        isRemoved = true;
        hideBannerView(force: true);
    }

    /// <summary>Replaces ads that have expired.</summary>
    public static void Resume()
    {
        if (interstitial.IsExpired && !isNoAds) interstitial.Load(service);
        if (rewarded.IsExpired) rewarded.Load(service);
        if (rewardedInterstitial.IsExpired) rewardedInterstitial.Load(service);
    }

    /// <summary>Shows an interstitial ad, if one is allowed now.</summary>
    /// <param name="isMain">Whether this is an important break, where ads may follow each other sooner.</param>
    /// <param name="onShown">Called before this method returns. False means that no ad is shown and the game can go on.</param>
    /// <param name="onClosed">Called when the ad closes; never called if none was shown.</param>
    public static void ShowAdsAndLoading(bool isMain, Action<bool>? onShown = null, Action? onClosed = null)
    {
        var mayCome = !isNoAds && !IsOnScreen && pacing.Allows(isMain);
        if (!mayCome || !interstitial.IsReady)
        {
            if (mayCome)
            {
                interstitial.Report("FailedShow");
                interstitial.Load(service);
            }
            onShown?.Invoke(false);
            return;
        }
        if (!isMain) AnalyticsEvents.OnDesignEvent("Ads:ShowAds:NotMain", 1);
        pacing.OnInterstitial();
        Show(interstitial, _ =>
        {
            pacing.OnInterstitial();
            onClosed?.Invoke();
        });
        onShown?.Invoke(true);
    }

    /// <summary>
    /// Calls <paramref name="onContinue"/> after the ad on screen, after an interstitial ad if one is allowed now, or at once.
    /// </summary>
    /// <param name="isMain">The same as in <see cref="ShowAdsAndLoading"/>.</param>
    public static void ContinueAfterAd(bool isMain, Action onContinue)
    {
        if (IsOnScreen) afterwards += onContinue; // the next screen would be hidden behind the ad
        else ShowAdsAndLoading(isMain, onShown: isShown => { if (!isShown) onContinue(); }, onClosed: onContinue);
    }

    /// <summary>Shows an ad that earns a reward, of whichever kind is loaded.</summary>
    /// <param name="onFail">Called when there is no ad to show, possibly before this method returns.</param>
    /// <param name="onSkip">Called when the ad wasn't watched to its end, or a loaded rewarded ad failed to appear.</param>
    public static void ShowRewardedAd(Action? onReward, Action? onFail = null, Action? onSkip = null)
    {
        if (IsOnScreen) onFail?.Invoke();
        else if (rewarded.IsReady) ShowForReward(rewarded, onReward, onFail: onSkip, onSkip);
        else ShowInsteadOfRewarded(onReward, onFail, onSkip);
    }

    static void ShowInsteadOfRewarded(Action? onReward, Action? onFail, Action? onSkip)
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

    /// <summary>Whether a rewarded interstitial ad is loaded. If not, requests one.</summary>
    public static bool IsRewardedInterstitialAdReady()
    {
        if (rewardedInterstitial.IsReady) return true;
        rewardedInterstitial.Load(service);
        return false;
    }

    /// <summary>Like <see cref="ShowRewardedAd"/>, but shows only a rewarded interstitial ad.</summary>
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

    static void ShowForReward(AdSlot slot, Action? onReward, Action? onFail, Action? onSkip)
    {
        pacing.OnRewarded();
        Show(slot, end =>
        {
            // An interstitial ad shown instead of a rewarded one earns the reward even if it is skipped
            if (slot == interstitial && end == AdEnd.Skipped) end = AdEnd.Earned;
            pacing.OnRewarded(earned: end == AdEnd.Earned);
            var callback = end switch
            {
                AdEnd.Earned => onReward,
                AdEnd.Skipped => onSkip,
                _ => onFail,
            };
            callback?.Invoke();
        });
    }

    // Callbacks run last, when everything is ready for another ad.
    static void Show(AdSlot slot, Action<AdEnd> onEnded)
    {
        IsOnScreen = true;
        hideBannerView(force: true);
        AnalyticsEvents.OnAdShown(slot.Kind.ToString(), AdsData.UnitOf(slot.Kind));
        service!.Show(slot.Kind, end =>
        {
            IsOnScreen = false;
            if (end == AdEnd.Failed) slot.Report("OnAdFailedToShow");
            showBannerView();
            onEnded(end);
            if (IsOnScreen) return;
            var callback = afterwards;
            afterwards = null;
            callback?.Invoke();
        });
        slot.Load(service);
    }
}
