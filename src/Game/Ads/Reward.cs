using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>Things that an advert pays for.</summary>
public static class Reward
{
    /// <summary>Shows an advert. When it earns nothing, the player is told why, and nothing else happens.</summary>
    public static void ForAdvert(Action earned) => AdsManager.ShowRewardedAd(earned,
        onFail: () => ToastManager.Say("No ads or network is not available, please try again later"),
        onSkip: () => ToastManager.Say("This ad is skipped"));
}
