using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Achievements;

/// <summary>All achievements of the game.</summary>
public sealed class AchievementCollection
{
    /// <summary>In the order in which players see them.</summary>
    public List<BaseAchievement> allAchievements = [];

    static AchievementCollection? ins;

    /// <summary>Loaded on first use. Counters that last only until the game is closed live in this instance.</summary>
    public static AchievementCollection Instance =>
        ins ??= ContentFile.Read<AchievementCollection>("goals/achievements.json") ?? new();

    public static void Reset() => ins = null;

    /// <summary>Returns the achievements that an activity completes, and marks them as collected.</summary>
    /// <param name="offers">Tells whether the game offers a mode; no other mode is announced as unlocked.</param>
    public List<BaseAchievement> Check(GameActivity activity, Predicate<GameMode> offers)
    {
        BaseAchievement[] open = [.. ModeAchievement.All.Where(news => offers(news.Mode)), .. allAchievements];
        var reached = open
            .Where(achievement => !achievement.Collected).ToList()
            .FindAll(achievement => IsReached(achievement, activity));
        foreach (var achievement in reached) achievement.Collected.Value = true;
        return reached;
    }

    /// <summary>
    /// Whether an activity completes an achievement or the goal of a challenge. Exceptions are logged, so that a faulty condition
    /// blocks neither the other achievements nor the result of a run.
    /// </summary>
    public static bool IsReached(BaseAchievement achievement, GameActivity activity)
    {
        try
        {
            return achievement.Check(activity);
        }
        catch (Exception error)
        {
            Log.Error($"The conditions of {achievement.id} can't be checked", error);
            return false;
        }
    }
}
