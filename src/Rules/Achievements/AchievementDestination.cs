using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Achievements;

/// <summary>Where an achievement can be completed, as far as its conditions tell.</summary>
/// <param name="Week">Number of the story week; null if any week will do.</param>
public readonly record struct AchievementDestination(GameMode Mode, int? Week, Song? Song)
{
    public static AchievementDestination Of(BaseAchievement achievement)
    {
        var filters = achievement.filters.Concat(achievement.filters.SelectMany(filter => filter.Targets)).ToList();
        var song = filters.OfType<SongFilter>().FirstOrDefault()?.GetSong();
        var storyWeek = filters.OfType<StoryModeWeekFilter>().FirstOrDefault()?.weekFilter;
        var week = storyWeek ?? filters.OfType<WeekFilter>().FirstOrDefault();
        var mode = filters.OfType<GameModeFilter>().FirstOrDefault() switch
        {
            { playedInMode: true } wanted => wanted.gameMode,
            null when storyWeek is not null => GameMode.StoryMode,
            _ => GameMode.FreePlay,
        };
        return new(mode, week?.Week ?? song?.week, song);
    }
}
