using Hitline.Rules.Ads;

namespace Hitline.Rules.Tests.Ads;

/// <summary>Ads that end when the test ends them.</summary>
sealed class TestAds : IAdService
{
    readonly List<Action<AdEnd>> open = [];

    /// <summary>Kinds of ads that aren't available.</summary>
    public HashSet<AdKind> Missing { get; } = [];

    public List<AdKind> Loaded { get; } = [];
    public List<AdKind> Shown { get; } = [];
    public bool HasBanner { get; private set; }

    public static TestAds Start(params AdKind[] missing)
    {
        var ads = new TestAds();
        ads.Missing.UnionWith(missing);
        AdsManager.Start(ads);
        AdsManager.Init();
        return ads;
    }

    /// <summary>Ends the ad that is on the screen.</summary>
    public void End(AdEnd end)
    {
        var over = Assert.Single(open);
        open.Clear();
        over(end);
    }

    public void Load(AdKind kind, string unit, Action<bool> onLoaded)
    {
        Loaded.Add(kind);
        onLoaded(!Missing.Contains(kind));
    }

    public void Show(AdKind kind, Action<AdEnd> onEnded)
    {
        Shown.Add(kind);
        open.Add(onEnded);
    }

    public int ShowBanner()
    {
        HasBanner = true;
        return 168;
    }

    public void HideBanner() => HasBanner = false;
}
