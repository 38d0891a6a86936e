using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

public sealed class BannerTests : OnlineTest
{
    readonly List<string> pages = [];

    List<string> Reported(string what) =>
        Server.Data.Find<string>("select id from banners where what = @what order by rowid", new { what });

    static List<string> At(string placement)
    {
        Wait(() => BannerAds.For(placement) is not null);
        return [.. BannerAds.For(placement)!.Select(banner => banner.id + banner.text)];
    }

    static BannerView OpenBar(params string[] placements)
    {
        var screen = new Node("screen", Scenes.Root).Canvas("canvas");
        var bar = BannerView.BuildBar(screen, placements);
        Wait(() => bar.Active);
        return bar.Get<BannerView>()!;
    }

    [Fact]
    public void Banners_can_be_browsed_and_clicked_and_those_not_clicked_yet_come_first()
    {
        Links.Opener = page => pages.Add(page.AbsolutePath);
        var bar = OpenBar(BannerAds.ForceUpdate, BannerAds.Home);
        bar.OnClick();
        bar.ShowPrevious();
        bar.ShowNext();
        bar.ShowNext();
        bar.OnClick();
        Assert.Equal(["/about/update", "/about/harbour-choir"], pages);
        Wait(() => (Reported("click").Count, Reported("view").Count) == (2, 4));
        Assert.Equal(["home-banner-mushroom-soup", "home-banner-crab-dance", "home-banner-harbour-choir"],
            BannerAds.For(BannerAds.Home)!.Select(banner => banner.id));
        Assert.False(PlayerDataStore.IsBannerClicked("update"));
    }

    [Fact]
    public void The_banner_list_is_cached_until_it_expires()
    {
        At(BannerAds.Home);
        Server.Faults.Set("/adsBanners", Fault.Gone);
        BannerAds.Reset();
        Assert.Equal(3, At(BannerAds.Home).Count);
        var now = Clock.Now;
        Clock.LocalTime = () => now.AddHours(GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS);
        BannerAds.Reset();
        Assert.Null(BannerAds.For(BannerAds.Home));
    }

    [Theory]
    [InlineData(Fault.Gone)]
    [InlineData(Fault.Empty)]
    [InlineData(Fault.Broken)]
    public void Failed_banner_requests_show_no_banners_and_cache_nothing(Fault fault)
    {
        Server.Faults.Set("/adsBanners", fault);
        BannerAds.For(BannerAds.Home);
        Wait(() => Lines.Any(line => line.Contains("Could not get banner")));
        Assert.Equal((null, false), (BannerAds.For(BannerAds.Home), PlayerDataStore.Banners.IsStored));
    }

    [Fact]
    public void Banner_data_can_neither_write_outside_the_cache_nor_start_a_program()
    {
        Links.Opener = page => pages.Add(page.AbsoluteUri);
        var picture = FileOnServer("picture", File.ReadAllBytes(Folder.Content.PathOf("art/logo.png")!));
        SetResponse("/adsBanners", $$"""
            { "banners": [{ "id": "../../preferences", "adsId": "home-banner", "url": "file:///bin/sh", "text": "\\q",
                "imageUrl": "{{picture}}", "bgUrl": "{{picture}}?../../x" }] }
            """);
        var bar = OpenBar(BannerAds.Home);
        Wait(() => Files().Length == 2);
        bar.OnClick();
        Assert.Empty(pages);
        Assert.All(Files(), file => Assert.StartsWith(Folder.Data.PathOf(Folder.Banners)!, file));

        static string[] Files() => Directory.GetFiles(Folder.Data.Root, "picture*", SearchOption.AllDirectories);
    }

    [Fact]
    public void A_banner_never_shows_the_picture_of_another()
    {
        SetResponse("/adsBanners", $$"""
            { "banners": [
                { "adsId": "home-banner", "text": "one", "imageUrl": "{{Server.Address}}/pictures/crab-dance/square.png" },
                { "adsId": "home-banner", "text": "two", "imageUrl": "{{Server.Address}}/pictures/none/square.png" }] }
            """);
        var bar = OpenBar(BannerAds.Home);
        var picture = bar.Node.FindAll<ImageLoader>(withHidden: true).First(loader => loader.Node.Name == "icon").rawImage;
        Wait(() => picture.Enabled);
        bar.ShowNext();
        Assert.False(picture.Enabled);
        bar.ShowNext();
        bar.ShowNext();
        Wait(() => !picture.Node.Active);
    }

