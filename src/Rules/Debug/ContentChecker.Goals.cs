using System.Text.RegularExpressions;
using Hitline.Rules.Achievements;
using Hitline.Rules.Challenges;
using Hitline.Rules.Characters;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Debug;

// Checks rewards, achievements, challenges and the ways to win them.
public sealed partial class ContentChecker
{
    const string DipsFile = "goals/lucky-dips.json";

    void CheckGoals()
    {
        const string file = "goals/rewards.json", gifts = "goals/daily-gifts.json";
        var rewards = ReadRecord<RewardCollection>(file)?.rewards ?? [];
        var songs = ReadRecord<SongData>("SongData.json")?.listSong.Select(song => song.id) ?? [];
        foreach (var reward in rewards)
        {
            CheckIcon(reward.icon, $"{file}: {reward.id}.icon");
            if (rewards.Count(other => other.id == reward.id) > 1) faults.Add($"{file}: the id '{reward.id}' is used twice");
            if (reward.num < 1) faults.Add($"{file}: {reward.id}.num: {reward.num} is less than 1");
            var things = ThingsOf(reward, songs);
            // An item without a name is called like its reward; other rewards without one are chosen by lot
            var thing = reward is { rewardType: RewardType.GET_ITEM, specialRewardId: "" } ? reward.id : reward.specialRewardId;
            if (things is null) faults.Add($"{file}: {reward.id}: rewards of type {reward.rewardType} are not supported");
            else if (thing.Length > 0) CheckIds([thing], things, $"{file}: {reward.id}.specialRewardId");
        }
        CheckAchievements(rewards.Select(reward => reward.id));
        CheckChallenges(ReadRecord<ChallengeRoadMap>(ChallengeRoadMap.File)?.start ?? new());
        foreach (var dip in Dips)
        {
            var iconField = dip.icon.Length > 0 ? nameof(dip.icon) : nameof(dip.itemRequire);
            CheckIcon(dip.Icon, $"{DipsFile}: {dip.id}.{iconField}");
            foreach (var entry in dip.listRewards)
                CheckPicture($"ui/{entry.customBgIcon}", $"{DipsFile}: {dip.id}: {entry.reward}");
            CheckIds(dip.listRewards.Select(entry => entry.reward), rewards.Select(reward => reward.id), $"{DipsFile}: {dip.id}");
            if (dip.listRewards.Count is < 1 or > 8 || dip.listRewards.Exists(entry => entry.weight <= 0))
                faults.Add($"{DipsFile}: {dip.id} needs one to eight rewards, each with a weight");
        }
        foreach (var week in ReadRecord<LoginBonusCollection>(gifts)?.listLoginBonusMasters ?? [])
            foreach (var day in week.days)
            {
                CheckIds(day.rewards, rewards.Select(reward => reward.id), $"{gifts}: {week.id}, day {day.day}");
                if (day.iconReward.Length > 0) CheckIcon(day.iconReward, $"{gifts}: {week.id}, day {day.day}");
            }
    }

    /// <summary>Returns what a reward may name as the thing that it gives; null if its type isn't supported.</summary>
    IEnumerable<string>? ThingsOf(RewardData reward, IEnumerable<string> songs)
    {
        if (RewardSystem.CollectionOf(reward.rewardType) is { } kind) return ChoicesOf(kind);
        return reward.rewardType switch
        {
            RewardType.UNLOCK_BACKGROUND or RewardType.UNLOCK_MUSIC_SONG => songs,
            RewardType.GET_COIN => [reward.specialRewardId],
            RewardType.GET_ITEM => Dips.Select(dip => dip.itemRequire),
            _ => null,
        };
    }

    IEnumerable<string> ChoicesOf(CharacterResourceCollection kind) =>
        ReadRecord<ChoiceRecord>(kind.File)?.choices.Select(choice => choice.id) ?? [];

    void CheckEvent(string file, SongData data)
    {
        foreach (var reward in data.eventData?.listEventReward ?? [])
        {
            var location = $"{file}: {reward.rewardId}";
            CheckPicture(reward.rewardIcon, location);
            CheckIds([reward.rewardId], ChoicesOf(EventRewards.CollectionOf(reward.rewardType)), location);
            if (!data.listSong.Exists(song => song.week == reward.weekIndex))
                faults.Add($"{location}: there are no songs in week {reward.weekIndex}");
        }
    }

