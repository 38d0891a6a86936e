using Hitline.Engine;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>Tells a run when the banner at its foot comes, goes or changes: a low hit line makes way for it.</summary>
public sealed class BannerArea : Component
{
    float appliedRatio = -1;

    public event Action? onSizeChanged;

    protected override void OnFrame()
    {
        if (appliedRatio == AdsManager.BannerRatio) return;
        appliedRatio = AdsManager.BannerRatio;
        onSizeChanged?.Invoke();
    }
}
