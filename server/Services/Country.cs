using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Tells the game in which country it is.</summary>
sealed class Country : IService
{
    public void Map(WebApplication server, Database data) =>
        server.MapGet("/json", () => new { status = "success", countryCode = "CH" });

    public IEnumerable<(string, JsonNode)> Settings(string address) => [("COUNTRY_SERVER_URL", address)];
}
