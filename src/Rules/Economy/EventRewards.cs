using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;
using Hitline.Rules.Story;

namespace Hitline.Rules.Economy;

/// <summary>The rewards of an event. Those of a week are given together, once the player has passed that week.</summary>
public static class EventRewards
{
    public static bool IsReceived(this EventReward reward, string eventId) =>
        PlayerDataStore.AreEventRewardsReceived(eventId, reward.weekIndex);

    /// <summary>Whether the rewards of a week are ready to be received.</summary>
    /// <param name="currentWeek">The week that the player has reached.</param>
    public static bool CanReceive(this EventData data, int week, int currentWeek)
    {
        if (week >= currentWeek) return false;
        var rewards = data.GetRewardsOfWeek(week);
        return rewards.Count > 0 && !rewards[0].IsReceived(data.eventId);
    }

    /// <summary>Gives the player the rewards of a week.</summary>
    public static void ReceiveReward(this EventData data, int week) => Prefs.RunTransaction(() =>
    {
        foreach (var reward in data.GetRewardsOfWeek(week))
        {
            PlayerDataStore.AreEventRewardsReceived(data.eventId, week).Value = true;
            CollectionOf(reward.rewardType).Unlock(reward.rewardId);
        }
    });

    public static CharacterResourceCollection CollectionOf(EventRewardType type) => type switch
    {
        EventRewardType.Companion => SelectedCharacterResource.Instance.companions,
        EventRewardType.OpponentCharacter => SelectedCharacterResource.Instance.opponents,
        EventRewardType.ArrowTheme => SelectedCosmetics.Instance.notes,
        _ => SelectedCharacterResource.Instance.players,
    };
}
