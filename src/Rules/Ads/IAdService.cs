namespace Hitline.Rules.Ads;

public enum AdKind
{
    /// <summary>Full-screen ad between two screens.</summary>
    Interstitial,
    /// <summary>Ad that the player chooses to watch for a reward.</summary>
    Rewarded,
    /// <summary>Ad with a reward in offers that start by themselves unless the player declines.</summary>
    RewardedInterstitial,
    /// <summary>Banner along the bottom edge.</summary>
    Banner,
    /// <summary>Ad shown when the player starts the game or returns to it.</summary>
    AppOpen,
}

public enum AdEnd
{
    /// <summary>Watched long enough to earn its reward.</summary>
    Earned,
    /// <summary>Closed too early to earn the reward.</summary>
    Skipped,
    /// <summary>The ad couldn't be shown.</summary>
    Failed,
}

/// <summary>The source of ads. Callbacks always run in a later frame than the call.</summary>
public interface IAdService
{
    /// <summary>Loads the next ad of a kind and reports whether there is one. An ad on screen isn't affected.</summary>
    /// <param name="unit">The ad unit, as the service knows it.</param>
    void Load(AdKind kind, string unit, Action<bool> onLoaded);

    /// <summary>Shows the loaded ad on top of everything else.</summary>
    void Show(AdKind kind, Action<AdEnd> onEnded);

    /// <summary>Shows the loaded banner and returns its height in screen pixels.</summary>
    int ShowBanner();

    void HideBanner();
}
