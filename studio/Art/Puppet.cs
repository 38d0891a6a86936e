/*
 * Holds a character's parts and poses in memory and converts them from and to JSON. Both
 * directions share the same options, so fields left out on writing come back as the defaults of
 * the records' constructors.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Hitline.Base;

namespace Hitline.Studio.Art;

/// <summary>A character as the game takes it from content/cast/ID.puppet.json; the page beside it explains the fields.</summary>
sealed record Puppet(string Atlas, string Ground, Dictionary<string, string> Portraits, List<Part> Parts, Dictionary<string, Pose> Poses)
{
    public static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web) { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault };

    public static Puppet Read(string file) => JsonSerializer.Deserialize<Puppet>(File.ReadAllText(file), Format)!;

    /// <summary>One line for each part and pose.</summary>
    public void Write(string file)
    {
        static string Json(object value) => JsonSerializer.Serialize(value, Format);
        // Only the outer layout is written by hand; the values go through the serializer, which
        // escapes them. The separators repeat the template's indentation of four spaces.
        File.WriteAllText(file, $$"""
            {
              "atlas": {{Json(Atlas)}},
              "ground": {{Json(Ground)}},
              "portraits": {{Json(Portraits)}},
              "parts": [
                {{string.Join(",\n    ", Parts.Select(Json))}}
              ],
              "poses": {
                {{string.Join(",\n    ", Poses.Select(pose => $"{Json(pose.Key)}: {Json(pose.Value)}"))}}
              }
            }

            """);
    }
}

/// <summary>
/// At is an x, y offset from the parent. PuppetPainter needs the parent earlier in the list, or an
/// empty name for the root.
/// </summary>
sealed record Part(string Name, string Parent, float[] At, string? Sprite = null, bool Face = false);

/// <summary>
/// Each array holds five numbers: turn in degrees, x, y, and the scales in x and y.
/// </summary>
sealed record Pose(string[] Faces, Dictionary<string, float[]> Parts);
