using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;
using Hitline.Rules.Story;

namespace Hitline.Rules.Economy;

/// <summary>The gifts of an event: those of a week are given together, once the event has moved past it.</summary>
public static class EventRewards
{
    public static bool IsReceived(this EventReward reward, string eventId) => PlayerDataStore.AreEventRewardsReceived(eventId, reward.weekIndex);

    /// <summary>The gifts of a week wait for the player.</summary>
    /// <param name="currentWeek">Up to which the player has come.</param>
    public static bool CanReceive(this EventData data, int week, int currentWeek) =>
        week < currentWeek && data.GetRewardsOfWeek(week) is [var first, ..] && !first.IsReceived(data.eventId);

    /// <summary>Gives the gifts of a week.</summary>
    public static void ReceiveReward(this EventData data, int week) => Prefs.Together(() =>
    {
        foreach (var reward in data.GetRewardsOfWeek(week))
        {
            PlayerDataStore.AreEventRewardsReceived(data.eventId, week).Value = true;
            KindOf(reward.rewardType).Unlock(reward.rewardId);
        }
    });

    public static CharacterResourceCollection KindOf(EventRewardType type) => type switch
    {
        EventRewardType.Companion => SelectedCharacterResource.Instance.companions,
        EventRewardType.OpponentCharacter => SelectedCharacterResource.Instance.opponents,
        EventRewardType.ArrowTheme => SelectedCosmetics.Instance.notes,
        _ => SelectedCharacterResource.Instance.players,
    };
}
