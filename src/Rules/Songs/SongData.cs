using Hitline.Rules.Story;

namespace Hitline.Rules.Songs;

/// <summary>A song catalogue. The order of its songs is the order in which players meet them.</summary>
public sealed partial class SongData
{
    public List<Song> listSong = [];
    public EventData? eventData;
    public List<string> listNewSongsID = [];
    public List<string> listHotSongsID = [];
    /// <summary>May be empty: then each week leads to the next.</summary>
    public List<WeekRelationship> weeksRelationships = [];
    public List<ModInfo> modInfos = [];
    /// <summary>Where a newer copy of this catalogue lies.</summary>
    public string cloudSongDataUrl = "";
    public string cloudSongDataGamePackageId = "";
    public string cloudSongDataGameVersion = "";
}

/// <summary>A group of weeks.</summary>
public sealed class ModInfo
{
    public string modId = "";
    public string modName = "";
    public string icon = "";
    public string[] tags = [];
    public string[] listWeekId = [];
}
