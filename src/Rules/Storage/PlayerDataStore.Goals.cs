using Hitline.Base;

namespace Hitline.Rules.Storage;

// What was reached, and how far the player has come.
public static partial class PlayerDataStore
{
    public static Saved<bool> IsAchievementCollected(string id) => new("AchievementStorage_Collected_" + id);

    /// <summary>Plays that counted towards an achievement.</summary>
    public static Saved<int> AchievementCounter(string id) => new("AchievementCounterKey_" + id);

    /// <summary>Ids of the songs of a week that were sung well enough in the story, with commas between them.</summary>
    public static Saved<string> NoMissedSongsInWeek(int week) => new($"NoMissedSongsInWeekKey_{week}");

    // Goals of challenges
    public static Saved<bool> IsGoalPassed(string challengeId, string goalId) => new($"ChallengeStorage_GetOver_{challengeId}_{goalId}");

    public static Saved<bool> IsGoalPassedByAdvert(string challengeId, string goalId) => new($"ChallengeStorage_GetOverByAds_{challengeId}_{goalId}");

    /// <summary>For developers: the whole road is open.</summary>
    public static readonly Saved<bool> AreAllChallengesPassed = new("UnlockAllChallengeKey");
}
