using Hitline.Base;

namespace Hitline.Rules.Config;

/// <summary>
/// Values that can be changed without a new release. They replace those of <see cref="GameConfig"/> at the start, and
/// once more when their source is ready; until then what it said last time holds.
/// </summary>
public static class RemoteConfig
{
    // They name scenes, which are fixed from the start on.
    static readonly string[] fixedAtStart = [nameof(GameConfig.MODE_SELECT_3), nameof(GameConfig.GAME_RESULT)];

    static LocalSettings source = LocalSettings.Empty;
    static double readyAt = double.PositiveInfinity;

    /// <summary>The source has been ready, and its values are in force.</summary>
    public static bool isLoad { get; private set; }

    /// <summary>The values have been replaced.</summary>
    public static event Action? onRemoteConfigLoad;

    /// <param name="delay">Seconds until the settings are ready, as from a slow service.</param>
    public static void Start(LocalSettings settings, double delay = 0)
    {
        (source, readyAt) = (settings, delay > 0 ? Clock.Seconds + delay : double.NegativeInfinity);
        LoadNewConfig();
    }

    /// <summary>Once a frame.</summary>
    public static void Step()
    {
        if (isLoad || !IsRemoteConfigsReady()) return;
        isLoad = true;
        LoadNewConfig();
    }

    public static void Reset()
    {
        (source, readyAt, isLoad) = (LocalSettings.Empty, double.PositiveInfinity, false);
        onRemoteConfigLoad = null;
    }

    public static bool IsRemoteConfigsReady() => Clock.Seconds >= readyAt;

    /// <summary>Whether a part of the game is there for players; it is, unless the settings say otherwise.</summary>
    public static bool Has(RemoteFeature feature) => GetRemoteInt(TextUtils.GetEnumDescription(feature), 1) > 0;

    public static int GetRemoteInt(string key, int otherwise) => Find(key) is { } text && SettingValue.Read(typeof(int), text) is int value ? value : otherwise;

    static void LoadNewConfig()
    {
        foreach (var (key, field) in GameConfig.Fields)
            if (Find(key) is { } text && SettingValue.Read(field.FieldType, text) is { } value && !(isLoad && fixedAtStart.Contains(field.Name)))
                field.SetValue(null, value);
        if (GameConfig.FIXED_DATE is { } date) Clock.LocalTime = () => date;
        Listeners.Tell(ref onRemoteConfigLoad, nameof(RemoteConfig));
    }

    /// <summary>Remembers for the next start what the source says now, unless it is a secret.</summary>
    static string? Find(string key)
    {
        if (GameConfig.IsSecret(key)) return IsRemoteConfigsReady() ? source[key] : null;
        var remembered = new Saved<string>(key);
        if (!IsRemoteConfigsReady()) return remembered.IsStored ? remembered.Value : null;
        if (source[key] is { } text) remembered.Value = text;
        else remembered.Forget();
        return source[key];
    }
}
