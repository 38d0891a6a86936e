using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Flow;
using Hitline.Game.Support;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

public sealed class ScreenTests : OnlineTest
{
    static readonly byte[] onePixel = Convert.FromBase64String(
        "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==");

    int CountRequests(string address) =>
        Server.Data.Find<string>("select address from requests where address = @address", new { address }).Count;

    [Theory]
    [InlineData("CN", true)]
    [InlineData("CH", false)]
    public void The_start_screen_fetches_the_country_once_and_shows_a_contact_notice_in_some(string country, bool isTold)
    {
        var response = $$"""{ "status": "success", "countryCode": "{{country}}" }""";
        // Otherwise a banner could come first
        SetResponse("/json", response);
        SetResponse("/adsBanners", "{}");
        Scenes.Load(SceneNames.SCENE_HOME);
        Wait(() => PlayerDataStore.CountryCode.IsStored && CountRequests("/json") == 2);
        Wait(() => Scenes.Root.Find<NoticeContactAdmin>()!.Node.Child("container")!.Active == isTold);
        Assert.Equal(country, PlayerDataStore.CountryCode);

        Scenes.Load(SceneNames.SCENE_HOME);
        Wait(() => CountRequests("/json") == 3); // by the notice alone
    }

    [Fact]
    public void Banners_never_cover_a_form_opened_by_the_player()
    {
        const string response = """{ "status": "success", "countryCode": "CN" }""";
        SetResponse("/json", response);
        Server.Faults.Set("/adsBanners", Fault.Slow); // so that the notice comes first
        Scenes.Load(SceneNames.SCENE_HOME);
        Wait(() => Scenes.Root.Find<NoticeContactAdmin>()?.Node.Child("container")!.Active == true
            && BannerAds.For(BannerAds.HomeFullscreen) is not null);
        Input.ReportKey(Key.Enter, true, Clock.Seconds); // opens the form from the notice
        for (var i = 0; i < 60; i++) Frame();
        Assert.True(Scenes.Root.Find<SubmitFeedbackUI>() is { IsActive: true });
        Assert.False(BannerAds.isHomeFullscreenShown);
        Scenes.Root.Find<SubmitFeedbackUI>()!.Hide();
        Wait(() => BannerAds.isHomeFullscreenShown);
        var notice = Scenes.Root.Find<NoticeContactAdmin>()!;
        notice.OnCountryResult(isKnown: true, "CN"); // as if a slow service had responded only now: the notice waits
        Frame();
        Assert.False(notice.Node.Child("container")!.Active);
    }

    [Theory]
    [InlineData(null, true, true)]
    [InlineData(Fault.Gone, true, false)]
    [InlineData(null, false, false)]
    public void Songs_start_only_if_the_network_is_available_and_their_screen_is_still_open(
        Fault? fault, bool isWanted, bool begins)
    {
        if (fault is { } set) Server.Faults.Set("/ping", set);
        var screen = new Node("screen", Scenes.Root).Add<Canvas>();
        var begun = false;
        SceneFlow.WhenOnline(screen, () => begun = true);
        Assert.False(begun);
        screen.Node.Active = isWanted;
        Wait(() => !SceneLoadingIcon.Instance.IsShown);
        Assert.Equal(begins, begun);
    }

    [Fact]
    public void Valid_pictures_are_shown_and_cached_and_damaged_ones_are_discarded()
    {
        var url = FileOnServer("picture", onePixel);
        var view = new Node("picture", new Node("panel", Scenes.Root));
        var loader = view.Add(new ImageLoader { rawImage = view.Add<Image>() });
        Assert.True(Shows(url));
        Server.Faults.Set("/files", Fault.Wrong);
        Assert.True(Shows(url));
        FileStore.WriteBytes("pictures/one", [1, 2, 3]);
        Assert.False(Shows(url));
        Assert.False(FileStore.Exists("pictures/one"));
        Server.Faults.Clear();
        Assert.True(Shows(url));
        Assert.False(Shows(""));
        byte[] endless = [.. onePixel[..33], 0xFF, 0xFF, 0xFF, 0xF4, .. "tEXt"u8, .. new byte[4], .. onePixel[33..]];
        Assert.False(Shows(FileOnServer("endless", endless)));

        view.Active = true;
        loader.rawImage.Sprite = null;
        loader.LoadFromUrl(url, "", cacheHours: 0);
        (view.Parent!.Active, view.Parent.Active) = (false, true); // as if the player had left and come back
        Wait(() => loader.rawImage.Sprite is not null);

        bool Shows(string address)
        {
            view.Active = true;
            loader.rawImage.Sprite = null;
            loader.LoadFromUrl(address, "pictures/one", cacheHours: 72);
            Wait(() => loader.rawImage.Sprite is not null || !view.Active);
            return view.Active;
        }
    }
}