    /// <summary>Checks that achievements can be completed, and that their counters don't interfere with each other.</summary>
    void CheckAchievements(IEnumerable<string> rewards)
    {
        const string file = "goals/achievements.json";
        var all = ReadRecord<AchievementCollection>(file)?.allAchievements ?? [];
        foreach (var achievement in all)
        {
            var location = $"{file}: {achievement.id}";
            var isTwice = all.Count(other => other.id == achievement.id) > 1;
            var isOfMode = ModeAchievement.All.Any(news => news.id == achievement.id);
            if (!SongData.IsPlainId(achievement.id) || isTwice || isOfMode)
                faults.Add($"{location}: the id is invalid or used twice");
            CheckIcon(achievement.icon, location);
            CheckIds(achievement.rewards, rewards, location);
            if (achievement.filters.OfType<BaseCountableFilter>().Count() > 1)
                faults.Add($"{location}: only one condition may have a counter");
            var hasEvent = achievement.filters.Exists(filter => filter is ActionEventFilter);
            if (hasEvent && achievement is not GeneralAchievement { filters.Count: 1 })
                faults.Add($"{location}: an ActionEventFilter must be the only condition of a GeneralAchievement, "
                    + "or nobody can win it");
            var isSpriteRight = achievement.usedSongOrWeekSprite
                ? achievement.filters.Exists(IsAboutSong)
                : !achievement.filters.Exists(filter => filter is SongBasedFilter);
            if (!isSpriteRight)
                faults.Add($"{location}: usedSongOrWeekSprite must be set if a condition is about a song or a week, "
                    + "and only then");
            foreach (var filter in achievement.filters) CheckCondition(filter, location, mayCount: true);
        }
        // Only one achievement can ask for a week, as the saved songs of a week are shared. The first week is taken by those that
        // announce modes.
        var weeks = all
            .SelectMany(achievement => achievement.filters)
            .OfType<StoryModeWeekFilter>()
            .Select(filter => SongOf(filter.weekFilter)?.weekId ?? "")
            .ToList();
        var firstWeek = Songs.FirstOrDefault()?.weekId ?? "";
        if (weeks.Distinct().Count() < weeks.Count || weeks.Contains(firstWeek))
            faults.Add($"{file}: only one achievement can ask for each week of the story, and none for the first week");
    }

    static bool IsAboutSong(BaseAchievementFilter filter) => filter is SongBasedFilter || filter.Targets.Any(IsAboutSong);

    /// <summary>Checks the goals of challenges, from one stop to the next.</summary>
    void CheckChallenges(ChallengeStop stop)
    {
        const string file = ChallengeRoadMap.File;
        foreach (var goal in stop.challengeAchievements)
        {
            var location = $"{file}: {stop.id}: {goal.id}";
            // The two ids are saved in one key with "_" between them
            var key = stop.id + goal.id;
            var isTwice = stop.challengeAchievements.Count(other => other.id == goal.id) > 1;
            if (!SongData.IsPlainId(key) || key.Contains('_') || isTwice)
                faults.Add($"{location}: the id is invalid or used twice");
            CheckCondition(goal.songFilter, location);
            foreach (var filter in goal.filters) CheckCondition(filter, location);
            var song = SongOf(goal.songFilter);
            foreach (var mode in goal.Modes.Select(Mode.Of))
            {
                var canBePlayed = mode.ChallengeScene.Length > 0 && (song is null || mode.Takes(song));
                if (!canBePlayed) faults.Add($"{location}: it can't be played in {mode.Id}");
            }
        }
        stop.nextChallenges.ForEach(CheckChallenges);
    }

    void CheckCondition(BaseAchievementFilter filter, string location, bool mayCount = false)
    {
        if (!mayCount && filter is BaseCountableFilter)
            faults.Add($"{location}: a condition with a counter is only allowed directly in an achievement");
        switch (filter)
        {
            case PlayAtDayOfWeekFilter hours when hours.fromHour > hours.toHour:
                faults.Add($"{location}: fromHour is later than toHour");
                break;
            case ActionEventFilter action:
                CheckIds([action.eventId], Events, location);
                break;
            case SongFilter { targetSpecificSong: false, songId.Length: > 0 }:
                faults.Add($"{location}: songId is ignored without \"targetSpecificSong\": true");
                break;
            case SongFilter song when SongOf(song) is null:
                faults.Add($"{location}: there is no song '{(song.targetSpecificSong ? song.songId : song.songIndex)}'");
                break;
            case SongFilter song when SongOf(song)?.id == Song.TutorialId:
                faults.Add($"{location}: the tutorial can't be a goal");
                break;
            case WeekFilter { useWeekId: false, weekId.Length: > 0 }:
                faults.Add($"{location}: weekId is ignored without \"useWeekId\": true");
                break;
            case WeekFilter week when SongOf(week) is null:
                faults.Add($"{location}: there is no week '{(week.useWeekId ? week.weekId : week.week)}'");
                break;
            case StoryModeWeekFilter story:
                CheckCondition(story.weekFilter, location);
                break;
        }
        IEnumerable<BaseAchievementFilter> inner = filter switch
        {
            CombinedFilter group => group.filters,
            OrFilter groups => groups.orCollection,
            _ => filter.Targets,
        };
        foreach (var one in inner) CheckCondition(one, location);
    }

    // Find songs as the conditions do, but in the content folder that is checked.
    Song? SongOf(SongFilter filter) => filter.targetSpecificSong
        ? Songs.Find(song => song.id == filter.songId)
        : Songs.ElementAtOrDefault(filter.songIndex);

    Song? SongOf(WeekFilter filter) =>
        Songs.Find(song => filter.useWeekId ? song.weekId == filter.weekId : song.week == filter.week);

    List<GachaMaster> Dips => field ??= ReadRecord<GachaMasterCollection>(DipsFile)?.listGachaMaster ?? [];

    List<Song> Songs => field ??= ReadRecord<SongData>("SongData.json")?.listSong ?? [];

    /// <summary>The names that stages pass to FireActionEvent.</summary>
    HashSet<string> Events => field ??= [.. Files("maps", ".json").SelectMany(EventsOf)];

    IEnumerable<string> EventsOf(string stage) =>
        Regex.Matches(content.ReadText(stage)!, @"FireActionEvent\((.*?)\)").Select(call => call.Groups[1].Value);
}
