using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

/// <summary>Keeps the minimum intervals between interstitial ads.</summary>
sealed class AdPacing
{
    const double SecondsAfterReward = 5;

    // Main breaks may show an ad soon after the start; other breaks wait for their interval first
    double lastMain = double.NegativeInfinity, lastOther = Clock.Seconds, lastReward = Clock.Seconds;

    /// <summary>Time at which the last ad opened or closed, in seconds of <see cref="Clock"/>.</summary>
    public double Last => Math.Max(lastMain, Math.Max(lastOther, lastReward));

    public bool Allows(bool isMain)
    {
        var (last, wait) = isMain
            ? (lastMain, GameConfig.TIME_BETWEEN_TWO_ADS_VIDEO)
            : (lastOther, GameConfig.TIME_BETWEEN_TWO_ADS_VIDEO_2);
        return Clock.Seconds - last >= wait
            && Clock.Seconds - lastReward >= SecondsAfterReward
            && PlayerDataStore.SongPlayCount >= GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS;
    }

    /// <summary>Records that an interstitial ad opened or closed.</summary>
    public void OnInterstitial() => lastMain = lastOther = Clock.Seconds;

    /// <summary>
    /// Records that a rewarded ad opened or closed. If the reward was earned, it counts as an interstitial, too.
    /// </summary>
    public void OnRewarded(bool earned = false)
    {
        lastReward = Clock.Seconds;
        if (earned) OnInterstitial();
    }
}
