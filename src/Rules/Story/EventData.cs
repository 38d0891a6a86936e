using System.Globalization;
using Hitline.Rules.Config;

namespace Hitline.Rules.Story;

/// <summary>An event, with weeks, difficulties and rewards of its own, separate from the story.</summary>
public sealed class EventData
{
    /// <summary>Prefix of all saved keys of the event, and name of its scene.</summary>
    public string eventId = "";
    public string eventName = "";
    /// <summary>One line below the name.</summary>
    public string description = "";
    public List<EventReward> listEventReward = [];
    public List<EventWeekSetting> listWeekSetting = [];

    /// <summary>Returns name and difficulty of a week. If the event doesn't set them, the name is made from the number.</summary>
    public EventWeekSetting GetWeekSetting(int week)
    {
        if (listWeekSetting.Find(setting => setting.index == week) is { } found) return found;
        var name = string.Create(CultureInfo.InvariantCulture, $"Week {week}");
        return new() { index = week, weekName = name, hardMode = Difficulty.normal };
    }

    public List<EventReward> GetRewardsOfWeek(int week) => listEventReward.FindAll(reward => reward.weekIndex == week);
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
