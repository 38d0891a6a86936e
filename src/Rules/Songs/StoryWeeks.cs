using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>The weeks of the story: how they follow one another in a catalogue, and how far the player has come.</summary>
public sealed class StoryWeeks
{
    readonly SongData catalogue;

    public StoryWeeks(SongData catalogue)
    {
        this.catalogue = catalogue;
        All =
        [
            .. catalogue.listSong
                .Where(song => song.week <= GameConfig.MAX_WEEK_SHOW_IN_GAME)
                .GroupBy(song => song.week)
                .OrderBy(week => week.Key)
                .Select(week => WeekInfo.Of(week.First())),
        ];
        Relationships = [.. All.Select(RelationshipOf)];
        foreach (var record in Relationships)
            record.nextWeeksId = [.. record.nextWeeksId.OrderBy(id => Find(id)?.week ?? int.MaxValue)];
    }

    /// <summary>One record for each week, in ascending order.</summary>
    public List<WeekInfo> All { get; }

    /// <summary>The weeks that follow each entry of <see cref="All"/>, in the same order.</summary>
    public List<WeekRelationship> Relationships { get; }

    public WeekInfo? Find(int number) => All.Find(week => week.week == number);

    public WeekInfo? Find(string id) => All.Find(week => week.weekId == id);

    public string NameOf(string weekId) => Find(weekId)?.weekName ?? "";

    /// <summary>Returns the displayed name of a week by its number, which becomes the name if the week has no songs.</summary>
    public string NameOf(int number)
    {
        if (Find(number) is { } week) return week.weekName;
        return "Week " + (number > 0 ? TextFormat.ToOrdinal(number) : "0");
    }

    /// <summary>Returns the weeks that have songs in a mode.</summary>
    public List<WeekInfo> In(GameMode mode) => All.FindAll(week => HasSongs(week.weekId, mode));

    /// <summary>
    /// Returns the week with which the story continues: the first open one that isn't cleared; null at the end of the story.
    /// </summary>
    public WeekInfo? ToPlay(GameMode mode) => All.Find(week =>
        PlayerDataStore.IsWeekUnlocked(mode, week.weekId)
        && !PlayerDataStore.IsWeekCompleted(mode, week.weekId)
        && HasSongs(week.weekId, mode));

    /// <summary>Marks a week as cleared, and returns the weeks that this has opened.</summary>
    public List<WeekInfo> Clear(GameMode mode, int number)
    {
        var closed = In(mode).FindAll(week => !PlayerDataStore.IsWeekUnlocked(mode, week.weekId));
        if (Find(number) is { } cleared) PlayerDataStore.IsWeekCompleted(mode, cleared.weekId).Value = true;
        OpenNext(mode);
        return closed.FindAll(week => PlayerDataStore.IsWeekUnlocked(mode, week.weekId));
    }

    /// <summary>
    /// Opens the first week, and those that follow cleared ones. Called again for each catalogue, as an earlier one may have
    /// lacked the following week when a week was cleared. Weeks that have no songs in a mode are skipped.
    /// </summary>
    public void OpenNext(GameMode mode)
    {
        if (All.Count > 0) PlayerDataStore.IsWeekUnlocked(mode, All[0].weekId).Value = true;
        List<WeekRelationship> records = [.. catalogue.weeksRelationships, .. Relationships];
        for (var i = 1; i < All.Count; i++)
        {
            var id = All[i].weekId;
            var before = records.FindAll(record => record.nextWeeksIdCanUnlock.Contains(id)).ConvertAll(record => record.weekId);
            // Some weeks follow others on the map, but are only opened by a song or an ad
            if (before.Count == 0 && records.Exists(record => record.nextWeeksId.Contains(id))) continue;
            // If none of them comes earlier in this catalogue, the previous week takes their place
            if (!All.Take(i).Any(week => before.Contains(week.weekId))) before.Add(All[i - 1].weekId);
            if (before.Exists(IsPassed)) PlayerDataStore.IsWeekUnlocked(mode, id).Value = true;
        }

        bool IsPassed(string weekId) =>
            PlayerDataStore.IsWeekCompleted(mode, weekId)
            || (PlayerDataStore.IsWeekUnlocked(mode, weekId) && !HasSongs(weekId, mode));
    }

    bool HasSongs(string weekId, GameMode mode) =>
        catalogue.listSong.Exists(song => song.weekId == weekId && Mode.Of(mode).Takes(song));

    /// <summary>How the catalogue continues after a week; by default, with the next one.</summary>
    WeekRelationship RelationshipOf(WeekInfo week, int index)
    {
        return catalogue.weeksRelationships.Find(record => record.weekId == week.weekId) ?? new()
        {
            weekId = week.weekId,
            nextWeeksId = IdAt(index + 1),
            nextWeeksIdCanUnlock = IdAt(index + 1),
            previousWeeksId = IdAt(index - 1),
        };

        string[] IdAt(int at) => All.ElementAtOrDefault(at) is { } there ? [there.weekId] : [];
    }
}
