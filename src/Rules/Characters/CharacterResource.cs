using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>One thing among several that players can choose between: a character, or how a part of the run looks.</summary>
public sealed class CharacterResource
{
    /// <summary>Stored when it is opened or chosen, so it never changes.</summary>
    public string id = "";
    public string iconSprite = "";
    /// <summary>What it is called, and a line about it; characters have them in the cast.</summary>
    public string name = "", text = "";
    /// <summary>Without this it comes from events only.</summary>
    public bool canUnlockByAds = true;
    /// <summary>The event that gives it, by the name of its scene.</summary>
    public string eventId = "";
    /// <summary>Where it can be had, when it doesn't ship.</summary>
    public string cloudAssetUrl = "";
    /// <summary>Of notes: in which each lane shines, from the left. Without them, as usual.</summary>
    public List<Color> laneColors = [];
    [JsonInclude] string drawing = "";
    [JsonInclude] List<BaseSkill> skills = [];

    /// <summary>What is shown for it: an id of the cast or a page of content/art. Files name it only where it differs from the id.</summary>
    public string Drawing { get => drawing.Length > 0 ? drawing : id; init => drawing = value; }

    /// <summary>What has to be downloaded for it; none for what ships.</summary>
    [JsonIgnore] public Pack? Pack { get; set; }

    /// <summary>None while skills are switched off.</summary>
    public IReadOnlyList<BaseSkill> Skills => GameConfig.ENABLE_CHARACTER_SKILL < 1 ? [] : skills;

    /// <summary>By how much more coins a won run pays.</summary>
    public int CoinMultiplier => Skills.OfType<IncreaseCoinSkill>().FirstOrDefault()?.xTimes ?? 1;

    /// <summary>It sings with its own voice, where the song has a chart for that; players may switch it off.</summary>
    public bool IsVoiceEnabled
    {
        get => VoiceSwitch;
        set => VoiceSwitch.Value = value;
    }

    Saved<bool> VoiceSwitch => PlayerDataStore.IsVoiceOn(CastRecord.Load(Drawing).VoiceOf(Drawing));
}
