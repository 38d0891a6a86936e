using System.Text.Json.Nodes;
using Hitline.Server.Services;

namespace Hitline.Server;

/// <summary>One of the services that the game talks to.</summary>
public interface IService
{
    /// <summary>Adds its addresses, and its tables where it keeps something.</summary>
    void Map(WebApplication server, Database data);

    /// <summary>Leads the game to it, with the keys and tokens that it wants. They never change: people play with copies of these.</summary>
    IEnumerable<(string Key, JsonNode Value)> Settings(string address);

    static IEnumerable<IService> All() =>
    [
        new Country(), new Time(), new Network(), new Files(), new Songs(), new Wardrobe(), new CloudCode(), new Banners(), new Leaderboards(),
        new Supporter(),
    ];
}
