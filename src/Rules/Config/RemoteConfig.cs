using Hitline.Base;

namespace Hitline.Rules.Config;

/// <summary>
/// Values that can be changed without a new release. They replace those of <see cref="GameConfig"/> at the start, and again when
/// their source is ready; until then, the values saved last time apply.
/// </summary>
public static class RemoteConfig
{
    // These values are part of scene names, which must not change while the game runs.
    static readonly string[] fixedAtStart = [nameof(GameConfig.MODE_SELECT_3), nameof(GameConfig.GAME_RESULT)];

    static LocalSettings source = LocalSettings.Empty;
    static double readyAt = double.PositiveInfinity;

    /// <summary>Whether the source is ready and its values have been applied.</summary>
    public static bool isLoad { get; private set; }

    /// <summary>Raised when values have been replaced.</summary>
    public static event Action? onRemoteConfigLoad;

    /// <param name="delay">Seconds until the settings are ready, to simulate a slow service.</param>
    public static void Start(LocalSettings settings, double delay = 0)
    {
        source = settings;
        readyAt = delay > 0 ? Clock.Seconds + delay : double.NegativeInfinity;
        LoadNewConfig();
    }

    /// <summary>Applies the settings as soon as they are ready. Called once a frame.</summary>
    public static void Step()
    {
        if (isLoad || !IsRemoteConfigsReady()) return;
        isLoad = true;
        LoadNewConfig();
    }

    public static void Reset()
    {
        source = LocalSettings.Empty;
        readyAt = double.PositiveInfinity;
        isLoad = false;
        onRemoteConfigLoad = null;
    }

    public static bool IsRemoteConfigsReady() => Clock.Seconds >= readyAt;

    /// <summary>Whether a part of the game is available to players, as it is unless the settings switch it off.</summary>
    public static bool Has(RemoteFeature feature) => GetRemoteInt(TextUtils.GetEnumDescription(feature), 1) > 0;

    public static int GetRemoteInt(string key, int otherwise)
    {
        var text = Find(key);
        return text is not null && SettingValue.Read(typeof(int), text) is int value ? value : otherwise;
    }

    static void LoadNewConfig()
    {
        foreach (var (key, field) in GameConfig.Fields)
        {
            var text = Find(key);
            var value = text is null ? null : SettingValue.Read(field.FieldType, text);
            var isFixed = isLoad && fixedAtStart.Contains(field.Name);
            if (value is not null && !isFixed) field.SetValue(null, value);
        }
        if (GameConfig.FIXED_DATE is { } date) Clock.LocalTime = () => date;
        Listeners.Raise(ref onRemoteConfigLoad, nameof(RemoteConfig));
    }

    /// <summary>
    /// Returns the text for a key: the saved one until the source is ready, then that of the source, which is saved for the next
    /// start. Secrets are never saved.
    /// </summary>
    static string? Find(string key)
    {
        if (GameConfig.IsSecret(key)) return IsRemoteConfigsReady() ? source[key] : null;
        var remembered = new Saved<string>(key);
        if (!IsRemoteConfigsReady()) return remembered.IsStored ? remembered.Value : null;
        if (source[key] is { } text) remembered.Value = text;
        else remembered.Reset();
        return source[key];
    }
}
