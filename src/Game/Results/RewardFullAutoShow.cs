using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Results;

/// <summary>Shows the advert that the player has chosen after a few seconds, in which it can still be declined.</summary>
public sealed class RewardFullAutoShow : Component
{
    const int SecondsToAdvert = 3;

    public required TimeCountDown txtCountDown { get; init; }

    /// <summary>The advert was seen to its end.</summary>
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
        AdsManager.ShowRewardedInterstitialAd(onAutoRun, () => ToastManager.Say(Reward.NoAdvert), () => ToastManager.Say(Reward.Skipped));
    }

    protected override void OnShow()
    {
        txtCountDown.StartRun(SecondsToAdvert, _ => ShowAdsReward());
        if (AdsManager.IsRewardedInterstitialAdReady()) return;
        Skip();
        ToastManager.Say(Reward.NoAdvert);
    }
}
