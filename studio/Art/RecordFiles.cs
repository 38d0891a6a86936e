/*
 * Converts puppet and backdrop records from and to JSON files. Reading goes through RecordReader,
 * which gathers problems as it fills the record. Writing uses fixed templates for the outer layout
 * and reshapes each part, pose or layer into an anonymous object, whose member names become the
 * field names, before serializing it onto one line.
 */
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Characters;

namespace Hitline.Studio.Art;

/// <summary>Reads and writes the game's descriptions of characters and stages, with one line per part, pose or layer.</summary>
static class RecordFiles
{
    /// <summary>
    /// Null, false and zero members are left out, such as a layer's sway of 0. No naming policy is
    /// set, so names are written as they are in the code.
    /// </summary>
    static readonly JsonSerializerOptions format = new() { DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault };

    /// <exception cref="InvalidDataException">The file has an unknown field or a wrong value.</exception>
    public static T Read<T>(string file) where T : class
    {
        var reader = new RecordReader(file);
        var record = reader.Read<T>(Base.Json.Parse(File.ReadAllBytes(file)));
        // Problems are checked only after the whole record is read, so one exception can report
        // several, a line for each.
        return reader.Problems.Count == 0 ? record : throw new InvalidDataException(string.Join('\n', reader.Problems));
    }

    public static void Write(PuppetRecord puppet, string file) => File.WriteAllText(file, $$"""
        {
          "atlas": {{Json(puppet.atlas)}},
          "ground": {{Json(puppet.ground.ToHex())}},
          "portraits": {{Json(puppet.portraits)}},
          "parts": [
            {{Lines(puppet.parts.Select(Part))}}
          ],
          "poses": {
            {{Lines(puppet.poses.Select(Pose))}}
          }
        }

        """);

    public static void Write(BackdropRecord backdrop, string file) => File.WriteAllText(file, $$"""
        {
          "water": {{Json(backdrop.water.ToHex())}},
          "around": {{Json(backdrop.around)}},
          "layers": [
            {{Lines(backdrop.layers.Select(Layer))}}
          ],
          "wide": [
            {{Lines(backdrop.wide.Select(Layer))}}
          ]
        }

        """);

    static string Part(PuppetPart part) => Json(new
    {
        part.name,
        part.parent,
        at = Numbers(part.at),
        sprite = part.sprite.Length > 0 ? part.sprite : null,
        frames = part.frames is { } frames ? new { frames.animTime, frames.loops } : null,
        part.face,
    });

    static string Pose(KeyValuePair<string, PuppetPose> pose)
    {
        // Each transform becomes a plain array, whose order is set by Move.
        var parts = pose.Value.parts.ToDictionary(part => part.Key, part => Move(part.Value));
        return $"{Json(pose.Key)}: {Json(new { pose.Value.faces, parts })}";
    }

    static string Layer(BackdropLayer layer) =>
        Json(new { layer.atlas, layer.sprite, at = Numbers(layer.at), layer.share, layer.front, layer.overNotes, layer.sway });

    static string Json(object value) => JsonSerializer.Serialize(value, format);

    /// <summary>
    /// The indentation must match the templates, where the first line's four spaces come from the
    /// template itself. An empty list leaves a blank line, which is still valid JSON.
    /// </summary>
    static string Lines(IEnumerable<string> lines) => string.Join(",\n    ", lines);

    /// <summary>
    /// The serializer skips public fields by default, so a Vector2 written directly would lose its
    /// X and Y.
    /// </summary>
    static float[] Numbers(Vector2 at) => [at.X, at.Y];

    /// <summary>
    /// The order is the one in which PuppetPainter reads a pose's numbers: turn first, then
    /// position, then scale.
    /// </summary>
    static float[] Move(PartTransform part) => [part.turn, part.x, part.y, part.scaleX, part.scaleY];
}
