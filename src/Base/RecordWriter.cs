using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Hitline.Base;

/// <summary>Writes records as indented JSON that <see cref="RecordReader"/> can read, with enums as numbers.</summary>
public static class RecordWriter
{
    static readonly JsonWriterOptions options =
        new() { Indented = true, IndentSize = 4, NewLine = "\n", Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static string ToJson(object record)
    {
        using var bytes = new MemoryStream();
        using (var writer = new Utf8JsonWriter(bytes, options)) Write(writer, record, record.GetType());
        return Ascii(Encoding.UTF8.GetString(bytes.GetBuffer(), 0, (int)bytes.Length));
    }

    static void Write(Utf8JsonWriter writer, object? value, Type declared)
    {
        switch (value)
        {
            case null: writer.WriteNullValue(); break;
            case string text: writer.WriteStringValue(text); break;
            case bool flag: writer.WriteBooleanValue(flag); break;
            case Enum name: writer.WriteNumberValue(Convert.ToInt64(name, CultureInfo.InvariantCulture)); break;
            case float number: writer.WriteNumberValue(number); break;
            case double number: writer.WriteNumberValue(number); break;
            case Color color: writer.WriteStringValue(color.ToHex()); break;
            case Json json: writer.WriteRawValue(json.ToString()); break;
            case IConvertible number: writer.WriteNumberValue(Convert.ToInt64(number, CultureInfo.InvariantCulture)); break;
            case IDictionary dictionary: WriteDictionary(writer, dictionary); break;
            case IList list: WriteList(writer, list); break;
            default: WriteFields(writer, value, declared); break;
        }
    }

    static void WriteDictionary(Utf8JsonWriter writer, IDictionary dictionary)
    {
        var type = dictionary.GetType().GetGenericArguments()[1];
        writer.WriteStartObject();
        foreach (DictionaryEntry entry in dictionary)
        {
            writer.WritePropertyName((string)entry.Key);
            Write(writer, entry.Value, type);
        }
        writer.WriteEndObject();
    }

    static void WriteList(Utf8JsonWriter writer, IList list)
    {
        var type = list.GetType().GetElementType() ?? list.GetType().GetGenericArguments()[0];
        writer.WriteStartArray();
        foreach (var item in list) Write(writer, item, type);
        writer.WriteEndArray();
    }

    static void WriteFields(Utf8JsonWriter writer, object record, Type declared)
    {
        writer.WriteStartObject();
        foreach (var (name, type) in StoredField.KindsOf(declared))
            if (type == record.GetType())
                writer.WriteString(StoredField.Kind, name);
        foreach (var field in StoredField.Of(record.GetType()))
        {
            writer.WritePropertyName(field.Name);
            Write(writer, field.Info.GetValue(record), field.Info.FieldType);
        }
        writer.WriteEndObject();
    }

    /// <summary>Escapes non-ASCII letters, which some services reject. They only occur in strings, where \u is allowed.</summary>
    static string Ascii(string json)
    {
        if (System.Text.Ascii.IsValid(json)) return json;
        var escaped = new StringBuilder(json.Length + 64);
        foreach (var letter in json)
            if (letter < 128) escaped.Append(letter);
            else escaped.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:X4}");
        return escaped.ToString();
    }
}
