using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The story's weeks: how they follow one another, and which are open.
public sealed partial class LevelController
{
    /// <summary>One record a story week, ascending; whatever mode is chosen.</summary>
    public List<WeekInfo> weeksInfo { get; private set; } = [];

    /// <summary>What follows each of them, in the same order.</summary>
    public List<WeekRelationship> listWeekRelationships { get; private set; } = [];

    /// <summary>Those with something to sing in the current mode.</summary>
    public List<WeekInfo> WeeksWithSongs => weeksInfo.FindAll(week => HasSongs(week.weekId, gameMode));

    /// <summary>Promotion pages after the last week.</summary>
    public int weekBannerCount;

    public List<WeekInfo> GetWeekInfos() =>
    [
        .. songData.listSong.Where(song => song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME)
            .GroupBy(song => song.week).OrderBy(week => week.Key).Select(week => WeekInfo.Of(week.First())),
    ];

    public void BuildWeekRelationships()
    {
        weeksInfo = GetWeekInfos();
        listWeekRelationships = [.. weeksInfo.Select((week, index) =>
            songData.weeksRelationships.Find(record => record.weekId == week.weekId) ?? new WeekRelationship
            {
                weekId = week.weekId,
                nextWeeksId = IdAt(index + 1),
                nextWeeksIdCanUnlock = IdAt(index + 1),
                previousWeeksId = IdAt(index - 1),
            })];
        foreach (var record in listWeekRelationships)
            record.nextWeeksId = [.. record.nextWeeksId.OrderBy(id => Week(id)?.week ?? int.MaxValue)];

        string[] IdAt(int index) => weeksInfo.ElementAtOrDefault(index) is { } week ? [week.weekId] : [];
    }

    /// <summary>What a week is called everywhere.</summary>
    public string WeekName(string weekId) => Week(weekId)?.weekName ?? "";

    /// <summary>What a week is called, by its number. A number without songs is all that there is to say about its week.</summary>
    public string WeekName(int number) => Week(number)?.weekName ?? $"Week {(number > 0 ? TextFormat.ToOrdinal(number) : "0")}";

    public string GetWeekIdByWeek(int week) => Week(week)?.weekId ?? "";

    /// <summary>The titles of the story's weeks, whatever mode is chosen.</summary>
    public List<string> GetListWeekName() => [.. weeksInfo.Select(week => week.weekName)];

    public int GetMaxWeekLocal() => listSong.Count == 0 ? 0 : Math.Min(listSong[^1].week, GameConfig.MAX_WEEK_SHOW_IN_GAME);

    public int GetMaxWeek() => GetMaxWeekLocal() + weekBannerCount;

    /// <summary>Which promotion page the current week is.</summary>
    public int GetWeekBannerIndex() => currentWeek - GetMaxWeekLocal() - 1;

    public int GetMaxWeekUnlocked(GameMode mode) =>
        weeksInfo.FindLast(week => PlayerDataStore.IsWeekUnlocked(mode, week.weekId))?.week ?? 0;

    /// <summary>The week that has to be cleared before a mode can be played; below 0 none has to.</summary>
    public int GetUnlockWeek(Mode mode) => Math.Min(mode.OpensAfter?.Invoke() ?? -1, weeksInfo is [.., var last] ? last.week : 0);

    /// <summary>The story has come past the mode's week; or has ended, where nothing follows that week.</summary>
    public bool IsModeOpen(Mode mode)
    {
        var week = GetUnlockWeek(mode);
        return GetMaxWeekUnlocked(GameMode.StoryMode) > week
            || (weeksInfo is [.., var last] && last.week <= week && PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, last.weekId));
    }

    public bool IsWeekUnlocked(GameMode mode, int week) =>
        Week(week) is { } found && PlayerDataStore.IsWeekUnlocked(mode, found.weekId);

    public void UnlockWeek(int week, GameMode mode)
    {
        if (Week(week) is { } found) PlayerDataStore.IsWeekUnlocked(mode, found.weekId).Value = true;
    }

    /// <summary>A song of the story was won there, or nothing is left to do in its week. The lesson may have come before the story.</summary>
    public bool IsWon(Song song) => PlayerDataStore.IsSongWon(gameMode, song.id) || PlayerDataStore.IsWeekCompleted(gameMode, song.weekId)
        || (song.id == Song.TutorialId && PlayerDataStore.IsSongWon(Mode.SongMode, song.id));

    public void SetWeekCompleteStatus(GameMode mode, int week, bool complete)
    {
        if (Week(week) is { } found) PlayerDataStore.IsWeekCompleted(mode, found.weekId).Value = complete;
    }

    /// <summary>The stored current week of the mode, in an event that of the event.</summary>
    public static int GetCurrentWeekUnlock() => PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId);

    public static void SetCurrentWeekUnlock(int week) => PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId).Value = week;

    /// <summary>Where the story goes on, for every screen: the first open week that isn't cleared. None when all of it is told.</summary>
    public WeekInfo? WeekToPlay(GameMode mode) => weeksInfo.Find(week =>
        PlayerDataStore.IsWeekUnlocked(mode, week.weekId) && !PlayerDataStore.IsWeekCompleted(mode, week.weekId) && HasSongs(week.weekId, mode));

    /// <summary>
    /// The first week is open, and what cleared ones lead to. This is asked again with each catalogue, as the week that
    /// follows may not have been in it when the one before was cleared. Weeks without songs are passed over: some have none
    /// in a mode, others have left the catalogue.
    /// </summary>
    void OpenWeeks(GameMode mode)
    {
        if (weeksInfo is [var first, ..]) PlayerDataStore.IsWeekUnlocked(mode, first.weekId).Value = true;
        foreach (var week in songData.weeksRelationships.Concat(listWeekRelationships))
            if (PlayerDataStore.IsWeekCompleted(mode, week.weekId) || (PlayerDataStore.IsWeekUnlocked(mode, week.weekId) && !HasSongs(week.weekId, mode)))
                foreach (var next in week.nextWeeksIdCanUnlock) PlayerDataStore.IsWeekUnlocked(mode, next).Value = true;
    }

    bool HasSongs(string weekId, GameMode mode) => songData.listSong.Exists(song => song.weekId == weekId && Mode.Of(mode).Takes(song));

    WeekInfo? Week(int number) => weeksInfo.Find(week => week.week == number);

    WeekInfo? Week(string id) => weeksInfo.Find(week => week.weekId == id);
}
