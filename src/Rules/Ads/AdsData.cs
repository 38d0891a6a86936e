using Hitline.Rules.Config;

namespace Hitline.Rules.Ads;

/// <summary>The ad units. Settings can override each of them.</summary>
public static class AdsData
{
    public static string UnitOf(AdKind kind) => kind switch
    {
        AdKind.Banner => Chosen(GameConfig.ADMOB_BANNER_ID, "house-banner"),
        AdKind.Interstitial => Chosen(GameConfig.ADMOB_FULL_ID, "house-full-screen"),
        AdKind.Rewarded => Chosen(GameConfig.ADMOB_REWARD_ID, "house-reward"),
        AdKind.AppOpen => Chosen(GameConfig.ADMOB_OPEN_ADS_ID, "house-greeting"),
        _ => Chosen(GameConfig.ADMOB_REWARD_FULL_ID, "house-reward-full-screen"),
    };

    static string Chosen(string setting, string defaultUnit) => setting.Length > 0 ? setting : defaultUnit;
}
