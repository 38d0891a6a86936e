namespace Hitline.Rules.Songs;

/// <summary>The weeks to choose from: one for each group, which expands to show the others, or the results of a search.</summary>
public sealed class WeekBrowser
{
    public List<WeekInfo> Weeks { get; private set; } = [];

    static LevelController Level => LevelController.ins;

    /// <summary>
    /// Finds weeks with a song that has the text in its title, singer, id or group. An empty text shows all groups, collapsed.
    /// </summary>
    public void Search(string text)
    {
        var wanted = text.Trim();
        if (wanted.Length == 0)
        {
            var groups = Level.WeeksWithSongs.DistinctBy(week => week.modId);
            Weeks = [.. groups.Select(week => week with { canExpand = true, isMainWeek = true })];
            return;
        }
        var found = Level.WeeksWithSongs.Where(week => Level.GetWeekSong(week.weekId).Exists(Holds));
        Weeks = [.. found.Select(week => week with { canExpand = false, isMainWeek = true })];

        bool Holds(Song song)
        {
            string[] parts = [song.songName, song.singer, song.id, song.modName, song.modId];
            return Array.Exists(parts, part => part.Contains(wanted, StringComparison.CurrentCultureIgnoreCase));
        }
    }

    /// <summary>Expands a group. An expanded one is collapsed if it was already selected.</summary>
    public void ToggleGroup(WeekInfo week, bool isChosen)
    {
        if (!week.canExpand || (week.isExpand && !isChosen)) return;
        week.isExpand = !week.isExpand;
        if (!week.isExpand)
        {
            Weeks.RemoveAll(other => other.modId == week.modId && !other.isMainWeek);
            return;
        }
        var others = Level.WeeksWithSongs.Where(other => other.modId == week.modId && other.weekId != week.weekId);
        Weeks.InsertRange(
            Weeks.IndexOf(week) + 1,
            others.Select(other => other with { canExpand = false, isExpand = true, isMainWeek = false }));
    }
}
