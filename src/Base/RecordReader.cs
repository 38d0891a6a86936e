using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Hitline.Base;

/// <summary>A record that checks its values once they have been read from a file.</summary>
public interface IChecked
{
    /// <summary>Corrects values that can't be used. Called once the record is filled.</summary>
    /// <param name="report">Called for each fault, with words that follow the record's name, such as "is too large".</param>
    void Check(Action<string> report);
}

/// <summary>Limits how many entries of a list are read. Otherwise a small file could take gigabytes and minutes.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class MaxEntriesAttribute(int entries) : Attribute
{
    public const int Default = 2000;

    public int Entries => entries;
}

/// <summary>
/// Fills records from JSON by exact field name. Missing members keep their default values. Values that don't fit are
/// skipped and listed in <see cref="Problems"/>: the game's own files should have none, saved and downloaded texts may.
/// </summary>
/// <param name="file">The file name for the problems. Without a name none are recorded, as a server could cause millions.</param>
public sealed class RecordReader(string? file = null)
{
    /// <summary>One line for each problem: file, field, value and what is wrong with it.</summary>
    public List<string> Problems { get; } = [];

    /// <summary>Reads a record from untrusted JSON; values that don't fit are skipped silently.</summary>
    public static T ReadLeniently<T>(Json json) where T : class => new RecordReader().Read<T>(json);

    public T Read<T>(Json json) where T : class => (T)(Class(typeof(T), json, "", null) ?? Create(typeof(T)));

