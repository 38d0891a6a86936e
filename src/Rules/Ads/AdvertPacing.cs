using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Ads;

/// <summary>How soon one advert may follow another between two screens.</summary>
sealed class AdvertPacing
{
    const double RestAfterReward = 5;

    // Main breaks may have an advert soon after the start, the others first wait their time
    double lastMain = double.NegativeInfinity, lastOther = Clock.Seconds, lastReward = Clock.Seconds;

    /// <summary>When the last one came or went.</summary>
    public double Last => Math.Max(lastMain, Math.Max(lastOther, lastReward));

    public bool Allows(bool isMain)
    {
        var (last, wait) = isMain
            ? (lastMain, GameConfig.TIME_BETWEEN_TWO_ADS_VIDEO)
            : (lastOther, GameConfig.TIME_BETWEEN_TWO_ADS_VIDEO_2);
        return Clock.Seconds - last >= wait
            && Clock.Seconds - lastReward >= RestAfterReward
            && PlayerDataStore.SongPlayCount >= GameConfig.NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS;
    }

    /// <summary>An advert between two screens comes or goes.</summary>
    public void Interrupted() => lastMain = lastOther = Clock.Seconds;

    /// <summary>An advert that the player asked for comes or goes; one that was earned counts as an interruption, too.</summary>
    public void Rewarded(bool earned = false)
    {
        lastReward = Clock.Seconds;
        if (earned) Interrupted();
    }
}
