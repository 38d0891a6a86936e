using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Hitline.Base;

/// <summary>
/// One element of a JSON document with lenient access: a missing member or a value of another type reads as 0, false or
/// empty, and a string that contains a number reads as that number.
/// </summary>
public readonly struct Json
{
    static readonly JsonDocumentOptions options =
        new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip, MaxDepth = 64 };

    readonly JsonElement element;

    Json(JsonElement element) => this.element = element;

    /// <exception cref="FormatException">The text isn't valid JSON; the message names the line and column.</exception>
    public static Json Parse(string text) => Parse(text.AsMemory());

    public static Json Parse(ReadOnlyMemory<char> text)
    {
        var utf8 = new byte[Encoding.UTF8.GetByteCount(text.Span)];
        Encoding.UTF8.GetBytes(text.Span, utf8);
        return Parse(utf8);
    }

    public static Json Parse(ReadOnlyMemory<byte> utf8)
    {
        if (utf8.Span.StartsWith("\uFEFF"u8)) utf8 = utf8[3..];
        try
        {
            var json = new Json(JsonDocument.Parse(utf8, options).RootElement);
            CheckCharacters(utf8.Span);
            return json;
        }
        catch (JsonException error)
        {
            var reason = error.Message.Split(" LineNumber:")[0];
            throw new FormatException($"line {error.LineNumber + 1}, column {error.BytePositionInLine + 1}: {reason}", error);
        }
    }

    /// <summary>Rejects broken characters. The parser accepts them, but would throw when they are read or passed later.</summary>
    static void CheckCharacters(ReadOnlySpan<byte> utf8)
    {
        var hasSurrogates = utf8.IndexOf(@"\ud"u8) >= 0 || utf8.IndexOf(@"\uD"u8) >= 0;
        if (!hasSurrogates && Utf8.IsValid(utf8)) return;
        var reader = new Utf8JsonReader(utf8, new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        while (reader.Read())
        {
            if (reader.TokenType is not (JsonTokenType.String or JsonTokenType.PropertyName)) continue;
            try
            {
                reader.GetString();
            }
            catch (InvalidOperationException error)
            {
                var before = utf8[..(int)reader.TokenStartIndex];
                var line = before.Count((byte)'\n') + 1;
                var column = before.Length - before.LastIndexOf((byte)'\n');
                throw new FormatException($"line {line}, column {column}: a text with invalid characters", error);
            }
        }
    }

    public JsonValueKind Kind => element.ValueKind;
    public bool Exists => Kind is not (JsonValueKind.Undefined or JsonValueKind.Null);
    public bool IsObject => Kind == JsonValueKind.Object;
    public bool IsArray => Kind == JsonValueKind.Array;
    public bool IsText => Kind == JsonValueKind.String;
    public bool IsNumber => Kind == JsonValueKind.Number;

    public Json this[string name] => IsObject && element.TryGetProperty(name, out var found) ? new Json(found) : default;
    public Json this[int index] => IsArray && index >= 0 && index < element.GetArrayLength() ? new Json(element[index]) : default;

    /// <summary>The number of entries in a list or of members in an object; otherwise 0.</summary>
    public int Count => Kind switch
    {
        JsonValueKind.Array => element.GetArrayLength(),
        JsonValueKind.Object => element.GetPropertyCount(),
        _ => 0,
    };

    public IEnumerable<Json> Items => IsArray ? element.EnumerateArray().Select(item => new Json(item)) : [];

    public IEnumerable<(string Name, Json Value)> Members =>
        IsObject ? element.EnumerateObject().Select(member => (member.Name, new Json(member.Value))) : [];

    public double Double => Kind switch
    {
        JsonValueKind.Number => element.GetDouble(),
        JsonValueKind.String when double.TryParse(
            element.GetString(), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) => number,
        _ => 0,
    };

    public float Float => (float)Double;

    /// <summary>The number, truncated towards zero and clamped to the range of an int.</summary>
    public int Int
    {
        get
        {
            var number = Double;
            return double.IsNaN(number) ? 0 : (int)Math.Clamp(number, int.MinValue, int.MaxValue);
        }
    }

    public bool Bool => Kind == JsonValueKind.True
        || (IsText && string.Equals(element.GetString(), "true", StringComparison.OrdinalIgnoreCase));

    public string Text => Kind switch
    {
        JsonValueKind.String => element.GetString()!,
        JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False => element.GetRawText(),
        _ => "",
    };

    /// <summary>Returns the element as compact JSON.</summary>
    public override string ToString() =>
        Kind == JsonValueKind.Undefined ? "" : JsonSerializer.Serialize(element);
}
