using System.Text;
using System.Text.Json.Nodes;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Content;
using Hitline.Studio.Packs;

namespace Hitline.Server.Services;

/// <summary>
/// Serves the shipped lists of characters and looks, each with one more entry to download: Klatch in a hat, and burning combo
/// words.
/// </summary>
sealed class Wardrobe : IService
{
    /// <param name="Kind">The list's kind in packs.</param>
    /// <param name="From">Id of the shipped item that is offered again under another id.</param>
    sealed record Offer(string Kind, string List, string From, string Id, string Name, string Icon);

    static readonly Offer[] offers =
    [
        new("choices", "players", "klatch-hat", "klatch-encore", "Klatch in a Hat", "portraits/klatch-hat"),
        new("looks", "combo-texts", "combo-ember", "combo-encore", "Encore", "combo-ember/perfect"),
    ];

    public void Map(WebApplication server, Database data)
    {
        foreach (var offer in offers)
        {
            server.MapGet($"/lists/{offer.List}", (HttpRequest request) =>
                Results.Bytes(ListOf(offer, $"{request.Scheme}://{request.Host}/packs/{offer.Id}")));
            server.MapGet($"/packs/{offer.Id}", () => Results.Bytes(PackStudio.Pack(offer.From, offer.Id)));
        }
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) =>
        [("CHACU", $"{address}/lists/players"), ("CBTCU", $"{address}/lists/combo-texts"), ("EDCHARBTN", 1)];

    static byte[] ListOf(Offer offer, string pack)
    {
        var kind = PackedKind.All.First(kind => kind.Name == offer.Kind);
        var list = JsonNode.Parse(Folder.Content.Read(kind.PathOf(offer.List)))!;
        list["choices"]!.AsArray().Add(new JsonObject
        {
            ["id"] = offer.Id,
            ["name"] = offer.Name,
            ["text"] = "From far away.",
            ["iconSprite"] = offer.Icon,
            ["cloudAssetUrl"] = pack,
        });
        var name = $"{offer.List}-{CharacterResourceCollection.Online}";
        var data = Encoding.UTF8.GetBytes(list.ToJsonString());
        return PackStudio.Pack(CharacterResourceCollection.Online, [(kind, name, data)]);
    }
}
