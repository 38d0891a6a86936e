using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Cloud code. Its function needs a key and a secret; the stored responses can be read without either.</summary>
sealed class CloudCode : IService
{
    const string Key = "stand-in-key", Secret = "stand-in-secret";

    public void Map(WebApplication server, Database data)
    {
        server.MapPost($"/callback/{Key}/SS/{Secret}", (HttpRequest request) => Banners.ForEveryGame(request))
            .RequireHost($"{Key}.LIVE.localhost", $"{Key}.PREVIEW.localhost");
        server.MapGet("/ads_master.json", Banners.ForEveryGame);
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
    [
        ("CLOUD_CODE_URL", address.Replace("127.0.0.1", "localhost")),
        ("CLOUD_CODE_KEY", Key),
        ("CLOUD_CODE_SECRET", Secret),
        ("BACKUP_SERVER_URL", address),
    ];
}
