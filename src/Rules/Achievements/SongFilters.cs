using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>A condition about a song or a week. The song, or the first one of the week, supplies names and icon.</summary>
public abstract class SongBasedFilter : BaseAchievementFilter
{
    /// <summary>The songs of the whole catalogue, as some modes have fewer.</summary>
    protected static List<Song> Songs => LevelController.ins.songData.listSong;

    /// <summary>The song, or the first one of the week; null if the catalogue lacks it.</summary>
    public Song? GetSong() => Find(Songs);

    protected internal abstract Song? Find(List<Song> songs);

    /// <summary>The song to name in texts. Also found if it ships with the game but isn't in a server's catalogue.</summary>
    protected Song? Named => GetSong() ?? Find(LevelController.ins.defaultSongData.listSong);

    public override string? Icon => Named?.opCharacterIcon;

    public override string ReplaceKeywords(string text)
    {
        if (Named is not { } song) return text;
        return text
            .Replace("~singer~", song.singer)
            .Replace("~week~", song.week.ToString(CultureInfo.InvariantCulture));
    }
}

/// <summary>Requires a certain song.</summary>
public sealed class SongFilter : SongBasedFilter
{
    /// <summary>Whether the song is given by <see cref="songId"/>; otherwise by its index in the catalogue.</summary>
    public bool targetSpecificSong;
    public string songId = "";
    public int songIndex;

    protected internal override Song? Find(List<Song> songs)
    {
        if (targetSpecificSong) return songs.Find(song => song.id == songId);
        if (songIndex >= songs.Count)
            Log.Error($"A condition refers to song {songIndex}, but there are only {songs.Count}; the last one is used");
        return songs.ElementAtOrDefault(Math.Min(songIndex, songs.Count - 1));
    }

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && GetSong() is { } song && play.songId == song.id;

    public override string Description => Say("Play {0} song", Named?.songName ?? "");

    public override string ReplaceKeywords(string text) =>
        base.ReplaceKeywords(text.Replace("~songName~", Named?.songName ?? "~songName~"));
}

/// <summary>Requires a song of a certain week, in any mode.</summary>
public sealed class WeekFilter : SongBasedFilter
{
    /// <summary>Whether the week is given by <see cref="weekId"/>; otherwise by its number.</summary>
    public bool useWeekId;
    public string weekId = "";
    public int week;

    public int Week => useWeekId ? GetSong()?.week ?? 0 : week;

    protected internal override Song? Find(List<Song> songs) =>
        songs.Find(song => useWeekId ? song.weekId == weekId : song.week == week);

    public override bool Check(AchievementContext context) =>
        context is PlayResultContext { PlayResult: var play } && (useWeekId ? play.weekId == weekId : play.week == week);

    public override string Description => Say("Play at {0} week", useWeekId ? weekId : NameOf(week));

    static string NameOf(int week) => week > 0 ? TextFormat.ToOrdinal(week) : $"{week}";
}

/// <summary>
/// Requires a week to be cleared in story mode, with no song over the limit of misses. Songs within the limit are saved, so that
/// only the others have to be played again.
/// </summary>
public sealed class StoryModeWeekFilter : SongBasedFilter
{
    public WeekFilter weekFilter = new();
    /// <summary>Limit for each song. Conditions of a week share the saved songs, so only one of them may limit misses.</summary>
    public MissFilter missFilter = MissFilter.UnlimitMissFilter;

    protected internal override Song? Find(List<Song> songs) => weekFilter.Find(songs);

    public override bool Check(AchievementContext context)
    {
        if (context is not PlayResultContext { PlayResult: var play }) return false;
        if (play.gameMode != GameMode.StoryMode || play.isTryWeek || !weekFilter.Check(context)) return false;
        var isGoodEnough = missFilter.Check(context);
        // The number in the shipped catalogue, as a server's catalogue can change that of the week between two of its songs
        var number = Find(LevelController.ins.defaultSongData.listSong)?.week ?? play.week;
        var remembered = PlayerDataStore.NoMissedSongsInWeek(number);
        var sung = remembered.Value.Split(',', StringSplitOptions.RemoveEmptyEntries).ToHashSet();
        if (isGoodEnough) sung.Add(play.songId);
        else sung.Remove(play.songId);
        remembered.Value = string.Join(',', sung);
        if (!isGoodEnough || !play.isClearWeek) return false;
        var story = Songs.Where(song => song.week == play.week && IsInStory(song));
        return story.All(song => sung.Contains(song.id));
    }

    public override string Description => Say("{0} and unlock it in the Story Mode", weekFilter.Description);

    /// <summary>Whether the song belongs to the story. The tutorial doesn't count.</summary>
    static bool IsInStory(Song song) => !song.isFreePlayOnly && song.id != Song.TutorialId;
}
