using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;

namespace Hitline.Game.Ads;

/// <summary>
/// A full-screen banner on the home screen, shown once per launch. Its main button only closes it, because the player may have
/// been about to press Start.
/// </summary>
public sealed class BannerPage : Component
{
    Node cover = null!;
    BannerView view = null!;

    /// <summary>Whether the banner may appear: nothing else covers the screen, and the player hasn't left it.</summary>
    public required Func<bool> CanShow { get; init; }

    public static void Build(Node scene, Func<bool> canShow)
    {
        var page = scene.Add(new BannerPage { CanShow = canShow });
        (page.cover, var panel) = scene.Cover("banner page", PanelOrders.BannerPage, page.Close);
        panel.Center().Column(gap: 28, padding: new(48, 48, 60, 48));
        page.view = BannerView.BuildCard(panel.Box("banner").Column(gap: 28));
        var next = panel.Button("Continue", "main", TextSize.Huge, page.Close, "play").Node.Tall(170);
        next.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
    }

    protected override void OnFrame()
    {
        if (!CanShow() || BannerAds.For(BannerAds.HomeFullscreen) is not { } banners) return;
        Enabled = false;
        if (banners.Count == 0 || BannerAds.isHomeFullscreenShown) return;
        BannerAds.isHomeFullscreenShown = true;
        AdsManager.hideBannerView(force: true);
        cover.Active = true;
        view.Show(banners);
    }

    void Close()
    {
        cover.Active = false;
        AdsManager.showBannerView();
    }
}
