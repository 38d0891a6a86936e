using System.Text.Json.Nodes;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Studio.Packs;

namespace Hitline.Server.Services;

/// <summary>
/// Serves the shipped song catalogue plus one song to download: "Wingbeat" under a second id. Its hard difficulty has a pack of
/// its own.
/// </summary>
sealed class Songs : IService
{
    const string Song = "wingbeat", SecondId = "wingbeat-encore";

    public void Map(WebApplication server, Database data)
    {
        server.MapGet("/songs", (HttpRequest request) => Catalogue($"{request.Scheme}://{request.Host}/packs/{SecondId}"));
        server.MapGet($"/packs/{SecondId}", () =>
            Results.Bytes(PackStudio.Pack(Song, SecondId, Difficulty.easy, Difficulty.normal, Difficulty.hell)));
        server.MapGet($"/packs/{SecondId}-hard", () =>
            Results.Bytes(PackStudio.Pack(Song, SecondId, Difficulty.hard)));
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
        [("SONGDTURL", $"{address}/songs"), ("EDSONGBTN", 1), ("DOWNWEEKE", 1)];

    static JsonNode Catalogue(string pack)
    {
        var catalogue = JsonNode.Parse(Folder.Content.Read("SongData.json"))!;
        var songs = catalogue["listSong"]!.AsArray();
        var song = songs.First(song => (string?)song!["id"] == Song)!.DeepClone();
        song["id"] = SecondId;
        song["songName"] = "Wingbeat (Encore)";
        song["week"] = songs.Max(shipped => (int?)shipped!["week"]) + 1;
        song["weekId"] = "encore";
        song["isIncludeInBuild"] = false;
        song["bundleFileSize"] = 2.2;
        song["songUrlCollection"] = new JsonObject
        {
            ["songUrls"] = new JsonArray(
                new JsonObject { ["difficultMode"] = "normal", ["assetUrl"] = pack },
                new JsonObject { ["difficultMode"] = "hard", ["assetUrl"] = pack + "-hard" }),
        };
        songs.Add(song);
        return catalogue;
    }
}
