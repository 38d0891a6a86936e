using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>An option that players can choose, such as a character or a look for part of the play field.</summary>
public sealed class CharacterResource
{
    /// <summary>Saved when the option is unlocked or chosen, so it must never change.</summary>
    public string id = "";
    public string iconSprite = "";
    /// <summary>The displayed name and description. Those of characters come from the cast.</summary>
    public string name = "", text = "";
    /// <summary>Whether coins, ads and rewards can unlock it; otherwise only events do.</summary>
    public bool canUnlockByAds = true;
    /// <summary>Scene name of the event that gives it; empty for none.</summary>
    public string eventId = "";
    /// <summary>Download address; empty for what ships with the game.</summary>
    public string cloudAssetUrl = "";
    /// <summary>For notes only: the colour in which each lane lights up, from the left; empty for the default colours.</summary>
    public List<Color> laneColors = [];
    [JsonInclude] string drawing = "";
    [JsonInclude] List<BaseSkill> skills = [];

    /// <summary>What to draw: an id of the cast or a page of content/art. The same as the id, unless the file sets one.</summary>
    public string Drawing { get => drawing.Length > 0 ? drawing : id; init => drawing = value; }

    /// <summary>The download that contains it; null for what ships with the game.</summary>
    [JsonIgnore] public Pack? Pack { get; set; }

    /// <summary>Empty while skills are disabled.</summary>
    public IReadOnlyList<BaseSkill> Skills => GameConfig.ENABLE_CHARACTER_SKILL < 1 ? [] : skills;

    /// <summary>Factor for the coins that a won run earns.</summary>
    public int CoinMultiplier => Skills.OfType<IncreaseCoinSkill>().FirstOrDefault()?.xTimes ?? 1;

    /// <summary>Whether the character sings with its own voice in songs that have a chart for it. Set by the player.</summary>
    public bool IsVoiceEnabled
    {
        get => VoiceSwitch;
        set => VoiceSwitch.Value = value;
    }

    Saved<bool> VoiceSwitch => PlayerDataStore.IsVoiceOn(CastRecord.Load(Drawing).VoiceOf(Drawing));
}
