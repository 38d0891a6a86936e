using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

/// <summary>Answers the requests by which the game checks that it is online.</summary>
sealed class Network : IService
{
    public void Map(WebApplication server, Database data) => server.MapGet("/ping", () => "here");

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
        [("CHECK_NETWORK_URL", address + "/ping"), ("MUST_CHECK_NETWORK_BEFORE_PLAY_SONG", 1)];
}
