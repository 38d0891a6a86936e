using Hitline.Engine;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>
/// Tells a run when the banner at the bottom appears, disappears or changes its height, as a low hit line makes room for it.
/// </summary>
public sealed class BannerWatch : Component
{
    int height = -1;

    public required Action Changed { get; init; }

    protected override void OnFrame()
    {
        if (height == AdsManager.BannerHeight) return;
        height = AdsManager.BannerHeight;
        Changed();
    }
}
