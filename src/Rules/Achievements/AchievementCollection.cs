using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Achievements;

/// <summary>All achievements that there are.</summary>
public sealed class AchievementCollection
{
    /// <summary>In the order in which players see them.</summary>
    public List<BaseAchievement> allAchievements = [];

    static AchievementCollection? ins;

    /// <summary>Read at the first use. What is counted until the game ends is counted in it.</summary>
    public static AchievementCollection Instance => ins ??= ContentFile.Read<AchievementCollection>("goals/achievements.json") ?? new();

    public static void Reset() => ins = null;

    /// <summary>Those that an activity has reached, which are collected from now on.</summary>
    /// <param name="offers">Which modes there are; no other can be said to open.</param>
    public List<BaseAchievement> Check(GameActivity activity, Predicate<GameMode> offers)
    {
        BaseAchievement[] open = [.. ModeAchievement.All.Where(news => offers(news.Mode)), .. allAchievements];
        var reached = open.Where(achievement => !achievement.Collected).ToList().FindAll(achievement => IsReached(achievement, activity));
        foreach (var achievement in reached) achievement.Collected.Value = true;
        return reached;
    }

    /// <summary>Asks one of them, or the goal of a challenge. A faulty one is logged: it must not keep the player from the others, nor from the points of a run.</summary>
    public static bool IsReached(BaseAchievement achievement, GameActivity activity)
    {
        try
        {
            return achievement.Check(activity);
        }
        catch (Exception error)
        {
            Log.Error($"{achievement.id} can't be reached", error);
            return false;
        }
    }
}
