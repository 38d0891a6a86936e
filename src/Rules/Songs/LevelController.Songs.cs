using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The song list of the current mode, and queries on it.
public sealed partial class LevelController
{
    /// <summary>Keeps a new catalogue until the next menu opens, so that the songs in use don't change.</summary>
    public void UpdateAtNextMenu(SongData data)
    {
        newSongData = data;
        var hasNews = data.listSong.Exists(song => songData.listSong.TrueForAll(known => known.id != song.id));
        if (hasNews) PlayerDataStore.HasNewSongs.Value = true;
    }

    /// <summary>Whether the song lists show new songs that the player hasn't been told about. Returns true only once.</summary>
    public bool ConsumeNewSongsFlag()
    {
        if (newSongData is not null || !PlayerDataStore.HasNewSongs) return false;
        PlayerDataStore.HasNewSongs.Reset();
        return true;
    }

    /// <summary>Updates the song list when a menu opens, if there is a new catalogue or a song has changed the list.</summary>
    public void RefreshListSong()
    {
        if (newSongData is null && !needUpdateListSong) return;
        newSongData?.ClearExpiredSongAssets();
        var shown = GetWeekIdByWeek(currentWeek);
        PrepareListSong(newSongData ?? songData);
        currentWeek = Weeks.Find(shown)?.week ?? NoWeek; // its number may have changed
        newSongData = null;
        needUpdateListSong = false;
    }

    public void PrepareListSong(SongData data)
    {
        songData = data;
        PrepareListSong();
    }

    public void PrepareListSong()
    {
        songData.Prepare();
        BuildListSong();
        BuildWeekRelationships();
        Weeks.OpenNext(GameMode.StoryMode);
        Weeks.OpenNext(GameMode.StoryModeNoteUp);
    }

    public void UpdateSongDataAds(SongData data)
    {
        songDataAds = data;
        foreach (var song in data.listSong) song.songType = SongType.ADS;
    }

    public void ClearAllCachedSongAssets()
    {
        Folder.Data.Delete(SongData.ResourceCachedSongDataAssetPath);
        Folder.Data.Delete(SongData.ResourceCachedSongDataAdsAssetPath);
        songData.ClearAllSongAssets();
        songDataAds.ClearAllSongAssets();
    }

    /// <summary>
    /// Replaces songs during a run: "week:song,song" those of a week, "all:song,song" the whole list. The index of the current
    /// song stays the same, so that the next song comes from the new list.
    /// </summary>
    public bool ChangeListSongWeek(string text)
    {
        if (text.Split(':', 2) is not [var weekId, var ids]) return false;
        var songs = ids.Split(',').Select(id => songData.listSong.Find(song => song.id == id)).OfType<Song>().ToList();
        if (weekId == "all")
        {
            listSong = songs;
        }
        else
        {
            var first = listSong.FindIndex(song => song.weekId == weekId);
            if (first < 0) return false;
            listSong = [.. listSong[..first], .. songs, .. listSong[first..].Where(song => song.weekId != weekId)];
        }
        needUpdateListSong = true;
        return true;
    }

    public Song? GetCurrentSong() => listSong.ElementAtOrDefault(currentSongId);

    public Song? GetNextSong() => listSong.ElementAtOrDefault(currentSongId + 1);

    public Song? GetSong(string id) => listSong.Find(song => song.id == id);

    /// <summary>Returns the song at an index, which wraps around at both ends of the list.</summary>
    public Song? GetSongByIndex(int index) =>
        listSong.Count == 0 ? null : listSong[(index % listSong.Count + listSong.Count) % listSong.Count];

    /// <summary>Returns a random song, without making it the current one.</summary>
    public Song? SetRandomSong() => listSong.Count == 0 ? null : Dice.Shared.Pick(listSong);

    /// <summary>Returns the index of the song before the first locked one.</summary>
    public int GetFirstSongLock(GameMode mode)
    {
        var firstLocked = listSong.FindIndex(song => !PlayerDataStore.IsSongUnlocked(mode, song.id));
        return Math.Max(0, firstLocked - 1);
    }

    public List<Song> GetWeekSong(int week) => listSong.FindAll(song => song.week == week);

    public List<Song> GetWeekSong(string weekId) => listSong.FindAll(song => song.weekId == weekId);

    public bool IsWeekDownloaded(string weekId) => GetWeekSong(weekId).TrueForAll(song => song.IsOnDevice);

    /// <summary>Returns up to three songs each from the same group of weeks, the new songs and the hot songs.</summary>
    public List<Song> GetListSongRecommend(Song song)
    {
        List<Song> picked = [];
        Pick(other => song.modId.Length > 0 && other.modId == song.modId);
        Pick(other => songData.listNewSongsID.Contains(other.id));
        Pick(other => songData.listHotSongsID.Contains(other.id));
        return picked;

        void Pick(Predicate<Song> wanted)
        {
            var found = listSong.FindAll(other => wanted(other) && other.id != song.id && !picked.Contains(other));
            picked.AddRange(found.TakeRandom(3));
        }
    }

    void BuildListSong()
    {
        var current = GetCurrentSong()?.id;
        listSong = Mode.Songs(this).FindAll(Mode.Takes);
        if (!MoveTo(song => song.id == current)) currentSongId = 0;
    }

    /// <summary>Makes the first matching song the current one. Returns false if there is none.</summary>
    bool MoveTo(Predicate<Song> wanted)
    {
        var found = listSong.FindIndex(wanted);
        if (found >= 0) currentSongId = found;
        return found >= 0;
    }
}
