using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Tests.Songs;

public class SongBrowserTests : FreshGame
{
    static string Found(IEnumerable<SongState> songs) => string.Join(' ', songs.Select(state => state.Song.id));

    [Theory]
    [InlineData("den", "lantern garden old-den")] // matches in titles come first, then those in singers, then those in ids
    [InlineData("ĐÈN", "lantern garden old-den")]
    [InlineData("паром", "ferry")]
    [InlineData("nothing", "")]
    public void Search_matches_titles_singers_and_ids_regardless_of_case_and_accents(string text, string found)
    {
        LevelController.ins.PrepareListSong(new SongData
        {
            listSong =
            [
                new() { id = "old-den", songName = "Home" }, new() { id = "garden", songName = "Leaves", singer = "Eden" },
                new() { id = "lantern", songName = "Đèn trôi sông", singer = "Den" },
                new() { id = "ferry", songName = "Ночной Паром" },
            ],
        });
        Assert.Equal(found, Found(new SongBrowser(GameMode.FreePlay).Search(text)));
    }

    [Fact]
    public void The_notice_appears_before_the_first_song_that_the_story_still_has_to_unlock()
    {
        var songs = Enumerable.Range(0, 4).Select(i => new Song { id = $"s{i}" });
        LevelController.ins.PrepareListSong(new SongData { listSong = [.. songs] });
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, "s0");
        Assert.Equal(-1, new SongBrowser(GameMode.FreePlay).NoticeIndex());
        GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = 1;
        Assert.Equal(1, new SongBrowser(GameMode.FreePlay).NoticeIndex());
        Hitline.Base.Prefs.SetInt("high_score_star_s0", 3);
        Assert.Equal(2, new SongBrowser(GameMode.FreePlay).NoticeIndex());
    }
}
