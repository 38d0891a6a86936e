using System.Text.Json.Nodes;

namespace Hitline.Server.Services;

sealed class Time : IService
{
    public void Map(WebApplication server, Database data) => server.MapGet("/api/Time/current/zone", (string timeZone) =>
    {
        var now = TimeZoneInfo.ConvertTime(DateTime.UtcNow, TimeZoneInfo.FindSystemTimeZoneById(timeZone));
        return new { now.Year, now.Month, now.Day };
    });

    public IEnumerable<(string, JsonNode)> Settings(string address) => [("TIME_SERVER_URL", address)];
}
