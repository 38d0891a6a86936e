namespace Hitline.Rules.Songs;

/// <summary>A story week as screens show it.</summary>
public sealed record WeekInfo
{
    public int week;
    public string weekId = "";
    public string weekName = "";
    public string modId = "";
    public string modName = "";
    public string iconOP = "";
    public bool canExpand = true;
    public bool isExpand;
    public bool isMainWeek;

    /// <summary>Creates the record of a week, with name and portrait from its first song.</summary>
    public static WeekInfo Of(Song first) => new()
    {
        week = first.week,
        weekId = first.weekId,
        weekName = first.singer,
        modId = first.Mod,
        modName = first.modName.Length > 0 ? first.modName : first.singer,
        iconOP = first.opCharacterIcon,
    };
}

/// <summary>How the story continues after a week.</summary>
public sealed class WeekRelationship
{
    public string weekId = "";
    /// <summary>Weeks that follow this one on the map, including those that only a song or an ad opens.</summary>
    public string[] nextWeeksId = [];
    public string[] previousWeeksId = [];
    /// <summary>
    /// Weeks that clearing this one opens. The story continues with the first open week that isn't cleared, or ends.
    /// </summary>
    public string[] nextWeeksIdCanUnlock = [];
}
