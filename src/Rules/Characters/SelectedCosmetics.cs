using Hitline.Base;
using Hitline.Rules.Config;
using static Hitline.Rules.Storage.PlayerDataStore;

namespace Hitline.Rules.Characters;

/// <summary>The looks that the player has chosen for the play field. Each is an art page that replaces the default.</summary>
public sealed class SelectedCosmetics
{
    public static SelectedCosmetics Instance { get; private set; } = new();

    public readonly CharacterResourceCollection
        notes = Kind("notes", "NOTE-", DEFAULT_NOTE_ID),
        healthBars = Kind("health-bars", "healthbar-", DEFAULT_HEALTH_BAR_ID),
        touchEffects = Kind("touch-effects", "toucheffect-", DEFAULT_TOUCH_EFFECT_ID),
        comboTexts = Kind("combo-texts", "combotext-", DEFAULT_COMBO_TEXT_ID),
        countDowns = Kind("count-downs", "countdown-", DEFAULT_COUNT_DOWN_ID);

    public IEnumerable<CharacterResourceCollection> All => [notes, healthBars, touchEffects, comboTexts, countDowns];

    public static void Reset() => Instance = new();

    /// <summary>The default art pages.</summary>
    public const string DefaultPage = "run", DefaultCountDown = "count-down";

    /// <summary>The chosen notes; null for the default ones.</summary>
    public CharacterResource? Notes => Chosen(notes);

    // The art pages in use
    public string HealthBarPage => Page(healthBars, GameConfig.CUSTOM_HEALTH_BAR_ENABLE);
    public string TouchPage => Page(touchEffects, GameConfig.CUSTOM_TOUCH_EFFECT_ENABLE);
    public string ComboTextPage => Page(comboTexts, GameConfig.CUSTOM_COMBO_TEXT_ENABLE);
    public string CountDownPage => Page(countDowns, GameConfig.COUNT_DOWN_START_GAME_ENABLE, DefaultCountDown);

    /// <summary>Returns the chosen page, or the default if that page is missing or damaged, or the choice is disabled.</summary>
    static string Page(CharacterResourceCollection kind, int isEnabled, string usual = DefaultPage) =>
        isEnabled >= 1 && Chosen(kind) is { } chosen ? chosen.Drawing : usual;

    static CharacterResource? Chosen(CharacterResourceCollection kind) =>
        kind.GetCustom() is { } chosen && AtlasFile.CanBeRead(chosen.Drawing, Folder.Content) ? chosen : null;

    static CharacterResourceCollection Kind(string file, string prefix, string defaultId) =>
        new($"cosmetics/{file}", "art", prefix, defaultId) { IdComparison = StringComparison.OrdinalIgnoreCase };
}
