using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>The banner: a small ad along the bottom edge of every scene.</summary>
public sealed class AdStrip : Component
{
    const int Height = 168, PictureWidth = 2 * Height, TextLeft = PictureWidth + 24;

    Image picture = null!;
    Label title = null!, text = null!;

    public static AdStrip Build(Node parent)
    {
        var canvas = parent.Canvas("banner", PanelOrders.Banner, makesWay: false);
        var ground = canvas.Plate("ground", "", Theme.Cream).BottomBar(Height);
        ground.Add(new Button { Click = AdsManager.ClickBanner });
        var strip = new AdStrip
        {
            picture = ground.Box("picture").Sized(PictureWidth, Height).TopLeft(0, 0).Add(new Image()),
            title = ground.Text("title", TextSize.Large, font: Theme.Title),
            text = ground.Text("text", 30, Theme.Muted),
        };
        strip.title.Node.Stretch(left: TextLeft, right: 20, bottom: 84, top: 14);
        strip.text.Node.Stretch(left: TextLeft, right: 20, bottom: 12, top: 80);
        strip.text.Wraps = true;
        ground.Active = false;
        return ground.Add(strip);
    }

    /// <summary>Shows an ad and returns the strip's height in screen pixels.</summary>
    public int Show(HouseAd ad)
    {
        ad.ShowIn(picture, title, text);
        Node.Active = true;
        return (int)(Height * Node.Parent!.Get<Canvas>()!.ScaleFactor);
    }

    public void Hide() => Node.Active = false;

    protected override void OnShow() => Canvas.BottomInset = Height * Node.Parent!.Get<Canvas>()!.ScaleFactor;

    protected override void OnHide() => Canvas.BottomInset = 0;
}
