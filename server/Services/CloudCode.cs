using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Runs functions for who knows key and secret. Its stored answers lie open.</summary>
sealed class CloudCode : IService
{
    readonly string key = Guid.NewGuid().ToString("N")[..12], secret = Guid.NewGuid().ToString("N");

    public void Map(WebApplication server, Database data)
    {
        server.MapPost($"/callback/{key}/SS/{secret}", (HttpRequest request) => Banners.ForEveryGame(request)).RequireHost($"{key}.LIVE.localhost", $"{key}.PREVIEW.localhost");
        server.MapGet("/ads_master.json", Banners.ForEveryGame);
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
    [
        ("CLOUD_CODE_URL", address.Replace("127.0.0.1", "localhost")), ("CLOUD_CODE_KEY", key), ("CLOUD_CODE_SECRET", secret), ("BACKUP_SERVER_URL", address),
    ];
}
