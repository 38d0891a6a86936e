using System.Text.Json;

namespace Hitline.Studio.Art;

/// <summary>A sprite of a stage as the game takes it from content/stages/ID.json; the page in content/art explains the fields.</summary>
sealed record Layer(string Atlas, string Sprite, float[] At, float Share, bool Front, bool OverNotes, float Sway);

/// <param name="Water">The colour of its water.</param>
/// <param name="Layers">For a portrait screen.</param>
/// <param name="Wide">For a landscape screen.</param>
sealed record Backdrop(string Water, List<Layer> Layers, List<Layer> Wide)
{
    public static Backdrop Read(string file) => JsonSerializer.Deserialize<Backdrop>(File.ReadAllText(file), Puppet.Format)!;

    /// <summary>One line for each layer.</summary>
    public void Write(string file)
    {
        static string Lines(List<Layer> layers) => string.Join(",\n    ", layers.Select(layer => JsonSerializer.Serialize(layer, Puppet.Format)));
        File.WriteAllText(file, $$"""
            {
              "water": "{{Water}}",
              "layers": [
                {{Lines(Layers)}}
              ],
              "wide": [
                {{Lines(Wide)}}
              ]
            }

            """);
    }
}
