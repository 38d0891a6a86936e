using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Songs;

public sealed class BorrowedSongTests : FreshGame
{
    static RunSetup Start(string stage, string music, GameMode mode = GameMode.FreePlay, string song = "pay-the-crow")
    {
        LevelController.ins.Load();
        Prefs.SetText("MAP-InUseCharacter", stage);
        Prefs.SetText("SONG-InUseCharacter", music);
        LevelController.ins.StartGame(mode, song, isTryWeek: false);
        return RunSetup.Of(LevelController.ins.Choice);
    }

    [Theory]
    [InlineData("night-market", "default-song", "market", "pay-the-crow")]
    [InlineData("default-map", "sideways", "jetty", "sideways")]
    [InlineData("night-market", "sideways", "market", "sideways")]
    // The story uses its own stages and music
    [InlineData("night-market", "sideways", "market", "pay-the-crow", GameMode.StoryMode)]
    [InlineData("night-market", "sideways", "jetty", "pay-the-crow", GameMode.FreePlay, GameConfig.DISABLE_ALL)]
    [InlineData("night-market", "sideways", "market", "pay-the-crow", GameMode.FreePlay, GameConfig.CUSTOM_MAP_ENABLE)]
    [InlineData("sold", "../sideways", "jetty", "pay-the-crow")]
    [InlineData("wingbeat", "", "jetty", "pay-the-crow")] // its stage isn't offered
    public void A_song_can_borrow_the_stage_and_the_music_of_other_songs(
        string stage, string music, string backdrop, string heard,
        GameMode mode = GameMode.FreePlay, int switched = GameConfig.ENABLE_ALL)
    {
        GameConfig.CUSTOM_MAP_OR_SONG_ENABLE = switched;
        var setup = Start(stage, music, mode);
        Assert.Equal((backdrop, "corvan", heard), (setup.Stage.backdrop, setup.Stage.opPlayer.character, setup.Music.id));
        Assert.Equal($"Level/{heard}.json", setup.Stage.noteDatas[1]);
        Assert.Equal("pay-the-crow", setup.NewResult().songId);
    }

    [Fact]
    public void Borrowed_music_brings_its_traps_but_not_the_events_of_its_stage()
    {
        var stage = Start("default-map", "round-the-wick", song: "night-market").Stage;
        Assert.NotEmpty(stage.noteMappingData.listNotePrefab);
        Assert.Empty(stage.script.things);
        Assert.Equal([EventTriggerType.TOUCHED_NOTE, EventTriggerType.MISS_NOTE],
            stage.script.listNoteEvents.Select(item => item.eventType));
    }

    [Fact]
    public void The_video_of_a_song_does_not_cover_a_borrowed_stage()
    {
        var stage = Start("night-market", "default-song", song: "faster-ferryman").Stage;
        Assert.Equal(("market", ""), (stage.backdrop, stage.videoPlayer));
    }

    [Fact]
    public void Selecting_a_songs_own_stage_and_music_does_not_count_as_borrowing()
    {
        var setup = Start("night-market", "night-market", song: "night-market");
        Assert.Equal((null, false), (setup.BorrowedSong, setup.Stage.HasOtherScenery));
        Assert.NotEmpty(setup.Stage.script.things);
    }

    [Fact]
    public void Music_can_be_borrowed_from_songs_whose_files_have_another_name()
    {
        LevelController.ins.Load();
        LevelController.ins.songData.listSong.Add(new() { id = "sideways-again", fileId = "sideways" });
        var again = BorrowedSongs.Music.Resources[^1];
        BorrowedSongs.Music.Use(again);
        Assert.Equal((true, "sideways-again"), (BorrowedSongs.Music.IsDownloaded(again), BorrowedSongs.Song?.id));
    }

    [Fact]
    public void The_stage_can_be_borrowed_from_a_song_that_uses_the_default_stage()
    {
        LevelController.ins.Load();
        LevelController.ins.songData.listSong.Add(new() { id = "bare" });
        BorrowedSongs.Stages.Use(BorrowedSongs.Stages.Resources[^1]);
        Assert.Equal("bare", BorrowedSongs.Stage);
    }

    [Fact]
    public void Stages_with_the_same_picture_are_offered_once_and_nothing_is_offered_without_songs()
    {
        LevelController.ins.Load();
        Assert.Equal(["default-map", "pay-the-crow", "night-market", "heavy-lid", "round-the-wick", "pinch"],
            BorrowedSongs.Stages.Resources.Take(6).Select(song => song.id));
        Assert.Equal(LevelController.ins.songData.listSong.Count + 1, BorrowedSongs.Music.Resources.Count);
        LevelController.ins.PrepareListSong(new SongData());
        Assert.Empty(BorrowedSongs.Stages.Resources);
        Assert.Empty(BorrowedSongs.Music.Resources);
    }
}
