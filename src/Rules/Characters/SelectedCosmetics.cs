using Hitline.Base;
using Hitline.Rules.Config;
using static Hitline.Rules.Storage.PlayerDataStore;

namespace Hitline.Rules.Characters;

/// <summary>How the player wants the play field to look. Each choice is a page of art that stands in for the usual one.</summary>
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

    /// <summary>The page with everything that players haven't changed.</summary>
    public const string UsualPage = "run", UsualCountDown = "count-down";

    /// <summary>None for the usual ones.</summary>
    public CharacterResource? Notes => Chosen(notes);

    // The pages in use
    public string HealthBarPage => Page(healthBars, GameConfig.CUSTOM_HEALTH_BAR_ENABLE);
    public string TouchPage => Page(touchEffects, GameConfig.CUSTOM_TOUCH_EFFECT_ENABLE);
    public string ComboTextPage => Page(comboTexts, GameConfig.CUSTOM_COMBO_TEXT_ENABLE);
    public string CountDownPage => Page(countDowns, GameConfig.COUNT_DOWN_START_GAME_ENABLE, UsualCountDown);

    /// <summary>The usual one when the chosen one is missing or damaged, or choices are switched off.</summary>
    static string Page(CharacterResourceCollection kind, int isEnabled, string usual = UsualPage) =>
        isEnabled >= 1 && Chosen(kind) is { } chosen ? chosen.Drawing : usual;

    static CharacterResource? Chosen(CharacterResourceCollection kind) =>
        kind.GetCustom() is { } chosen && ArtPage.CanBeRead(chosen.Drawing, Folder.Content) ? chosen : null;

    static CharacterResourceCollection Kind(string file, string prefix, string defaultId) =>
        new($"cosmetics/{file}", "art", prefix, defaultId) { Ids = StringComparison.OrdinalIgnoreCase };
}
