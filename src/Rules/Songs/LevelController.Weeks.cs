using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The story's weeks by their numbers, and those that the current mode shows.
public sealed partial class LevelController
{
    /// <summary>The weeks of the story in the current catalogue, whatever the current mode is.</summary>
    public StoryWeeks Weeks { get; private set; } = new(new());

    public List<WeekInfo> weeksInfo => Weeks.All;

    public List<WeekRelationship> listWeekRelationships => Weeks.Relationships;

    public void BuildWeekRelationships() => Weeks = new(songData);

    public List<string> GetListWeekName() => [.. weeksInfo.Select(week => week.weekName)];

    public string GetWeekIdByWeek(int week) => Weeks.Find(week)?.weekId ?? "";

    public int GetMaxWeekUnlocked(GameMode mode) =>
        weeksInfo.FindLast(week => PlayerDataStore.IsWeekUnlocked(mode, week.weekId))?.week ?? 0;

    public bool IsWeekUnlocked(GameMode mode, int week) =>
        Weeks.Find(week) is { } found && PlayerDataStore.IsWeekUnlocked(mode, found.weekId);

    public void UnlockWeek(int week, GameMode mode)
    {
        if (Weeks.Find(week) is { } found) PlayerDataStore.IsWeekUnlocked(mode, found.weekId).Value = true;
    }

    public void SetWeekCompleteStatus(GameMode mode, int week, bool complete)
    {
        if (Weeks.Find(week) is { } found) PlayerDataStore.IsWeekCompleted(mode, found.weekId).Value = complete;
    }

    /// <summary>The weeks that have songs in the current mode.</summary>
    public List<WeekInfo> WeeksWithSongs => Weeks.In(gameMode);

    /// <summary>Number of promotion pages after the last week.</summary>
    public int weekBannerCount;

    public int GetMaxWeekLocal() => listSong.Count == 0 ? 0 : Math.Min(listSong[^1].week, GameConfig.MAX_WEEK_SHOW_IN_GAME);

    public int GetMaxWeek() => GetMaxWeekLocal() + weekBannerCount;

    /// <summary>Returns the index of the promotion page that is selected as the current week.</summary>
    public int GetWeekBannerIndex() => currentWeek - GetMaxWeekLocal() - 1;

    /// <summary>Returns the saved current week of the mode; in an event, that of the event.</summary>
    public static int GetCurrentWeekUnlock() => PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId);

    public static void SetCurrentWeekUnlock(int week) =>
        PlayerDataStore.CurrentWeekUnlock(ins.gameMode, ins.eventId).Value = week;
}