    [Theory]
    [InlineData("home-banner", "mine")]
    [InlineData("support", "everybody's")]
    [InlineData("RESULT-Wingbeat", "week")]
    [InlineData("elsewhere", null)]
    public void Configured_banners_appear_only_for_their_games_and_weeks(string placement, string? expected)
    {
        (GameConfig.USE_CONFIG_ADS_BANNER, GameConfig.IS_GET_BANNER_FROM_ENGINE) = (1, 1);
        GameConfig.BANNER_LIST = """
            { "list": [
                { "gameId": "Android", "adsId": "home-banner", "text": "everybody's" },
                { "gameId": "hitline.Android", "adsId": "home-banner", "text": "mine" },
                { "gameId": "Android", "adsId": "support", "text": "everybody's" },
                { "gameId": "other.Android", "adsId": "elsewhere", "text": "others'" },
                { "gameId": "ANDROID", "week": "Wingbeat", "text": "week" },
                { "gameId": "ANDROID", "week": "Wingbeat", "text": "again" },
                { "gameId": "Android", "week": "The Ferry Crab", "text": "ours" }] }
            """;
        LevelController.ins.SetGameMode(GameMode.CharacterTest); // this mode has few songs
        Assert.Equal(expected, At(placement).FirstOrDefault());
        Assert.Equal("week", Assert.Single(BannerAds.listWeekBanner).text);
        Assert.Equal(LevelController.ins.GetMaxWeekLocal() + 1, LevelController.ins.GetMaxWeek());
    }

    [Theory]
    [InlineData(0, BannerAds.Home)]
    [InlineData(1, BannerAds.Home)]
    [InlineData(0, "result-Crab Dance")]
    public void Cloud_code_and_its_backup_provide_banners_whose_clicks_are_counted_by_placement_and_day(
        int isBackup, string placement)
    {
        (GameConfig.USE_CONFIG_ADS_BANNER, GameConfig.IS_USE_BACKUP_SERVER) = (1, isBackup);
        if (isBackup > 0) GameConfig.CLOUD_CODE_URL = "";
        Links.Opener = _ => { };
        OpenBar(placement).OnClick();
        Wait(() => Reported("click").Count == 1);
        Assert.Matches($"^{placement}-[0-9]{{4}}-[0-9]+-[0-9]+$", Reported("click")[0]);
    }

    [Fact]
    public void Large_banners_load_pictures_of_a_matching_resolution()
    {
        At(BannerAds.HomeFullscreen);
        var card = BannerView.BuildCard(new Node("screen", Scenes.Root).Canvas("canvas").Box("card").Sized(888, 0).Column());
        card.Show(BannerAds.For(BannerAds.HomeFullscreen)!);
        var picture = card.Node.FindAll<ImageLoader>(withHidden: true).First(loader => loader.Node.Name == "icon").rawImage;
        Wait(() => picture.Enabled);
        Assert.InRange(picture.Sprite!.Size.X, picture.Node.Area!.Width, 2 * picture.Node.Area.Width);
    }

    [Fact]
    public void Cached_pictures_are_deleted_with_their_banners()
    {
        var old = TextUtils.GetLocalCachePath(Server.Address + "/pictures/old.png", Folder.Banners);
        FileStore.WriteBytes(old, [1]);
        var bar = OpenBar(BannerAds.Home);
        var picture = bar.Node.FindAll<ImageLoader>(withHidden: true).First(loader => loader.Node.Name == "icon").rawImage;
        Wait(() => picture.Enabled);
        Assert.False(FileStore.Exists(old));
        Assert.Single(Directory.GetFiles(Folder.Data.PathOf(Folder.Banners)!, "*", SearchOption.AllDirectories));
    }
}
