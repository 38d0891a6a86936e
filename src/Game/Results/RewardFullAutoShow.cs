using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Results;

/// <summary>Starts the chosen ad after a countdown of a few seconds, in which the player can still decline.</summary>
public sealed class RewardFullAutoShow : Component
{
    const int SecondsToAd = 3;

    public required TimeCountDown txtCountDown { get; init; }

    /// <summary>Called when the ad has been watched to its end.</summary>
    public required Action onAutoRun { get; init; }

    public void Skip()
    {
        txtCountDown.Stop();
        Node.Active = false;
    }

    public void ShowAdsReward()
    {
        if (!Node.Active) return; // only the first answer counts
        Skip();
        AdsManager.ShowRewardedInterstitialAd(onAutoRun,
            () => ToastManager.Show(Reward.NoAd),
            () => ToastManager.Show(Reward.Skipped));
    }

    protected override void OnShow()
    {
        txtCountDown.StartRun(SecondsToAd, _ => ShowAdsReward());
        if (AdsManager.IsRewardedInterstitialAdReady()) return;
        Skip();
        ToastManager.Show(Reward.NoAd);
    }
}
