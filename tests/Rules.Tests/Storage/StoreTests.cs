using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Rules.Video;

namespace Hitline.Rules.Tests.Storage;

public sealed class StoreTests : FreshGame
{
    static readonly PlayerProfileStore profile = DataStoreRegistry.ins.GetPlayerProfileStore();
    static readonly CachedAssetDateStore assets = DataStoreRegistry.ins.GetCachedAssetDateStore();
    static readonly FileStore files = DataStoreRegistry.ins.GetFileStore();

    public StoreTests()
    {
        Folder.Data = NewFolder();
        Prefs.Open(Folder.Data);
    }

    [Fact]
    public void Progress_is_there_after_a_crash()
    {
        PlayerDataStore.AddCoin(25);
        PlayerDataStore.SetWeekUnlocked(GameMode.StoryMode, "w2", 1);
        PlayerDataStore.SetHighScore(GameMode.FreePlay, "song", 1200);
        PlayerDataStore.SetLastLoginDate(new DateTime(2030, 12, 5, 8, 0, 0));

        // What is on the disk while the game still runs is all that a crash leaves.
        var copy = NewFolder();
        File.Copy(Folder.Data.PathOf("preferences.txt")!, copy.PathOf("preferences.txt")!);
        Prefs.Open(copy);

        Assert.Equal(125, PlayerDataStore.GetCoin());
        Assert.True(PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w2"));
        Assert.Equal(1200, Prefs.GetInt("high_score_FreePlay_song"));
        Assert.Equal(new DateTime(2030, 12, 5), PlayerDataStore.GetLastLoginDate());
    }

    [Theory]
    [InlineData(GameMode.StoryModeNoteUp, "high_score_note-upid")]
    [InlineData(GameMode.TwoRumbler, "high_score_-2rumblerid")]
    [InlineData(GameMode.FreePlay, "high_score_id")]
    public void A_best_score_of_an_earlier_version_holds_until_it_is_beaten(GameMode mode, string key)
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
    [InlineData(GameMode.FreePlay, "unlock_song_FreePlay_id")]
    public void Songs_opened_now_or_by_an_earlier_version_are_open(GameMode mode, string key)
    {
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        Assert.False(PlayerDataStore.IsSongUnlocked(mode, "id"));
        Prefs.SetInt(key, 1);
        Assert.True(PlayerDataStore.IsSongUnlocked(mode, "id"));
    }

    [Fact]
    public void Without_advert_locks_only_songs_with_a_price_are_closed()
    {
        var song = new Song { id = "id", unlockType = SongUnlockType.BY_COIN };
        Assert.False(PlayerDataStore.IsSongUnlocked(GameMode.FreePlay, song));
        song.unlockType = SongUnlockType.BY_ADS;
        Assert.True(PlayerDataStore.IsSongUnlocked(GameMode.FreePlay, song));
    }

    [Fact]
    public void Unreadable_dates_count_as_absent()
    {
        foreach (var key in (string[])["last-time-login", "CachedSongDataKey", "SongAssetKey_id", "CachedAssetDataKey/http.a"])
            Prefs.SetText(key, "31.12.2030");
        Assert.Equal(DateTime.MinValue, PlayerDataStore.GetLastLoginDate());
        Assert.True(profile.IsSongDataExpired());
        Assert.False(profile.IsSongAssetExpired("id"));
        Assert.True(assets.IsExpired("http://a"));
    }

    [Fact]
    public void Downloads_age_by_the_hour_from_their_stored_minute()
    {
        var now = new DateTime(2030, 1, 1, 10, 0, 59, DateTimeKind.Local);
        Clock.LocalTime = () => now;
        profile.SetSongDataCachedDate(Clock.Now);
        assets.SetCachedDate(Clock.UtcNow, "http://host/a-b?c=1");
        Assert.Equal("01/01/2030 10:00", Prefs.GetText("CachedSongDataKey"));

        now = new DateTime(2030, 1, 3, 10, 0, 0, DateTimeKind.Local);
        Assert.False(profile.IsSongDataExpired());
        Assert.False(assets.IsExpired("http://host/ab?c=1"));
        now = now.AddSeconds(1);
        Assert.True(profile.IsSongDataExpired());
        Assert.True(assets.IsExpired("http://host/a-b?c=1"));
    }

    [Fact]
    public void Each_event_has_its_own_furthest_week()
    {
        profile.SetCurrentWeekUnlock("", 3);
        profile.SetNoteUpCurrentWeekUnlock("", 4);
        Assert.Equal(0, profile.GetCurrentWeekUnlock("feast"));
        Assert.Equal((3, 4), (Prefs.GetInt("current-week-unlock"), Prefs.GetInt("current-week-unlock_note-up")));
    }

    [Fact]
    public void Cached_files_are_replaced_whole_and_stay_inside_the_folder()
    {
        Assert.Equal("cache/a.png", files.WriteBytes("cache/a.png", [1, 2, 3]));
        Assert.Equal("cache/a.png", files.WriteBytes("cache/a.png", [4]));
        Assert.Equal([4], files.ReadBytes("cache/a.png"));
        Assert.Equal("", files.WriteBytes("cache", [1]));
        Assert.Equal("", files.WriteText("../outside.txt", "x"));
        Assert.False(files.Exists("cache"));
        files.DeleteFolder("cache");
        files.DeleteFolder("cache");
        Assert.False(files.Exists("cache/a.png"));
    }

    [Fact]
    public void An_intro_plays_once()
    {
        var store = DataStoreRegistry.ins.GetGameIntroStore();
        var intro = new GameIntroData("https://host/v");
        Assert.False(store.IsIntroPlayed(intro));
        store.MarkIntroPlayed(intro);
        Assert.True(store.IsIntroPlayed(intro with { startTime = 5 }));
    }

    [Fact]
    public void Only_what_can_be_kept_exactly_is_stored()
    {
        profile.SetValue("long", 5L);
        Assert.Equal(5, profile.GetValue("long", 0));
        Assert.Throws<OverflowException>(() => profile.SetValue("long", 1L << 40));
        Assert.Throws<NotSupportedException>(() => profile.SetValue("uint", 1u));
        Assert.Equal(5, profile.GetValue("long", 0));
    }
}
