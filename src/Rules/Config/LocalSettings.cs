using System.ComponentModel.DataAnnotations;
using System.Globalization;
using System.Reflection;
using Hitline.Base;

namespace Hitline.Rules.Config;

/// <summary>The settings file, with a text or number for each key. It stands in for a remote configuration service.</summary>
public sealed class LocalSettings
{
    public static readonly LocalSettings Empty = new();

    /// <summary>Key of a group of entries that take precedence over the others.</summary>
    const string Overrides = "MULTI_CONFIG";

    readonly Dictionary<string, string> values = [];

    public string? this[string key] => values.GetValueOrDefault(key);

    /// <summary>Reads a settings file. Invalid entries are logged and ignored.</summary>
    public static LocalSettings Load(Folder folder, string file = "settings.json")
    {
        var settings = new LocalSettings();
        if (folder.Read(file) is not { } bytes)
        {
            Log.Warning($"There is no {folder.PathOf(file) ?? file}; all settings use their default values.");
            return settings;
        }
        var entries = Entries(file, () => Json.Parse(bytes));
        var overrides = entries[Overrides];
        if (overrides is { IsText: true, Text.Length: > 0 })
        {
            var text = overrides.Text;
            overrides = Entries($"{file}: \"{Overrides}\"", () => Json.Parse(text));
        }
        foreach (var (key, value) in entries.Members.Where(entry => entry.Name != Overrides).Concat(overrides.Members))
            settings.Add(file, GameConfig.KeyOf(key), value);
        return settings;
    }

    /// <summary>Parses the entries of a source. If it can't be read, logs that and returns none.</summary>
    static Json Entries(string source, Func<Json> parse)
    {
        var fault = "";
        try
        {
            if (parse() is { IsObject: true } entries) return entries;
        }
        catch (FormatException error)
        {
            fault = " " + error.Message;
        }
        Log.Warning($"{source} isn't a JSON object and is ignored.{fault}");
        return default;
    }

    void Add(string file, string key, Json value)
    {
        var type = TypeOf(key);
        if (type is null)
        {
            Log.Warning($"{file}: there is no setting \"{key}\".");
            return;
        }
        var isSingleValue = value.Exists && !value.IsArray && !value.IsObject;
        var read = isSingleValue ? SettingValue.Read(type, value.Text) : null;
        if (read is null)
        {
            var shown = GameConfig.IsSecret(key) ? "that" : value.ToString();
            Log.Warning($"{file}: \"{key}\" can't be {shown}. {ExpectedValue(type)}");
            return;
        }
        var range = GameConfig.Fields.GetValueOrDefault(key)?.GetCustomAttribute<RangeAttribute>();
        if (range?.IsValid(read) == false)
        {
            var limits = string.Create(CultureInfo.InvariantCulture, $"from {range.Minimum} to {range.Maximum}");
            Log.Warning($"{file}: \"{key}\" can't be {value}. It takes a value {limits}.");
            return;
        }
        values[key] = value.Text;
    }

    static Type? TypeOf(string key)
    {
        if (GameConfig.Fields.TryGetValue(key, out var field)) return field.FieldType;
        return Enum.GetValues<RemoteFeature>().Any(feature => TextUtils.GetEnumDescription(feature) == key) ? typeof(int) : null;
    }

    static string ExpectedValue(Type type) => type switch
    {
        _ when type == typeof(int) => "It takes a whole number.",
        _ when type == typeof(float) => "It takes a number.",
        _ when type == typeof(float[]) => "It takes a text with numbers separated by commas.",
        _ when type == typeof(bool) => "It takes true or false.",
        _ when type == typeof(Color) => "It takes a colour like \"#RRGGBB\".",
        _ when type == typeof(DateTime?) => "It takes a date like \"12/31/2030 18:00\".",
        _ when type.IsEnum => $"It takes one of \"{string.Join("\", \"", Enum.GetNames(type))}\".",
        _ => "It takes a text.",
    };
}
