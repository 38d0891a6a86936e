using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Hitline.Base;

/// <summary>
/// A field of a class that is stored in files: public fields, public auto-properties, and private fields marked
/// [JsonInclude]; not those marked [JsonIgnore]. Fields of the base class come first, each class in order of declaration.
/// </summary>
sealed record StoredField(string Name, FieldInfo Info)
{
    /// <summary>The most entries that are read into the field if it is a list.</summary>
    public int MaxEntries { get; } = Info.GetCustomAttribute<MaxEntriesAttribute>()?.Entries ?? MaxEntriesAttribute.Default;

    /// <summary>Name of the member that says which class an object has, where several are allowed ([JsonDerivedType]).</summary>
    public const string Kind = "kind";

    static readonly ConcurrentDictionary<Type, StoredField[]> cache = [];

    public static StoredField[] Of(Type type) => cache.GetOrAdd(type, Collect);

    /// <summary>Returns the classes allowed where <paramref name="type"/> is declared, with their names in files.</summary>
    public static IEnumerable<(string Name, Type Type)> KindsOf(Type type) =>
        type.GetCustomAttributes<JsonDerivedTypeAttribute>(inherit: false)
            .Select(kind => (kind.TypeDiscriminator as string ?? kind.DerivedType.Name, kind.DerivedType));

    static StoredField[] Collect(Type type)
    {
        var fields = type
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .OrderBy(field => field.MetadataToken)
            .Select(field => Stored(type, field))
            .OfType<StoredField>();
        return type.BaseType is { } parent ? [.. Of(parent), .. fields] : [.. fields];
    }

    static StoredField? Stored(Type type, FieldInfo field)
    {
        // The backing field of a property is called "<name>k__BackingField".
        var end = field.Name.IndexOf('>');
        if (field.Name.StartsWith('<') && end > 0)
        {
            var name = field.Name[1..end];
            var property = type.GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
            return property is null || property.IsDefined(typeof(JsonIgnoreAttribute)) ? null : new(name, field);
        }
        var stored = field.IsPublic
            ? !field.IsDefined(typeof(JsonIgnoreAttribute))
            : field.IsDefined(typeof(JsonIncludeAttribute));
        return stored ? new(field.Name, field) : null;
    }
}
