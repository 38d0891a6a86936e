namespace Hitline.Rules.Ads;

/// <summary>Full-screen adverts between two screens. The desktop has none.</summary>
public static class AdsManager
{
    /// <summary>Answers exactly once, here before it returns, whether an advert is on screen; the way on is free when it isn't.</summary>
    /// <param name="isMain">An important break, at which adverts may follow each other sooner.</param>
    /// <param name="whenClosed">Follows only an advert that was shown.</param>
    public static void ShowAdsAndLoading(bool isMain, Action<bool>? whenShown = null, Action? whenClosed = null) =>
        whenShown?.Invoke(false);
}
