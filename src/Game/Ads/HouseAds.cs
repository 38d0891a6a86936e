using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;

namespace Hitline.Game.Ads;

/// <summary>
/// Shows the game's own ads instead of those of an ad network. The settings can force the outcome of each kind of ad.
/// </summary>
public sealed class HouseAds : Component, IAdService
{
    readonly HouseAd[] ads = ContentFile.Read<HouseAdList>(HouseAdList.File)?.adverts ?? [];
    int next;

    public required AdPage page { get; init; }
    public required AdStrip strip { get; init; }

    /// <summary>Creates the service. Its nodes stay across scenes.</summary>
    public static HouseAds Create()
    {
        var node = new Node("adverts", Scenes.Persistent);
        return node.Add(new HouseAds { page = AdPage.Build(node), strip = AdStrip.Build(node) });
    }

    public void Load(AdKind kind, string unit, Action<bool> onLoaded) =>
        Loop.Post(() => onLoaded(ads.Length > 0 && OutcomeOf(kind) != AdOutcome.unavailable));

    public void Show(AdKind kind, Action<AdEnd> onEnded)
    {
        var outcome = OutcomeOf(kind);
        if (outcome == AdOutcome.fails)
        {
            Loop.Post(() => onEnded(AdEnd.Failed));
            return;
        }
        var isRewarded = kind is AdKind.Rewarded or AdKind.RewardedInterstitial;
        page.Show(Next(), isRewarded, outcome, kind == AdKind.AppOpen ? WithMusicPaused(onEnded) : onEnded);
    }

    /// <summary>Pauses the background music, if any is playing, until the ad is over.</summary>
    static Action<AdEnd> WithMusicPaused(Action<AdEnd> onEnded)
    {
        if (!AudioManager2.Instance.IsPlayingBGM()) return onEnded;
        AudioManager2.Instance.PauseBGM();
        return end =>
        {
            AudioManager2.Instance.PlayBGM();
            onEnded(end);
        };
    }

    public int ShowBanner() => strip.Show(Next());

    public void HideBanner() => strip.Hide();

    HouseAd Next() => ads[next++ % ads.Length];

    static AdOutcome OutcomeOf(AdKind kind) => kind switch
    {
        AdKind.Interstitial => GameConfig.ADVERT_INTERSTITIAL,
        AdKind.Rewarded => GameConfig.ADVERT_REWARDED,
        AdKind.AppOpen => GameConfig.ADVERT_APP_OPEN,
        AdKind.RewardedInterstitial => GameConfig.ADVERT_REWARDED_INTERSTITIAL,
        _ => GameConfig.ADVERT_BANNER,
    };
}