    object? Value(Type type, Json json, string path, object? start, int maxEntries = MaxEntriesAttribute.Default)
    {
        if (!json.Exists) return start;
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(Json)) return json;
        if (type == typeof(string)) return Scalar(json, json.IsText, "a text", path) ? json.Text : start;
        if (type == typeof(bool))
        {
            var isBool = json.Kind is JsonValueKind.True or JsonValueKind.False;
            return Scalar(json, isBool, "true or false", path) ? json.Bool : start;
        }
        if (type.IsEnum) return Name(type, json, path, start);
        if (type == typeof(Color)) return Hex(json, path, start);
        if (type.IsPrimitive) return Number(type, json, path, start);
        if (typeof(IDictionary).IsAssignableFrom(type)) return Dictionary(type, json, path, start);
        if (typeof(IList).IsAssignableFrom(type)) return List(type, json, path, start, maxEntries);
        return type.IsValueType ? Struct(type, json, path, start) : Class(type, json, path, start);
    }

    /// <summary>Reports a value of the wrong type. Returns whether it can be converted, which lists and objects can't.</summary>
    bool Scalar(Json json, bool fits, string wanted, string path)
    {
        if (!fits) Report(path, json, $"is not {wanted}");
        return !json.IsArray && !json.IsObject;
    }

    object? Number(Type type, Json json, string path, object? start)
    {
        if (!json.IsNumber) Report(path, json, "is not a number");
        if (!json.IsNumber && !double.TryParse(json.Text, NumberStyles.Float, CultureInfo.InvariantCulture, out _)) return start;
        if (type == typeof(float)) return json.Float;
        if (type == typeof(double)) return json.Double;
        if (json.Double != Math.Truncate(json.Double)) Report(path, json, "is not a whole number");
        if (type == typeof(long)) return (long)json.Double;
        if (json.Double is < int.MinValue or > int.MaxValue) Report(path, json, "is too large");
        return json.Int;
    }

    object? Name(Type type, Json json, string path, object? start)
    {
        if (json.IsNumber)
        {
            var number = Enum.ToObject(type, json.Int);
            if (!Enum.IsDefined(type, number)) Report(path, json, $"is not one of {string.Join(", ", Enum.GetNames(type))}");
            return number;
        }
        if (json.IsText && Enum.TryParse(type, json.Text, out var value) && Enum.IsDefined(type, value)) return value;
        Report(path, json, $"is not one of {string.Join(", ", Enum.GetNames(type))}");
        return start;
    }

    object? Hex(Json json, string path, object? start)
    {
        if (Color.TryHex(json.Text, out var color)) return color;
        Report(path, json, "is not a colour like #RRGGBB or #RRGGBBAA");
        return start;
    }

    object? List(Type type, Json json, string path, object? start, int maxEntries)
    {
        if (!json.IsArray)
        {
            Report(path, json, "is not a list");
            return start;
        }
        if (json.Count > maxEntries) Report(path, json, $"has {json.Count} entries; the maximum is {maxEntries}");
        var itemType = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType))!;
        foreach (var (index, item) in json.Items.Take(maxEntries).Index())
            if (Value(itemType, item, $"{path}[{index}]", null) is { } value)
                list.Add(value);
        if (!type.IsArray) return list;
        var array = Array.CreateInstance(itemType, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    object? Dictionary(Type type, Json json, string path, object? start)
    {
        if (!json.IsObject)
        {
            Report(path, json, "is not an object");
            return start;
        }
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var (name, member) in json.Members)
            if (Value(type.GetGenericArguments()[1], member, Join(path, name), null) is { } value)
                dictionary[name] = value;
        return dictionary;
    }

    /// <summary>Reads a struct, such as a point, from an object or from a list of its values.</summary>
    object? Struct(Type type, Json json, string path, object? start)
    {
        var fields = StoredField.Of(type);
        var target = start ?? RuntimeHelpers.GetUninitializedObject(type);
        if (json.IsObject) Fill(target, json, path);
        else if (json.IsArray && json.Count == fields.Length)
            for (var index = 0; index < fields.Length; index++)
                Fill(target, fields[index], json[index], $"{path}[{index}]");
        else Report(path, json, $"is not a list of {fields.Length} values");
        return target;
    }

    object? Class(Type type, Json json, string path, object? start)
    {
        if (!json.IsObject)
        {
            Report(path, json, "is not an object");
            return start;
        }
        var kinds = StoredField.KindsOf(type).ToList();
        if (kinds.Count > 0)
        {
            var kind = json[StoredField.Kind];
            type = kinds.Find(known => known.Name == kind.Text).Type;
            if (type is null)
            {
                var names = string.Join(", ", kinds.Select(known => known.Name));
                Report(Join(path, StoredField.Kind), kind, $"is not one of {names}");
                return start;
            }
        }
        var target = start?.GetType() == type ? start : Create(type);
        Fill(target, json, path, kinds.Count > 0);
        if (target is IChecked record) record.Check(fault => Report(path, json, fault));
        return target;
    }

    static object Create(Type type) => type.GetConstructor(Type.EmptyTypes) is null
        ? RuntimeHelpers.GetUninitializedObject(type)
        : Activator.CreateInstance(type)!;

    void Fill(object target, Json json, string path, bool namesKind = false)
    {
        var fields = StoredField.Of(target.GetType());
        foreach (var (name, member) in json.Members)
        {
            var field = Array.Find(fields, field => field.Name == name);
            if (field is not null) Fill(target, field, member, Join(path, name));
            else if (!namesKind || name != StoredField.Kind)
                Report(Join(path, name), member, "is ignored, as there is no such field");
        }
    }

    void Fill(object target, StoredField field, Json json, string path)
    {
        var start = field.Info.GetValue(target);
        var value = Value(field.Info.FieldType, json, path, start, field.MaxEntries);
        field.Info.SetValue(target, value);
    }

    void Report(string path, Json json, string fault)
    {
        if (file is null) return;
        var value = json.Exists ? json.ToString() : "(missing)";
        if (value.Length > 60) value = value[..60] + "…";
        var location = path.Length > 0 ? $"{file}: {path}" : file;
        Problems.Add($"{location}: {value} {fault}");
    }

    static string Join(string path, string name) => path.Length > 0 ? $"{path}.{name}" : name;
}
