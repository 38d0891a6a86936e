using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;

namespace Hitline.Game.Ads;

/// <summary>
/// Shows the game's own adverts in place of an ad network. The settings can force the outcome of each kind of advert.
/// </summary>
public sealed class HouseAdverts : Component, IAdvertService
{
    readonly HouseAdvert[] adverts = ContentFile.Read<HouseAdvertList>(HouseAdvertList.File)?.adverts ?? [];
    int next;

    public required AdvertPage page { get; init; }
    public required AdvertStrip strip { get; init; }

    /// <summary>Creates the service. Its nodes stay across scenes.</summary>
    public static HouseAdverts Place()
    {
        var place = new Node("adverts", Scenes.Persistent);
        return place.Add(new HouseAdverts { page = AdvertPage.Build(place), strip = AdvertStrip.Build(place) });
    }

    public void Load(AdvertKind kind, string unit, Action<bool> answer) =>
        Loop.Post(() => answer(adverts.Length > 0 && OutcomeOf(kind) != AdvertOutcome.unavailable));

    public void Show(AdvertKind kind, Action<AdvertEnd> whenOver)
    {
        var outcome = OutcomeOf(kind);
        if (outcome == AdvertOutcome.fails)
        {
            Loop.Post(() => whenOver(AdvertEnd.Failed));
            return;
        }
        var isRewarded = kind is AdvertKind.Rewarded or AdvertKind.RewardedInterstitial;
        page.Show(Next(), isRewarded, outcome, kind == AdvertKind.AppOpen ? WithMusicPaused(whenOver) : whenOver);
    }

    /// <summary>Pauses the background music, if any is playing, until the advert is over.</summary>
    static Action<AdvertEnd> WithMusicPaused(Action<AdvertEnd> whenOver)
    {
        if (!AudioManager2.Instance.IsPlayingBGM()) return whenOver;
        AudioManager2.Instance.PauseBGM();
        return end =>
        {
            AudioManager2.Instance.PlayBGM();
            whenOver(end);
        };
    }

    public int ShowBanner() => strip.Show(Next());

    public void HideBanner() => strip.Hide();

    HouseAdvert Next() => adverts[next++ % adverts.Length];

    static AdvertOutcome OutcomeOf(AdvertKind kind) => kind switch
    {
        AdvertKind.Interstitial => GameConfig.ADVERT_INTERSTITIAL,
        AdvertKind.Rewarded => GameConfig.ADVERT_REWARDED,
        AdvertKind.AppOpen => GameConfig.ADVERT_APP_OPEN,
        AdvertKind.RewardedInterstitial => GameConfig.ADVERT_REWARDED_INTERSTITIAL,
        _ => GameConfig.ADVERT_BANNER,
    };
}
