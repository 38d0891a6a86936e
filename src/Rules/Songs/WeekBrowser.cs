namespace Hitline.Rules.Songs;

/// <summary>The weeks to choose from: one for each group, which expands to show the others, or the results of a search.</summary>
public sealed class WeekBrowser
{
    public List<WeekInfo> Weeks { get; private set; } = [];

    static LevelController Level => LevelController.ins;

    /// <summary>
    /// Finds weeks with a song that has the text in its title, singer, id or group. An empty text shows all groups, collapsed.
    /// </summary>
    public void Search(string text) => Weeks = text.Trim() is not { Length: > 0 } wanted
        ? [.. Level.WeeksWithSongs.DistinctBy(week => week.modId).Select(week => week with { canExpand = true, isMainWeek = true })]
        : [.. Level.listSong.Where(song => Array.Exists([song.songName, song.singer, song.id, song.modName, song.modId], part => part.Contains(wanted, StringComparison.CurrentCultureIgnoreCase)))
            .DistinctBy(song => song.weekId).OrderBy(song => song.week).Select(song => WeekInfo.Of(song) with { canExpand = false, isMainWeek = true })];

    /// <summary>Expands a group. An expanded one is collapsed if it was already selected.</summary>
    public void ToggleGroup(WeekInfo week, bool isChosen)
    {
        if (!week.canExpand || (week.isExpand && !isChosen)) return;
        week.isExpand = !week.isExpand;
        if (week.isExpand)
            Weeks.InsertRange(Weeks.IndexOf(week) + 1, Level.WeeksWithSongs.Where(other => other.modId == week.modId && other.weekId != week.weekId)
                .Select(other => other with { canExpand = false, isExpand = true, isMainWeek = false }));
        else Weeks.RemoveAll(other => other.modId == week.modId && !other.isMainWeek);
    }
}
