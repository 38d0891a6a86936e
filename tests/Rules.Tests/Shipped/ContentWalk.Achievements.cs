using Hitline.Rules.Achievements;
using Hitline.Rules.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Shipped;

// What achievements ask for must be possible, and what they count must not get into each other's way.
sealed partial class ContentWalk
{
    void Achievements(IEnumerable<string> rewards)
    {
        const string file = "goals/achievements.json";
        var all = Record<AchievementCollection>(file)?.allAchievements ?? [];
        var songs = Record<SongData>("SongData.json")?.listSong ?? [];
        var events = Files("maps", ".json").SelectMany(map => System.Text.RegularExpressions.Regex.Matches(content.ReadText(map)!, @"FireActionEvent\((.*?)\)")).Select(call => call.Groups[1].Value).ToHashSet();
        foreach (var achievement in all)
        {
            var place = $"{file}: {achievement.id}";
            if (!SongData.IsPlainId(achievement.id) || all.Count(other => other.id == achievement.id) > 1 || ModeAchievement.All.Any(news => news.id == achievement.id))
                faults.Add($"{place} is no plain name of its own");
            Glyph(achievement.icon, place);
            Ids(achievement.rewards, rewards, place);
            if (achievement.filters.OfType<BaseCountableFilter>().Count() > 1) faults.Add($"{place}: one condition can count, not more");
            if (achievement.usedSongOrWeekSprite != achievement.filters.Exists(filter => filter is SongBasedFilter))
                faults.Add($"{place}: usedSongOrWeekSprite goes with a song or a week");
            foreach (var filter in achievement.filters) Condition(filter, isInside: false);

            void Condition(BaseAchievementFilter filter, bool isInside)
            {
                if (isInside && filter is BaseCountableFilter) faults.Add($"{place}: a condition that counts can't stand inside another one");
                if (filter is PlayAtDayOfWeekFilter hours && hours.fromHour > hours.toHour) faults.Add($"{place}: its hours go past midnight");
                if (filter is ActionEventFilter happening) Ids([happening.eventId], events, place);
                if (filter is SongFilter song) Ids([song.songId], songs.Select(known => known.id), place);
                if (filter is StoryModeWeekFilter story) Condition(story.weekFilter, isInside: true);
                if (filter is WeekFilter week) Ids([week.weekId], songs.Select(known => known.weekId), place);
                IEnumerable<BaseAchievementFilter> inner = filter switch
                {
                    CombinedFilter group => group.filters,
                    OrFilter groups => groups.orCollection,
                    _ => filter.Targets,
                };
                foreach (var one in inner) Condition(one, isInside: true);
            }
        }
        // What was sung well in a week is remembered once for all of them; the modes look at the first one
        var weeks = all.SelectMany(achievement => achievement.filters).OfType<StoryModeWeekFilter>().Select(filter => filter.weekFilter.weekId).ToList();
        if (weeks.Distinct().Count() < weeks.Count || weeks.Contains(songs.FirstOrDefault()?.weekId ?? "")) faults.Add($"{file}: each week of the story but the first can be asked for once");
    }
}
