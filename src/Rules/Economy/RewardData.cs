using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Economy;

public enum RewardType
{
    UNLOCK_SONG_FREE_PLAY = 0, UNLOCK_SONG_SKYWAY = 1, UNLOCK_SONG_SHOOTING_GAME = 2, UNLOCK_SONG_TWO_RUMBLER = 3,
    UNLOCK_SONG_CHARACTER_TEST = 4, UNLOCK_SONG_RANDOM_MODE = 5,
    UNLOCK_CHARACTER_PLAYER = 6, UNLOCK_CHARACTER_COMPANION = 7, UNLOCK_CHARACTER_OP = 8,
    UNLOCK_NOTE = 9, UNLOCK_BACKGROUND = 10, UNLOCK_MUSIC_SONG = 11, GET_COIN = 12, GET_ITEM = 13,
    UNLOCK_TOUCH_EFFECT = 14, UNLOCK_COMBO_TEXT = 15, UNLOCK_HEALTH_BAR = 16,
}

/// <summary>Something that players are given: for a goal, a day, a draw.</summary>
public sealed class RewardData
{
    public string id = "";
    public RewardType rewardType;
    /// <summary>Of coins and tickets the amount; of other things how many are drawn when none is named.</summary>
    public int num = 1;
    public string description = "";
    /// <summary>The one thing that it is. Without it, chance decides among those that the player lacks.</summary>
    public string specialRewardId = "";
    public string icon = "";

    /// <summary>In the player's language.</summary>
    public string Description => TextTranslator.Translate(Promise);

    /// <summary>What players read before they have it: where only stages or only music is given, one stands in for the other.</summary>
    public string Promise => rewardType switch
    {
        RewardType.UNLOCK_BACKGROUND when !IsStage => "One song for all stages",
        RewardType.UNLOCK_MUSIC_SONG when IsStage => "One more stage",
        _ => description,
    };

    /// <summary>Of what songs have it gives the stage, not the music.</summary>
    public bool IsStage => GameConfig.CUSTOM_MAP_OR_SONG_ENABLE == GameConfig.ENABLE_ALL
        ? rewardType == RewardType.UNLOCK_BACKGROUND
        : GameConfig.CUSTOM_MAP_OR_SONG_ENABLE == GameConfig.CUSTOM_MAP_ENABLE;

    /// <summary>Stages and music of songs can be switched off.</summary>
    public bool IsGiven => rewardType is not (RewardType.UNLOCK_BACKGROUND or RewardType.UNLOCK_MUSIC_SONG)
        || GameConfig.CUSTOM_MAP_OR_SONG_ENABLE is >= GameConfig.ENABLE_ALL and <= GameConfig.CUSTOM_SONG_ENABLE;
}

/// <summary>What the file of rewards holds. Goals, days and draws name them by their ids.</summary>
public sealed class RewardCollection
{
    public List<RewardData> rewards = [];
}

/// <summary>One thing that the player has just been given, as it is shown.</summary>
/// <param name="icon">A glyph, or a picture "PAGE/SPRITE".</param>
/// <param name="amountText">Of coins and tickets.</param>
/// <param name="description">In the player's language.</param>
/// <param name="Award">The name of what has brought it, in the player's language.</param>
/// <param name="AwardLine">What that was given for.</param>
public sealed record RewardReceivedItem(
    RewardType rewardType, string icon, string amountText = "", string description = "", string Award = "", string AwardLine = "");

/// <summary>Tickets of a kind, as a won song brings them.</summary>
public sealed record GachaItemData(string Item, string Icon, int Num);
