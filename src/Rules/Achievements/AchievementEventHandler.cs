using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Looks at all that the player does, whatever scene is open, and gives what it brings.</summary>
/// <param name="offers">Which modes there are.</param>
/// <param name="tell">Shows what was reached; what that has brought is shown anyway.</param>
[ActivityTypes(typeof(FinishedGameActivity), typeof(LostGameActivity), typeof(ActionEventActivity))]
public sealed class AchievementEventHandler(Predicate<GameMode> offers, Action<List<BaseAchievement>, List<RewardReceivedItem>> tell) : ActivityHandler
{
    /// <summary>Until the player is told of the rewards, too.</summary>
    const double SecondsUntilRewards = 4;

    public string Id => nameof(AchievementEventHandler);

    public void Handle(GameActivity activity)
    {
        var choice = LevelController.ins.Choice;
        if (!choice.Counts || choice.IsPart) return;
        if (choice.gameMode is GameMode.CharacterTest or GameMode.CharacterTestV2) return; // part of a song, in which no note can be missed
        List<BaseAchievement> reached = [];
        List<RewardReceivedItem> received = [];
        Prefs.Together(() =>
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
