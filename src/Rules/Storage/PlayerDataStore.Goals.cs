using Hitline.Base;

namespace Hitline.Rules.Storage;

// Achievements and challenges that the player has completed, and the progress towards others.
public static partial class PlayerDataStore
{
    public static Saved<bool> IsAchievementCollected(string id) => new("AchievementStorage_Collected_" + id);

    /// <summary>Number of runs that counted towards an achievement.</summary>
    public static Saved<int> AchievementCounter(string id) => new("AchievementCounterKey_" + id);

    /// <summary>Comma-separated ids of the songs of a week that were played well enough in the story.</summary>
    public static Saved<string> NoMissedSongsInWeek(int week) => new($"NoMissedSongsInWeekKey_{week}");

    // Goals of challenges
    public static Saved<bool> IsGoalPassed(string challengeId, string goalId) =>
        new($"ChallengeStorage_GetOver_{challengeId}_{goalId}");

    public static Saved<bool> IsGoalPassedByAd(string challengeId, string goalId) =>
        new($"ChallengeStorage_GetOverByAds_{challengeId}_{goalId}");

    /// <summary>For developers: whether the whole map of challenges is open.</summary>
    public static readonly Saved<bool> AreAllChallengesPassed = new("UnlockAllChallengeKey");
}
