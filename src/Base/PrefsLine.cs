using System.Buffers;
using System.Buffers.Text;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Json;

namespace Hitline.Base;

/// <summary>One save as a line of the file: a checksum, then the changed values as JSON, with null for deleted ones.</summary>
static class PrefsLine
{
    public const int ChecksumLength = 8;

    public static byte[] Write(IEnumerable<string> keys, Dictionary<string, object> values)
    {
        var json = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(json))
        {
            writer.WriteStartObject();
            foreach (var key in keys)
            {
                writer.WritePropertyName(key);
                switch (values.GetValueOrDefault(key))
                {
                    case int number: writer.WriteNumberValue(number); break;
                    case float number: writer.WriteRawValue(FloatText(number)); break;
                    case string text: writer.WriteStringValue(text); break;
                    default: writer.WriteNullValue(); break;
                }
            }
            writer.WriteEndObject();
        }
        var checksum = Checksum(json.WrittenSpan).ToString("x8", CultureInfo.InvariantCulture);
        return [.. Encoding.ASCII.GetBytes(checksum), .. json.WrittenSpan, (byte)'\n'];
    }

    /// <summary>Applies the changes of every line to <paramref name="values"/>.</summary>
    /// <returns>Whether every line was intact.</returns>
    public static bool Replay(ReadOnlyMemory<byte> text, Dictionary<string, object> values)
    {
        var whole = text.Length > 0;
        while (text.Length > 0)
        {
            var end = text.Span.IndexOf((byte)'\n');
            if (end < 0) return false;
            whole &= ReplayLine(text[..end], values);
            text = text[(end + 1)..];
        }
        return whole;
    }

    static bool ReplayLine(ReadOnlyMemory<byte> line, Dictionary<string, object> values)
    {
        if (line.Length <= ChecksumLength) return false;
        var json = line[ChecksumLength..];
        if (!Utf8Parser.TryParse(line.Span[..ChecksumLength], out uint checksum, out _, 'x')) return false;
        if (checksum != Checksum(json.Span)) return false;
        using var document = JsonDocument.Parse(json);
        var whole = true;
        foreach (var member in document.RootElement.EnumerateObject())
        {
            var value = member.Value;
            if (value.ValueKind == JsonValueKind.Null) values.Remove(member.Name);
            else if (value.ValueKind == JsonValueKind.String) values[member.Name] = value.GetString()!;
            else if (value.ValueKind != JsonValueKind.Number) whole = false;
            else if (value.TryGetInt32(out var number)) values[member.Name] = number;
            else if (value.TryGetSingle(out var fraction) && float.IsFinite(fraction)) values[member.Name] = fraction;
            else whole = false;
        }
        return whole;
    }

    /// <summary>Returns the shortest text that reads back as the same float, and not as an integer.</summary>
    static string FloatText(float number)
    {
        var text = number.ToString(CultureInfo.InvariantCulture);
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }

    static uint Checksum(ReadOnlySpan<byte> bytes)
    {
        var sum = uint.MaxValue;
        foreach (var item in bytes) sum = BitOperations.Crc32C(sum, item);
        return ~sum;
    }
}
