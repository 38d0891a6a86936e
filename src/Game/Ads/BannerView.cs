using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Game.Ads;

/// <summary>
/// Shows a list of banners one at a time; hidden while the list is empty. A press opens the link of the current banner.
/// </summary>
public sealed class BannerView : Component
{
    List<BannerData> bannerList = [];
    int currentIndex;
    ImageLoader iconLoader = null!, backgroundLoader = null!;
    Label title = null!, text = null!;
    Node titleBox = null!, btnPrev = null!, btnNext = null!;
    Node? picture;

    /// <summary>Adds a flat view, which fills itself as soon as the banners for its placements are loaded.</summary>
    public static Node BuildBar(Node parent, params string[] placements)
    {
        const float height = 176, icon = 128;
        var view = new BannerView();
        var bar = parent.Button("banner", "dusk", view.OnClick).Node.Sized(Kit.PageWidth, height);
        var content = bar.Get<Button>()!.Content!;
        view.backgroundLoader = Picture(content.Box("background").Stretch(8, 8, 8, 8), keepsRatio: false);
        view.backgroundLoader.SetBackgroundColor(new(0.35f, 0.35f, 0.35f)); // dark enough for the text in front of it
        var row = content.Box("row").Stretch(left: 24, right: 24).Row(gap: 24);
        view.iconLoader = Picture(row.Box("icon").Sized(icon, icon));
        var words = row.Box("words").Flex().Column(gap: 4);
        view.titleBox = words.Box("title").Tall(52);
        view.title = Marquee.Add(view.titleBox, 40, Theme.Cream, Theme.Title);
        view.text = Marquee.AddParagraph(words.Box("text"), 30, maxHeight: 84, Theme.Mist);
        view.btnPrev = row.IconButton("previous", "sand", 96, view.ShowPrevious).Node;
        view.btnNext = row.IconButton("next", "sand", 96, view.ShowNext).Node;
        bar.Add(new FadeTransition(bar)); // ignores presses at first, as the player may have aimed at what was here before
        parent.Add(new BannerFiller { View = bar.Add(view), Placements = placements });
        bar.Active = false;
        return bar;
    }

    /// <summary>Adds a large view, whose parts are stacked in a column.</summary>
    public static BannerView BuildCard(Node column)
    {
        var view = new BannerView();
        // Sized explicitly, as images that are loaded before the layout are scaled to this width
        var picture = view.picture = column.Box("picture").Sized(Kit.PageWidth, 420);
        view.backgroundLoader = Picture(picture.Box("background").Stretch(), keepsRatio: false);
        view.iconLoader = Picture(picture.Box("icon").Stretch());
        view.title = column.TextBlock("title", "", TextSize.ExtraLarge, align: Align.Center, font: Theme.Title);
        view.titleBox = view.title.Node;
        view.text = column.TextBlock("text", "", 38, Theme.Muted, Align.Center);
        var row = column.Box("ways").Row(gap: 20);
        view.btnPrev = row.IconButton("previous", "sand", 108, view.ShowPrevious).Node;
        var open = row.Button("Have a look", "sand", TextSize.Large, view.OnClick);
        open.Node.Tall(124).Flex().Add<ButtonSound>();
        view.btnNext = row.IconButton("next", "sand", 108, view.ShowNext).Node;
        return column.Add(view);
    }

    public void Show(List<BannerData> banners)
    {
        bannerList = banners;
        currentIndex = 0;
        Node.Active = banners.Count > 0;
        btnPrev.Active = btnNext.Active = banners.Count > 1;
        Step(0);
    }

    public void ShowNext() => Step(1);

    public void ShowPrevious() => Step(-1);

    public void OnClick()
    {
        if (bannerList.Count > 0) BannerAds.OpenLink(bannerList[currentIndex]);
    }

    // The picture takes up no space if neither of its images could be loaded
    protected override void OnFrame() => picture?.Active = iconLoader.Node.Active || backgroundLoader.Node.Active;

    void Step(int by)
    {
        if (bannerList.Count == 0) return;
        currentIndex = (currentIndex + by + bannerList.Count) % bannerList.Count;
        var banner = bannerList[currentIndex];
        var lines = banner.Lines;
        var hasTitle = lines.Length > 1;
        titleBox.Active = hasTitle;
        title.ShowTranslated(lines.FirstOrDefault(""), Theme.Title);
        text.ShowTranslated(string.Join('\n', lines.Skip(hasTitle ? 1 : 0)));
        Load(iconLoader, banner.imageUrl);
        Load(backgroundLoader, banner.bgUrl);
        BannerAds.Show(banner);
    }

    static void Load(ImageLoader loader, string url)
    {
        loader.Node.Active = true;
        var file = url.Length > 0 ? TextUtils.GetLocalCachePath(url, Folder.Banners) : "";
        loader.LoadFromUrl(url, file, GameConfig.BANNER_IMAGE_CACHE_IN_HOURS);
    }

    static ImageLoader Picture(Node node, bool keepsRatio = true)
    {
        var image = node.Add(new Image { KeepRatio = keepsRatio, Enabled = false });
        return node.Add(new ImageLoader { rawImage = image });
    }
}

/// <summary>Fills a banner view once the banners are loaded. The view is hidden until then.</summary>
sealed class BannerFiller : Component
{
    public required BannerView View { get; init; }
    public required string[] Placements { get; init; }

    protected override void OnFrame()
    {
        if (BannerAds.For(Placements[0]) is null) return;
        View.Show([.. Placements.SelectMany(placement => BannerAds.For(placement) ?? [])]);
        Enabled = false;
    }
}
