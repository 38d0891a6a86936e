namespace Hitline.Rules.Songs;

/// <summary>A story week as screens show it, made from its first song.</summary>
public sealed class WeekInfo
{
    public int week;
    public string weekId = "";
    public string weekName = "";
    public string modId = "";
    public string modName = "";
    public string iconMyPlayer = "";
    public string iconOP = "";
    public bool canExpand = true;
    public bool isExpand;
    public bool isMainWeek;
}

/// <summary>How the story goes on after a week.</summary>
public sealed class WeekRelationship
{
    public string weekId = "";
    public string[] nextWeeksId = [];
    public string[] previousWeeksId = [];
    /// <summary>Weeks that clearing this one opens; play goes on with the first.</summary>
    public string[] nextWeeksIdCanUnlock = [];
}
