using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Results;

/// <summary>An offer whose advert comes by itself after a few seconds, unless the player passes it by.</summary>
public sealed class RewardFullAutoShow : Component
{
    const int SecondsToAdvert = 3;

    public required TimeCountDown txtCountDown { get; init; }

    /// <summary>The advert was seen to its end.</summary>
    public required Action onAutoRun { get; init; }

    /// <summary>There is none, or it wasn't seen.</summary>
    public required Action onSkip { get; init; }

    public void Skip()
    {
        if (Close()) onSkip();
    }

    /// <summary>Whatever comes of it leads on.</summary>
    public void ShowAdsReward()
    {
        if (Close()) AdsManager.ShowRewardedInterstitialAd(() => GoOn(onAutoRun), () => GoOn(onSkip), () => GoOn(onSkip));
    }

    protected override void OnShow()
    {
        txtCountDown.StartRun(SecondsToAdvert, _ => ShowAdsReward());
        if (!AdsManager.IsRewardedInterstitialAdReady()) Skip();
    }

    static void GoOn(Action lead)
    {
        lead();
        AlphaLoading.EndLoading(0.5f);
    }

    /// <summary>Only the first answer counts.</summary>
    bool Close()
    {
        if (!Node.Active) return false;
        txtCountDown.Stop();
        Node.Active = false;
        return true;
    }
}
