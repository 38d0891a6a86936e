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

/// <summary>A reward for an achievement, a daily gift or a lucky dip.</summary>
public sealed class RewardData
{
    public string id = "";
    public RewardType rewardType;
    /// <summary>
    /// For coins and tickets, the amount. Otherwise the number of random items to give if <see cref="specialRewardId"/> is empty.
    /// </summary>
    public int num = 1;
    public string description = "";
    /// <summary>Id of the item to give; empty for random ones that the player lacks.</summary>
    public string specialRewardId = "";
    public string icon = "";

    /// <summary>The text of <see cref="OfferText"/> in the player's language.</summary>
    public string Description => TextTranslator.Translate(OfferText);

    /// <summary>
    /// English description of the reward. If only stages or only music can be chosen, a reward for one of them gives the other.
    /// </summary>
    public string OfferText => rewardType switch
    {
        RewardType.UNLOCK_BACKGROUND when !IsStage => "One song for all stages",
        RewardType.UNLOCK_MUSIC_SONG when IsStage => "One more stage",
        _ => description,
    };

    /// <summary>Whether a reward for the stage or music of a song gives the stage.</summary>
    public bool IsStage => GameConfig.CUSTOM_MAP_OR_SONG_ENABLE == GameConfig.ENABLE_ALL
        ? rewardType == RewardType.UNLOCK_BACKGROUND
        : GameConfig.CUSTOM_MAP_OR_SONG_ENABLE == GameConfig.CUSTOM_MAP_ENABLE;

    /// <summary>Whether the reward can be given. Those for stages and music of songs can be disabled.</summary>
    public bool IsAvailable => rewardType is not (RewardType.UNLOCK_BACKGROUND or RewardType.UNLOCK_MUSIC_SONG)
        || GameConfig.CUSTOM_MAP_OR_SONG_ENABLE is >= GameConfig.ENABLE_ALL and <= GameConfig.CUSTOM_SONG_ENABLE;
}

/// <summary>The format of the file of rewards. Achievements, daily gifts and lucky dips refer to rewards by their ids.</summary>
public sealed class RewardCollection
{
    public List<RewardData> rewards = [];
}

/// <summary>Something that the player has just received, as it is shown.</summary>
/// <param name="icon">An icon, or a picture "PAGE/SPRITE".</param>
/// <param name="amountText">Amount of coins or tickets; empty for other items.</param>
/// <param name="description">In the player's language.</param>
/// <param name="Award">Name of the achievement that gave it, in the player's language; empty without one.</param>
/// <param name="AwardLine">Description of that achievement, in the player's language.</param>
public sealed record RewardReceivedItem(
    RewardType rewardType, string icon, string amountText = "", string description = "",
    string Award = "", string AwardLine = "");

/// <summary>Tickets of one kind that a won song has given.</summary>
public sealed record GachaItemData(string Item, string Icon, int Num);
