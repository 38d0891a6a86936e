using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization;

namespace Hitline.Base;

/// <summary>
/// What of a class is stored: public fields and plain public properties, and private fields marked [JsonInclude],
/// without what is marked [JsonIgnore]. Those of the base class come first, each group as declared.
/// </summary>
sealed record StoredField(string Name, FieldInfo Info)
{
    /// <summary>Entries that a list has at most.</summary>
    public int Most { get; } = Info.GetCustomAttribute<MostAttribute>()?.Entries ?? MostAttribute.Usual;

    /// <summary>The member that names the class of an object in a list of several ([JsonDerivedType]).</summary>
    public const string Kind = "kind";

    static readonly ConcurrentDictionary<Type, StoredField[]> known = [];

    public static StoredField[] Of(Type type) => known.GetOrAdd(type, Collect);

    /// <summary>The classes that may stand where this one is declared, by their names in files.</summary>
    public static IEnumerable<(string Name, Type Type)> KindsOf(Type type) =>
        type.GetCustomAttributes<JsonDerivedTypeAttribute>(inherit: false)
            .Select(kind => (kind.TypeDiscriminator as string ?? kind.DerivedType.Name, kind.DerivedType));

    static StoredField[] Collect(Type type)
    {
        var own = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .OrderBy(field => field.MetadataToken)
            .Select(field => Stored(type, field))
            .OfType<StoredField>();
        return type.BaseType is { } parent ? [.. Of(parent), .. own] : [.. own];
    }

    static StoredField? Stored(Type type, FieldInfo field)
    {
        // The field behind a property is called "<name>k__BackingField".
        if (field.Name.StartsWith('<') && field.Name.IndexOf('>') is var end and > 0)
        {
            var name = field.Name[1..end];
            var property = type.GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
            return property is null || property.IsDefined(typeof(JsonIgnoreAttribute)) ? null : new(name, field);
        }
        var stored = field.IsPublic ? !field.IsDefined(typeof(JsonIgnoreAttribute)) : field.IsDefined(typeof(JsonIncludeAttribute));
        return stored ? new(field.Name, field) : null;
    }
}
