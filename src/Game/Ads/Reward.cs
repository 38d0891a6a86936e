using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>Shows adverts that the player watches for a reward.</summary>
public static class Reward
{
    public const string NoAdvert = "No ads or network is not available, please try again later";
    public const string Skipped = "This ad is skipped";

    /// <summary>Shows a rewarded advert. If it earns nothing, a toast tells the player why.</summary>
    public static void ForAdvert(Action earned, Action? otherwise = null)
    {
        AdsManager.ShowRewardedAd(earned, onFail: () => Drop(NoAdvert), onSkip: () => Drop(Skipped));

        void Drop(string why)
        {
            otherwise?.Invoke();
            ToastManager.Show(why);
        }
    }
}
