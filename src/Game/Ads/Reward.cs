using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>Shows ads that the player watches for a reward.</summary>
public static class Reward
{
    public const string NoAd = "No ads or network is not available, please try again later";
    public const string Skipped = "This ad is skipped";

    /// <summary>Shows a rewarded ad. If it earns nothing, a toast tells the player why.</summary>
    public static void ForAd(Action earned, Action? otherwise = null)
    {
        AdsManager.ShowRewardedAd(earned, onFail: () => Drop(NoAd), onSkip: () => Drop(Skipped));

        void Drop(string why)
        {
            otherwise?.Invoke();
            ToastManager.Show(why);
        }
    }
}
