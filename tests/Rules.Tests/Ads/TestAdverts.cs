using Hitline.Rules.Ads;

namespace Hitline.Rules.Tests.Ads;

/// <summary>Ads that end when the test ends them.</summary>
sealed class TestAdverts : IAdvertService
{
    readonly List<Action<AdvertEnd>> open = [];

    /// <summary>Kinds of ads that aren't available.</summary>
    public HashSet<AdvertKind> Missing { get; } = [];

    public List<AdvertKind> Loaded { get; } = [];
    public List<AdvertKind> Shown { get; } = [];
    public bool HasBanner { get; private set; }

    public static TestAdverts Start(params AdvertKind[] missing)
    {
        var adverts = new TestAdverts();
        adverts.Missing.UnionWith(missing);
        AdsManager.Start(adverts);
        AdsManager.Init();
        return adverts;
    }

    /// <summary>Ends the ad that is on the screen.</summary>
    public void End(AdvertEnd end)
    {
        var over = Assert.Single(open);
        open.Clear();
        over(end);
    }

    public void Load(AdvertKind kind, string unit, Action<bool> answer)
    {
        Loaded.Add(kind);
        answer(!Missing.Contains(kind));
    }

    public void Show(AdvertKind kind, Action<AdvertEnd> whenOver)
    {
        Shown.Add(kind);
        open.Add(whenOver);
    }

    public int ShowBanner()
    {
        HasBanner = true;
        return 168;
    }

    public void HideBanner() => HasBanner = false;
}
