using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Server.Tests;

public sealed class ClientTests : OnlineTest
{
    const string Failed = "failed";

    static string Write(string name) => Wait<string>(done =>
        GuestbookClient.Write(name, response => done($"{response.success}"), () => done(Failed)));

    static string Names(string os) => Wait<string>(done =>
        GuestbookClient.Read(os, response => done(string.Join(", ", response.names)), () => done(Failed)));

    static string Country() =>
        Wait<string>(done => GeoCountry.GetCurrentGeoCountry((isKnown, code) => done($"{isKnown} {code}")));

    [Fact]
    public void Requests_preserve_text_in_every_language_and_a_refusal_counts_as_a_response()
    {
        Assert.Equal("True", Write("Zoë 東京 🎤 \"<b>&\n"));
        Assert.Equal("Zoë 東京 🎤 \"<b>&\n", Names("android"));
        Assert.Equal("False", Write(""));
        Assert.Equal("", Names("a b&os=android"));

        var sent = Server.Data.Find<string>("select body from requests where method = 'POST'");
        Assert.All(sent, body => Assert.True(System.Text.Ascii.IsValid(body)));
        Assert.Equal(ExtendedRequest.DeviceId, Json.Parse(sent[0])["deviceId"].Text);
        Assert.Equal(["deviceId", "gamePackageId", "os", "name"], Json.Parse(sent[1]).Members.Select(member => member.Name));
    }

    [Theory]
    [InlineData("""{ "names": {}, "more": [[[]]] }""", "")]
    [InlineData("""{ "names": [1, null, "Rio"] }""", "1, Rio")]
    [InlineData("[]", Failed)]
    [InlineData("<html>", Failed)]
    [InlineData("", Failed)]
    public void Malformed_responses_are_tolerated_or_reported_as_failures(string response, string expected)
    {
        SetResponse("/guestbook/names", response);
        Assert.Equal(expected, Names("android"));
        Assert.Equal(expected == Failed, Errors.Any());
    }

    [Fact]
    public void Nothing_is_sent_while_requests_are_disabled_or_no_server_is_configured()
    {
        GameConfig.IS_CALL_API_REQUEST = 0;
        GuestbookClient.Write("Rio", _ => Assert.Fail(), () => Assert.Fail());
        Assert.Equal("False ", Country());
        GameConfig.Reset();
        GameConfig.IS_CALL_API_REQUEST = 1;
        Assert.Equal((Failed, "False "), (Write("Rio"), Country()));
        Assert.Equal("True", Wait<string>(done => NetworkConnectionStatus.checkNetwork(isOnline => done($"{isOnline}"))));
        Assert.Empty(Server.Data.Find<string>("select address from requests"));
    }

    [Theory]
    [InlineData("""{ "status": "success", "countryCode": "CN" }""", "True CN")]
    [InlineData("""{ "status": "Success", "countryCode": "CN" }""", "False CN")]
    [InlineData("""{ "status": "fail" }""", "False ")]
    [InlineData("nonsense", "False ")]
    public void The_country_is_known_only_if_the_service_reports_success(string response, string expected)
    {
        SetResponse("/json", response);
        Assert.Equal(expected, Country());
    }

    [Fact]
    public void The_local_date_is_used_if_the_time_service_is_unavailable()
    {
        Clock.LocalTime = () => new(2001, 2, 3);
        var date = Wait<TimeData>(TimeData.FetchDate);
        Assert.InRange(date.year, 2024, 9999);
        Server.Faults.Set("/api", Fault.Broken);
        Assert.Equal(2001, Wait<TimeData>(TimeData.FetchDate).year);
        GameConfig.IS_CALL_API_REQUEST = 0;
        Assert.Equal(2001, Wait<TimeData>(TimeData.FetchDate).year);
    }

    [Theory]
    [InlineData(null, true)]
    [InlineData(Fault.Broken, false)]
    [InlineData(Fault.Gone, false)]
    [InlineData(Fault.Empty, true)]
    [InlineData(Fault.Elsewhere, true)]
    public void The_network_counts_as_available_if_the_ping_address_responds_without_an_error(Fault? fault, bool isThere)
    {
        if (fault is { } set) Server.Faults.Set("/ping", set);
        Assert.Equal(isThere, Wait<bool>(NetworkConnectionStatus.checkNetwork));
    }

    [Fact]
    public void Cloud_code_returns_error_responses_too_and_its_keys_are_never_logged_or_saved()
    {
        var banners = """{ "list": [{ "gameId": "hitline", "text": "Sing!", "more": 1 }] }""";
        Assert.NotEmpty(BannerDataList.Read(Call())!.list);
        SetResponse("/ads_master.json", banners);
        Assert.NotEqual("Sing!", BannerDataList.Read(Call("ads_master.json"))!.list[0].text);
        GameConfig.IS_USE_BACKUP_SERVER = 1;
        Assert.Equal("Sing!", BannerDataList.Read(Call("ads_master.json"))!.list[0].text);
        // A request with a body isn't redirected
        Assert.Equal(["POST { \"run\": 1 }", "POST { \"run\": 1 }", "GET "],
            Server.Data.Find<string>("select method || ' ' || body from requests"));

        Server.Faults.Set("/callback", Fault.Broken);
        Assert.Contains("Please log in", Call());
        Server.Faults.Set("/callback", Fault.Gone);
        Assert.Equal(Failed, Call());
        GameConfig.CLOUD_CODE_URL = "https://localhost:1";
        Assert.Equal(Failed, Call());

        RemoteConfig.Step();
        Prefs.Save();
        var kept = Directory.GetFiles(Folder.Data.Root).Where(file => !file.EndsWith(".lock")).Select(File.ReadAllText);
        Assert.Contains("CLOUD_CODE_URL", string.Concat(kept));
        Assert.All([GameConfig.CLOUD_CODE_KEY, GameConfig.CLOUD_CODE_SECRET], secret =>
        {
            Assert.NotEmpty(secret);
            Assert.DoesNotContain(secret, string.Concat(Lines.Concat(kept)), StringComparison.OrdinalIgnoreCase);
        });

        static string Call(string stored = "") =>
            Wait<string>(done => GSRestAPI.GetRequest("""{ "run": 1 }""", done, () => done(Failed), stored));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("""{ "error": "No have function" }""")]
    [InlineData("<html>")]
    public void Responses_without_banners_give_no_banner_list(string response) => Assert.Null(BannerDataList.Read(response));
}
