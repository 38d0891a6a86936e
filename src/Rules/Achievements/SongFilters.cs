using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>A condition about a song, or about the week that begins with it. It lends its owner the song's names and face.</summary>
public abstract class SongBasedFilter : BaseAchievementFilter
{
    /// <summary>Whatever mode is chosen; some have fewer songs.</summary>
    protected static List<Song> Songs => LevelController.ins.songData.listSong;

    /// <summary>None when the catalogue doesn't have it.</summary>
    public Song? GetSong() => Find(Songs);

    protected internal abstract Song? Find(List<Song> songs);

    /// <summary>What players read names also a song that ships and that a server's catalogue has no more.</summary>
    protected Song? Named => GetSong() ?? Find(LevelController.ins.defaultSongData.listSong);

    public override string? Icon => Named?.opCharacterIcon;

    public override string ReplaceKeywords(string text) => Named is not { } song ? text
        : text.Replace("~singer~", song.singer).Replace("~week~", song.week.ToString(CultureInfo.InvariantCulture));
}

/// <summary>A certain song was played.</summary>
public sealed class SongFilter : SongBasedFilter
{
    /// <summary>It is named by its id, else by its place in the catalogue.</summary>
    public bool targetSpecificSong;
    public string songId = "";
    public int songIndex;

    protected internal override Song? Find(List<Song> songs)
    {
        if (targetSpecificSong) return songs.Find(song => song.id == songId);
        if (songIndex >= songs.Count) Log.Error($"A condition asks for song {songIndex}, and there are {songs.Count}");
        return songs.ElementAtOrDefault(Math.Min(songIndex, songs.Count - 1));
    }

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && GetSong() is { } song && play.songId == song.id;

    public override string Description => Say("Play {0} song", Named?.songName ?? "");

    public override string ReplaceKeywords(string text) => base.ReplaceKeywords(text.Replace("~songName~", Named?.songName ?? "~songName~"));
}

/// <summary>A song of a certain week was played, in whatever mode.</summary>
public sealed class WeekFilter : SongBasedFilter
{
    /// <summary>It is named by its id, else by its number.</summary>
    public bool useWeekId;
    public string weekId = "";
    public int week;

    public int Week => useWeekId ? GetSong()?.week ?? 0 : week;

    protected internal override Song? Find(List<Song> songs) => songs.Find(song => useWeekId ? song.weekId == weekId : song.week == week);

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && (useWeekId ? play.weekId == weekId : play.week == week);

    public override string Description => Say("Play at {0} week", useWeekId ? weekId : week > 0 ? TextFormat.ToOrdinal(week) : $"{week}");
}

/// <summary>
/// A week was cleared in the story, and each of its songs sung with few enough misses by then. The songs are remembered,
/// so that one that went wrong can be sung again.
/// </summary>
public sealed class StoryModeWeekFilter : SongBasedFilter
{
    public WeekFilter weekFilter = new();
    /// <summary>Holds for each song. Conditions of the same week share what they remember, so only one may limit misses.</summary>
    public MissFilter missFilter = MissFilter.UnlimitMissFilter;

    protected internal override Song? Find(List<Song> songs) => weekFilter.Find(songs);

    public override bool Check(AchievementContext context)
    {
        if (context is not PlayResultContext { PlayResult: { gameMode: GameMode.StoryMode, isTryWeek: false } play } || !weekFilter.Check(context)) return false;
        var isGoodEnough = missFilter.Check(context);
        var remembered = PlayerDataStore.NoMissedSongsInWeek(play.week);
        var sung = remembered.Value.Split(',', StringSplitOptions.RemoveEmptyEntries).ToHashSet();
        if (isGoodEnough) sung.Add(play.songId);
        else sung.Remove(play.songId);
        remembered.Value = string.Join(',', sung);
        return isGoodEnough && play.isClearWeek && Songs.Where(song => song.week == play.week && IsInStory(song)).All(song => sung.Contains(song.id));
    }

    public override string Description => Say("{0} and unlock it in the Story Mode", weekFilter.Description);

    /// <summary>The lesson counts for no goal.</summary>
    static bool IsInStory(Song song) => !song.isFreePlayOnly && song.id != Song.TutorialId;
}
