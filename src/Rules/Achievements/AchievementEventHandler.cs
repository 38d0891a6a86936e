using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Checks in every scene whether the player's activities complete achievements, and grants their rewards.</summary>
/// <param name="offers">Tells whether the game offers a mode.</param>
/// <param name="tell">Shows the completed achievements. Their rewards are announced separately.</param>
[ActivityTypes(typeof(FinishedGameActivity), typeof(LostGameActivity), typeof(ActionEventActivity))]
public sealed class AchievementEventHandler(
    Predicate<GameMode> offers, Action<List<BaseAchievement>, List<RewardReceivedItem>> tell) : ActivityHandler
{
    /// <summary>Delay before the rewards are announced, so that the achievements are seen first.</summary>
    const double SecondsUntilRewards = 4;

    public string Id => nameof(AchievementEventHandler);

    public void Handle(GameActivity activity)
    {
        var choice = LevelController.ins.Choice;
        if (!choice.SavesResults || choice.IsPartialSong) return;
        // These modes play only part of a song, in which no note can be missed
        if (choice.gameMode is GameMode.CharacterTest or GameMode.CharacterTestV2) return;
        List<BaseAchievement> reached = [];
        List<RewardReceivedItem> received = [];
        Prefs.RunTransaction(() =>
        {
            reached = AchievementCollection.Instance.Check(activity, offers);
            if (GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED < 1) return;
            foreach (var achievement in reached)
                received.AddRange(RewardSystem.ins.HandleReceivedRewards(achievement.rewards)
                    .Select(item => item with { Award = achievement.Title, AwardLine = achievement.Content }));
        });
        foreach (var achievement in reached) AnalyticsEvents.OnCollectedAchievement(achievement.id);
        RewardSystem.ins.Announce(received, SecondsUntilRewards);
        if (reached.Count > 0) tell(reached, received);
    }
}
