using Hitline.Engine;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>The room that the banner takes at the foot of a run. It hangs at the lower edge of the screen.</summary>
public sealed class BannerArea : Component
{
    const float Gap = 10;

    float appliedRatio = -1;

    /// <summary>The one created last.</summary>
    public static BannerArea? ins { get; private set; }

    /// <summary>Their lower edges stand on the banner.</summary>
    public Node[] listReposition = [];

    public event Action? onSizeChanged;

    public void Show() => Node.Active = true;

    public void Hide() => Node.Active = false;

    protected override void OnCreate()
    {
        ins = this;
        Node.SiblingIndex = int.MaxValue;
    }

    protected override void OnFrame()
    {
        if (appliedRatio == AdsManager.BannerRatio) return;
        appliedRatio = AdsManager.BannerRatio;
        var height = (int)(Node.FindAbove<Canvas>()!.Node.MakeArea().Width * appliedRatio + Gap);
        var own = Node.MakeArea();
        own.SetActual(new(own.Width, height - own.Position.Y));
        foreach (var area in listReposition.Select(node => node.MakeArea()))
        {
            var top = area.Position.Y + area.Size.Y * (1 - area.Pivot.Y);
            area.Size = area.Size with { Y = top - height };
            area.Position = area.Position with { Y = height + area.Size.Y * area.Pivot.Y };
        }
        onSizeChanged?.Invoke();
    }
}
