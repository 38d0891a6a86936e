using Hitline.Rules.Config;

namespace Hitline.Rules.Story;

/// <summary>An event: weeks, difficulties and rewards of its own beside the story.</summary>
public sealed class EventData
{
    /// <summary>Begins every stored key of the event and names its scene.</summary>
    public string eventId = "";
    public string eventName = "";
    public List<EventReward> listEventReward = [];
    public List<EventWeekSetting> listWeekSetting = [];
}

public sealed class EventWeekSetting
{
    public int index;
    public string weekName = "";
    public Difficulty hardMode;
}

public enum EventRewardType { MyCharacter = 0, Companion = 1, OpponentCharacter = 2, ArrowTheme = 3 }

public sealed class EventReward
{
    public int weekIndex;
    public EventRewardType rewardType;
    public string rewardId = "";
    public string rewardName = "";
    public string rewardIcon = "";
    public int number = 1;
}
