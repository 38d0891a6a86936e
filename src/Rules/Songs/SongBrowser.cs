using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>The tabs of a song list.</summary>
public enum SongTab { ALL_SONGS = 1, FAVOURITE_SONGS = 2, SEARCH_SONGS = 3, NEWS_SONGS = 5, WEEK_SONGS = 6, MOD_SONGS = 7 }

/// <summary>The songs that can be chosen in a mode, followed by ad songs, and ways to search them.</summary>
public sealed class SongBrowser
{
    readonly List<SongState> songs = [];

    public IReadOnlyList<SongState> Songs => songs;

    public SongBrowser(GameMode mode)
    {
        var level = LevelController.ins;
        var ads = Mode.Of(mode).IsPractice ? [] : level.songDataAds.listSong;
        foreach (var song in level.listSong.Concat(ads.Where(ad => level.GetSong(ad.id) is null)))
        {
            song.songNameUnicode = TextFormat.FoldVietnameseAccents(song.songName);
            song.singerUnicode = TextFormat.FoldVietnameseAccents(song.singer);
            songs.Add(new(song, mode));
        }
    }

    public IEnumerable<SongState> Favourites => songs.Where(state => state.IsFavorite);

    /// <summary>New songs, in the order of the catalogue's list.</summary>
    public IEnumerable<SongState> News =>
        LevelController.ins.songData.listNewSongsID.Select(id => songs.Find(state => state.Song.id == id)).OfType<SongState>();

    public IEnumerable<SongState> OfWeek(int week) =>
        songs.Where(state => state.Song.songType == SongType.NORMAL && state.Song.week == week);

    public IEnumerable<SongState> OfMod(string mod) =>
        songs.Where(state => state.Song.songType == SongType.NORMAL && state.Song.Mod == mod);

    /// <summary>Finds songs by title, then by singer, then by id, ignoring case and Vietnamese accents.</summary>
    public IEnumerable<SongState> Search(string text)
    {
        var wanted = TextFormat.FoldVietnameseAccents(text.Trim());
        return songs
            .Select(state => (state, Rank: Rank(state.Song)))
            .Where(found => found.Rank < 3)
            .OrderBy(found => found.Rank)
            .Select(found => found.state);

        int Rank(Song song)
        {
            if (Holds(song.songNameUnicode)) return 0;
            if (Holds(song.singerUnicode)) return 1;
            return Holds(song.id) ? 2 : 3;
        }

        bool Holds(string within) => within.Contains(wanted, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Returns the index of the first locked song that the player hasn't unlocked because the previous song has too few stars.
    /// The list shows a notice there that the story unlocks more songs. −1 for no notice.
    /// </summary>
    public int NoticeIndex()
    {
        if (GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE <= 0) return -1;
        for (var i = 1; i < songs.Count; i++)
        {
            var isLocked = !songs[i].IsUnlocked && songs[i].AdsLeft >= 1;
            if (isLocked && LacksStars(songs[i]) && LacksStars(songs[i - 1])) return i;
        }
        return -1;
    }

    static bool LacksStars(SongState state) =>
        PlayerDataStore.HighScoreStar(state.Song.id) < GameConfig.NUMBER_STAR_TO_UNLOCK_SONG;
}
