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

    public static void Reset() => Instance = new();

    static CharacterResourceCollection Kind(string file, string prefix, string defaultId) =>
        new($"cosmetics/{file}", "art", prefix, defaultId) { Ids = StringComparison.OrdinalIgnoreCase };
}
