using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The story's weeks: how they follow one another, and which are open.
public sealed partial class LevelController
{
    /// <summary>One record for each story week, in ascending order, whatever the current mode is.</summary>
    public List<WeekInfo> weeksInfo { get; private set; } = [];

    /// <summary>The weeks that follow each entry of <see cref="weeksInfo"/>, in the same order.</summary>
    public List<WeekRelationship> listWeekRelationships { get; private set; } = [];

    /// <summary>The weeks that have songs in the current mode.</summary>
    public List<WeekInfo> WeeksWithSongs => weeksInfo.FindAll(week => HasSongs(week.weekId, gameMode));

    /// <summary>Number of promotion pages after the last week.</summary>
    public int weekBannerCount;

    public List<WeekInfo> GetWeekInfos() =>
    [
        .. songData.listSong
            .Where(song => song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME)
            .GroupBy(song => song.week)
            .OrderBy(week => week.Key)
            .Select(week => WeekInfo.Of(week.First())),
    ];

    public void BuildWeekRelationships()
    {
        weeksInfo = GetWeekInfos();
        listWeekRelationships = [.. weeksInfo.Select(RelationshipOf)];
        foreach (var record in listWeekRelationships)
            record.nextWeeksId = [.. record.nextWeeksId.OrderBy(id => Week(id)?.week ?? int.MaxValue)];

        WeekRelationship RelationshipOf(WeekInfo week, int index) =>
            songData.weeksRelationships.Find(record => record.weekId == week.weekId) ?? new()
            {
                weekId = week.weekId,
                nextWeeksId = IdAt(index + 1),
                nextWeeksIdCanUnlock = IdAt(index + 1),
                previousWeeksId = IdAt(index - 1),
            };

        string[] IdAt(int index) => weeksInfo.ElementAtOrDefault(index) is { } week ? [week.weekId] : [];
    }

    public string WeekName(string weekId) => Week(weekId)?.weekName ?? "";

    /// <summary>Returns the displayed name of a week by its number, which becomes the name if the week has no songs.</summary>
    public string WeekName(int number)
    {
        if (Week(number) is { } week) return week.weekName;
        return "Week " + (number > 0 ? TextFormat.ToOrdinal(number) : "0");
    }

    public string GetWeekIdByWeek(int week) => Week(week)?.weekId ?? "";

    /// <summary>Returns the names of all story weeks, whatever the current mode is.</summary>
    public List<string> GetListWeekName() => [.. weeksInfo.Select(week => week.weekName)];

    public int GetMaxWeekLocal() => listSong.Count == 0 ? 0 : Math.Min(listSong[^1].week, GameConfig.MAX_WEEK_SHOW_IN_GAME);

    public int GetMaxWeek() => GetMaxWeekLocal() + weekBannerCount;

    /// <summary>Returns the index of the promotion page that is selected as the current week.</summary>
    public int GetWeekBannerIndex() => currentWeek - GetMaxWeekLocal() - 1;

    public int GetMaxWeekUnlocked(GameMode mode) =>
        weeksInfo.FindLast(week => PlayerDataStore.IsWeekUnlocked(mode, week.weekId))?.week ?? 0;

    /// <summary>Returns the week that must be cleared before a mode can be played; below 0 for none.</summary>
    public int GetUnlockWeek(Mode mode)
    {
        var lastWeek = weeksInfo.Count > 0 ? weeksInfo[^1].week : 0;
        return Math.Min(mode.UnlockWeek?.Invoke() ?? -1, lastWeek);
    }

    /// <summary>Whether the story has passed the week that unlocks the mode, or has ended if no week follows that one.</summary>
    public bool IsModeOpen(Mode mode)
    {
        var week = GetUnlockWeek(mode);
        if (GetMaxWeekUnlocked(GameMode.StoryMode) > week) return true;
        // A server's catalogue may lack the week that the player has cleared, and give its number to another one
        var passed = defaultSongData.listSong.FindAll(song => song.week >= mode.UnlockWeek?.Invoke());
        if (passed.Exists(song => PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, song.weekId))) return true;
        return weeksInfo.LastOrDefault() is { } last
            && last.week <= week
            && PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, last.weekId);
    }

    public bool IsWeekUnlocked(GameMode mode, int week) =>
        Week(week) is { } found && PlayerDataStore.IsWeekUnlocked(mode, found.weekId);

    public void UnlockWeek(int week, GameMode mode)
    {
        if (Week(week) is { } found) PlayerDataStore.IsWeekUnlocked(mode, found.weekId).Value = true;
    }

    /// <summary>
    /// Whether a song of the story was won, or its week is cleared. The tutorial also counts if it was won outside the story.
    /// </summary>
    public bool IsWon(Song song) =>
        PlayerDataStore.IsSongWon(gameMode, song.id)
        || PlayerDataStore.IsWeekCompleted(gameMode, song.weekId)
        || (song.id == Song.TutorialId && PlayerDataStore.IsSongWon(Mode.SongMode, song.id));

    public void SetWeekCompleteStatus(GameMode mode, int week, bool complete)
    {
        if (Week(week) is { } found) PlayerDataStore.IsWeekCompleted(mode, found.weekId).Value = complete;
    }

    /// <summary>Returns the saved current week of the mode; in an event, that of the event.</summary>
    public static int GetCurrentWeekUnlock() => PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId);

    public static void SetCurrentWeekUnlock(int week) =>
        PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId).Value = week;

    /// <summary>
    /// Returns the week with which the story continues: the first open one that isn't cleared; null at the end of the story.
    /// </summary>
    public WeekInfo? WeekToPlay(GameMode mode) => weeksInfo.Find(week =>
        PlayerDataStore.IsWeekUnlocked(mode, week.weekId)
        && !PlayerDataStore.IsWeekCompleted(mode, week.weekId)
        && HasSongs(week.weekId, mode));

    /// <summary>
    /// Opens the first week, and those that follow cleared ones. Called again for each catalogue, as an earlier one may have
    /// lacked the following week when a week was cleared. Weeks that have no songs in a mode are skipped.
    /// </summary>
    void OpenWeeks(GameMode mode)
    {
        if (weeksInfo.Count > 0) PlayerDataStore.IsWeekUnlocked(mode, weeksInfo[0].weekId).Value = true;
        List<WeekRelationship> records = [.. songData.weeksRelationships, .. listWeekRelationships];
        for (var i = 1; i < weeksInfo.Count; i++)
        {
            var id = weeksInfo[i].weekId;
            var before = records.FindAll(record => record.nextWeeksIdCanUnlock.Contains(id)).ConvertAll(record => record.weekId);
            // If none of them comes earlier in this catalogue, the previous week takes their place
            if (!weeksInfo.Take(i).Any(week => before.Contains(week.weekId))) before.Add(weeksInfo[i - 1].weekId);
            if (before.Exists(IsPassed)) PlayerDataStore.IsWeekUnlocked(mode, id).Value = true;
        }

        bool IsPassed(string weekId) =>
            PlayerDataStore.IsWeekCompleted(mode, weekId)
            || (PlayerDataStore.IsWeekUnlocked(mode, weekId) && !HasSongs(weekId, mode));
    }

    bool HasSongs(string weekId, GameMode mode) =>
        songData.listSong.Exists(song => song.weekId == weekId && Mode.Of(mode).Takes(song));

    WeekInfo? Week(int number) => weeksInfo.Find(week => week.week == number);

    WeekInfo? Week(string id) => weeksInfo.Find(week => week.weekId == id);
}
