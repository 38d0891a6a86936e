namespace Hitline.Rules.Ads;

public enum AdvertKind
{
    /// <summary>Comes between two screens.</summary>
    Interstitial,
    /// <summary>Asked for by the player, who earns something with it.</summary>
    Rewarded,
    /// <summary>Earns the player something, too, in offers that wait for nobody.</summary>
    RewardedInterstitial,
    /// <summary>The strip along the lower edge.</summary>
    Banner,
    /// <summary>Greets who starts the game or comes back to it.</summary>
    AppOpen,
}

public enum AdvertEnd
{
    /// <summary>Watched long enough to earn its reward.</summary>
    Earned,
    /// <summary>Closed before that.</summary>
    Skipped,
    /// <summary>It never appeared.</summary>
    Failed,
}

/// <summary>Where adverts come from. All answers come in a later frame than the call.</summary>
public interface IAdvertService
{
    /// <summary>Gets the next advert of a kind ready and answers whether there is one. One that is on screen stays there.</summary>
    /// <param name="unit">The place that it is for, as the service knows it.</param>
    void Load(AdvertKind kind, string unit, Action<bool> answer);

    /// <summary>Shows a loaded one over everything else.</summary>
    void Show(AdvertKind kind, Action<AdvertEnd> whenOver);

    /// <summary>Shows the loaded banner and answers its height in pixels of the screen.</summary>
    int ShowBanner();

    void HideBanner();
}
