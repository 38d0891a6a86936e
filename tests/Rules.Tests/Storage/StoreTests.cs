using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Storage;

public sealed class StoreTests : FreshGame
{
    public StoreTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
    }

    [Fact]
    public void Progress_survives_a_crash()
    {
        PlayerDataStore.AddCoin(25);
        PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w2").Value = true;
        PlayerDataStore.SetHighScore(GameMode.FreePlay, "song", 1200);
        PlayerDataStore.SongDataCachedDate.Value = new DateTime(2030, 12, 5, 8, 0, 0);

        // A crash leaves only what is on the disk while the game still runs.
        var copy = NewFolder();
        File.Copy(Folder.Data.PathOf("preferences.txt")!, copy.PathOf("preferences.txt")!);
        Prefs.Open(copy);

        Assert.Equal(125, PlayerDataStore.GetCoin());
        Assert.True(PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w2"));
        Assert.Equal(1200, Prefs.GetInt("high_score_FreePlay_song"));
        Assert.Equal(new DateTime(2030, 12, 5, 8, 0, 0), PlayerDataStore.SongDataCachedDate.Value);
    }

    [Theory]
    [InlineData(GameMode.StoryModeNoteUp, "high_score_note-upid")]
    [InlineData(GameMode.TwoRumbler, "high_score_-2rumblerid")]
    [InlineData(GameMode.FreePlay, "high_score_id")]
    public void A_high_score_from_an_earlier_version_applies_until_it_is_beaten(GameMode mode, string key)
    {
        Prefs.SetInt(key, 900);
        Assert.False(PlayerDataStore.SetHighScore(mode, "id", 900));
        Assert.Equal(900, PlayerDataStore.GetHighScore(mode, "id"));
        Assert.True(PlayerDataStore.SetHighScore(mode, "id", 901));
        Assert.Equal(901, PlayerDataStore.GetHighScore(mode, "id"));
        Assert.Equal(900, Prefs.GetInt(key));
    }

    [Theory]
    [InlineData(GameMode.TwoRumbler, "unlock_song_id-2rumbler")]
    [InlineData(GameMode.SkywayFreePlay, "unlock_song_-2rumblerid")]
    [InlineData(GameMode.CharacterTest, "unlock_song_ctest--id")]
    [InlineData(GameMode.CharacterTest, "unlock_song_ctest-rio-id", "rio_id")]
    [InlineData(GameMode.FreePlay, "unlock_song_FreePlay_id")]
    public void Songs_unlocked_in_this_or_an_earlier_version_are_unlocked(GameMode mode, string key, string id = "id")
    {
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        Assert.False(PlayerDataStore.IsSongUnlocked(mode, id));
        Prefs.SetInt(key, 1);
        Assert.True(PlayerDataStore.IsSongUnlocked(mode, id));
    }

    [Fact]
    public void Without_ad_locks_only_songs_with_a_price_are_locked()
    {
        var song = new Song { id = "id", unlockType = SongUnlockType.BY_COIN };
        Assert.False(song.IsUnlocked(GameMode.FreePlay));
        song.unlockType = SongUnlockType.BY_ADS;
        Assert.True(song.IsUnlocked(GameMode.FreePlay));
    }

    [Fact]
    public void Unreadable_dates_count_as_missing()
    {
        foreach (var key in (string[])["CachedSongDataKey", "SongAssetKey_id", "CachedAssetDataKey/http.a"])
            Prefs.SetText(key, "31.12.2030");
        Assert.True(PlayerDataStore.IsSongDataExpired());
        Assert.False(PlayerDataStore.IsSongAssetExpired("id"));
        Assert.True(PlayerDataStore.IsCachedAssetExpired("http://a", 48));
    }

    [Fact]
    public void Downloads_expire_after_48_hours_or_if_the_clock_was_ahead()
    {
        var now = new DateTime(2030, 1, 1, 10, 0, 59, DateTimeKind.Local);
        Clock.LocalTime = () => now;
        PlayerDataStore.SongDataCachedDate.Value = Clock.Now;
        PlayerDataStore.SongDataVersion.Value = GameConfig.GAME_VERSION_STR;
        PlayerDataStore.CachedAssetDate("http://host/a-b?c=1").Value = Clock.UtcNow;
        Assert.Equal("01/01/2030 10:00", Prefs.GetText("CachedSongDataKey"));

        now = new DateTime(2030, 1, 3, 10, 0, 0, DateTimeKind.Local);
        Assert.False(PlayerDataStore.IsSongDataExpired());
        Assert.False(PlayerDataStore.IsCachedAssetExpired("http://host/ab?c=1", 48));
        now = now.AddSeconds(1);
        Assert.True(PlayerDataStore.IsSongDataExpired());
        Assert.True(PlayerDataStore.IsCachedAssetExpired("http://host/a-b?c=1", 48));
        now = now.AddYears(-1); // the clock was ahead before
        Assert.True(PlayerDataStore.IsSongDataExpired());
        Assert.True(PlayerDataStore.IsCachedAssetExpired("http://host/a-b?c=1", 48));
    }

    [Fact]
    public void Each_event_and_story_mode_saves_its_own_furthest_week()
    {
        PlayerDataStore.CurrentWeekUnlock(GameMode.StoryMode, "").Value = 3;
        PlayerDataStore.CurrentWeekUnlock(GameMode.StoryModeNoteUp, "").Value = 4;
        Assert.Equal(0, PlayerDataStore.CurrentWeekUnlock(GameMode.EventMode, "feast"));
        Assert.Equal((3, 4), (Prefs.GetInt("current-week-unlock"), Prefs.GetInt("current-week-unlock_note-up")));
    }

    [Fact]
    public void A_folder_is_written_completely_or_not_at_all()
    {
        Assert.True(FileStore.WriteFolder("packs/one", new Dictionary<string, byte[]> { ["a/b"] = [1], ["c"] = [2] }));
        Assert.True(FileStore.WriteFolder("packs/one", new Dictionary<string, byte[]> { ["a/b"] = [3] }));
        Assert.Equal((true, false), (FileStore.Exists("packs/one/a/b"), FileStore.Exists("packs/one/c")));
        Assert.False(FileStore.WriteFolder("packs/one", new Dictionary<string, byte[]> { ["a/b"] = [4], ["../c"] = [4] }));
        Assert.Equal([3], FileStore.ReadBytes("packs/one/a/b"));
        // Incomplete files are deleted, to free a full disk
        Assert.Empty(Directory.GetDirectories(Folder.Data.PathOf("Unfinished")!));

        // The game was killed after the old folder had been moved away, and before the new one was in place
        var unfinished = Directory.CreateDirectory(Folder.Data.PathOf("Unfinished/x")!).FullName;
        Directory.Move(Folder.Data.PathOf("packs/one")!, unfinished + "/leaving");
        Folder.Data.Write("Unfinished/x/home.txt", "packs/one"u8);
        FileStore.DeleteUnfinished(); // as the game does when it starts
        Assert.Equal([3], FileStore.ReadBytes("packs/one/a/b"));
        Assert.Equal(["packs"], Directory.GetDirectories(Folder.Data.Root).Select(Path.GetFileName));
    }

    [Fact]
    public void Cached_files_are_replaced_completely_and_never_written_outside_the_folder()
    {
        Assert.Equal("cache/a.png", FileStore.WriteBytes("cache/a.png", [1, 2, 3]));
        Assert.Equal("cache/a.png", FileStore.WriteBytes("cache/a.png", [4]));
        Assert.Equal([4], FileStore.ReadBytes("cache/a.png"));
        Assert.Equal("", FileStore.WriteBytes("cache", [1]));
        Assert.Equal("", FileStore.WriteText("../outside.txt", "x"));
        Assert.False(FileStore.Exists("cache"));
        FileStore.DeleteFolder("cache");
        FileStore.DeleteFolder("cache");
        Assert.False(FileStore.Exists("cache/a.png"));

        FileStore.WriteBytes("cache/a.png", [1]);
        FileStore.DeleteUnfinished();
        Folder.Data.Write("Unfinished", []); // as on a full disk, no folder can be created here
        FileStore.DeleteFolder("cache");
        Assert.False(FileStore.HasFolder("cache"));
    }
}
