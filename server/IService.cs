using System.Text.Json.Nodes;
using Hitline.Server.Services;

namespace Hitline.Server;

/// <summary>One of the game's online services.</summary>
public interface IService
{
    /// <summary>Registers the service's routes, and creates its tables if it stores anything.</summary>
    void Map(WebApplication server, Database data);

    /// <summary>
    /// The settings that connect the game to this service, with the keys and tokens it expects. Keys and tokens must never
    /// change, because players keep copies of the settings file.
    /// </summary>
    IEnumerable<(string Key, JsonNode Value)> Settings(string address);

    static IEnumerable<IService> All() =>
    [
        new Country(), new Time(), new Network(), new Files(), new Songs(),
        new Wardrobe(), new CloudCode(), new Banners(), new Leaderboards(), new Supporter(),
    ];
}
