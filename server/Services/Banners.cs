using System.Text.Json.Nodes;
using Hitline.Base;
using Hitline.Rules.Ads;
using SkiaSharp;

namespace Hitline.Server.Services;

/// <summary>
/// Serves the game's own ads as banners for every placement, each with a landing page, and counts views and clicks.
/// </summary>
sealed class Banners : IService
{
    const string Token = "banners";

    sealed record Click(string BannerId, string GamePackageId);

    sealed record View(string RawBannerIds, string GamePackageId);

    public void Map(WebApplication server, Database data)
    {
        data.Run("create table if not exists banners (id text, gamePackageId text, what text)");
        var banners = server.MapGroup("/adsBanners").RequireToken(Token);
        banners.MapGet("", (HttpRequest request, string gamePackageId) => new { banners = ForOneGame(request, gamePackageId) });
        banners.MapPost("/click", (Click sent) => Count(sent.BannerId, sent.GamePackageId, "click"));
        banners.MapPost("/view", (View sent) =>
        {
            foreach (var id in sent.RawBannerIds.Split(',')) Count(id, sent.GamePackageId, "view");
            return new { success = true };
        });
        server.MapGet("/hit/{game}/{name}", (string game, string name) => Count(name, game, "click"));
        server.MapGet("/pictures/{name}/{shape}.png", (string name, string shape) =>
            Results.Bytes(Picture(name, shape), "image/png"));
        server.MapGet("/about/{name}", (string name) => $"This page would say more about '{name}'.");

        object Count(string id, string game, string what)
        {
            data.Run("insert into banners values (@id, @game, @what)", new { id, game, what });
            return new { success = true };
        }
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) => [("BANNER_TOKEN", Token), ("HIT_COUNTER_URL", address)];

    /// <summary>
    /// Returns banners for the start screen, the support panel and the results of each week, and a notice of a new game version.
    /// </summary>
    static List<object> ForOneGame(HttpRequest request, string game)
    {
        var ads = HouseAds(request);
        return
        [
            .. ads.Select(ad => ad.At(BannerAds.Home, background: ad == ads[^1] ? "flat" : "")),
            ads[0].At(BannerAds.HomeFullscreen, "wide"),
            ads[1].At(BannerAds.Support),
            .. Weeks().Select(week => ads[2].At(BannerAds.OfWeek + week)),
            new
            {
                id = "update",
                adsId = BannerAds.ForceUpdate,
                text = "A new version is ready. Please update to play on.",
                url = ads[0].Address + "/about/update",
                gamePackageIds = new[] { game },
                gameVersion = "99",
            },
        ];
    }

    /// <summary>Returns the banners in the cloud code's format, which names a game and a week for each.</summary>
    public static object ForEveryGame(HttpRequest request)
    {
        var ads = HouseAds(request);
        return new
        {
            list = (object[])
            [
                ads[0].For("Android", BannerAds.HomeFullscreen),
                ads[1].For("Android", BannerAds.Home),
                ads[2].For("Android", BannerAds.Support),
                ads[2].For("Android", "week", week: "Crab Dance"),
            ],
        };
    }

    static IEnumerable<string> Weeks()
    {
        var songs = JsonNode.Parse(Folder.Content.Read("SongData.json"))!["listSong"]!.AsArray();
        return songs.Select(song => (string)song!["singer"]!).Distinct();
    }

    // Links use 127.0.0.1, as the requested host name may contain the cloud code's key
    static List<Ad> HouseAds(HttpRequest request)
    {
        var address = $"{request.Scheme}://127.0.0.1:{request.Host.Port}";
        var ads = JsonNode.Parse(Folder.Content.Read("HouseAdverts.json"))!["adverts"]!.AsArray();
        return [.. ads.Select(ad =>
            new Ad(address, (string)ad!["picture"]!, (string)ad["title"]!, (string)ad["text"]!))];
    }

    sealed record Ad(string Address, string Name, string Title, string Text)
    {
        string Url => $"{Address}/about/{Name}";
        string Lines => $@"{Title}\n{Text}";

        string Picture(string shape) => shape.Length > 0 ? $"{Address}/pictures/{Name}/{shape}.png" : "";

        public object At(string placement, string shape = "square", string background = "") => new
        {
            id = $"{placement}-{Name}",
            adsId = placement,
            text = Lines,
            url = Url,
            imageUrl = Picture(shape),
            bgUrl = Picture(background),
        };

        public object For(string game, string placement, string week = "")
        {
            var shape = placement is BannerAds.Home or BannerAds.Support ? "square" : "wide";
            return new { gameId = game, adsId = placement, week, text = Lines, url = Url, imageUrl = Picture(shape) };
        }
    }

    /// <summary>Returns the picture of an ad as PNG, cropped to its middle for "square" and "flat".</summary>
    static byte[] Picture(string name, string shape)
    {
        var sprite = JsonNode.Parse(Folder.Content.Read("art/adverts.json"))!["sprites"]![name]!;
        var whole = SKRectI.Create((int)sprite["x"]!, (int)sprite["y"]!, (int)sprite["w"]!, (int)sprite["h"]!);
        var part = shape switch
        {
            "square" => SKRectI.Inflate(whole, (whole.Height - whole.Width) / 2, 0),
            "flat" => SKRectI.Inflate(whole, 0, (whole.Width / 6 - whole.Height) / 2),
            _ => whole,
        };
        using var page = SKBitmap.Decode(Folder.Content.Read("art/adverts.png"));
        using var picture = new SKBitmap();
        page.ExtractSubset(picture, part);
        return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
