using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Songs;

public class CatalogueTests : FreshGame
{
    [Fact]
    public void Prices_and_order_of_songs_follow_every_change_of_the_configuration()
    {
        var songs = Enumerable.Range(0, 12).Select(i => new Song { id = $"s{i}", week = i / 4, weekId = $"w{i / 4}" });
        var data = new SongData { listSong = [.. songs] };
        data.listSong[6].unlockType = SongUnlockType.BY_COIN;
        data.listSong[6].numCoinUnlock = 50;

        for (var time = 0; time < 2; time++)
        {
            data.Prepare();
            Assert.Equal("5:120 6:50 10:180", Prices());
            Assert.Equal("000011112222", Weeks());
        }

        GameConfig.SONG_DATA_WEEK_SORT = 31;
        GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 4;
        data.Prepare();
        Assert.Equal("s8 s9 s10 s11 s0 s1 s2 s3 s4 s5 s6 s7", string.Join(' ', data.listSong.Select(song => song.id)));
        Assert.Equal("000011112222", Weeks());
        Assert.Equal("8:180 4:120 6:50", Prices());

        GameConfig.Reset();
        data.Prepare();
        Assert.Equal("5:120 6:50 10:180", Prices());

        string Weeks() => string.Concat(data.listSong.Select(song => song.week));
        string Prices() => string.Join(' ', data.listSong.Where(song => song.unlockType == SongUnlockType.BY_COIN)
            .Select(song => $"{song.id[1..]}:{song.numCoinUnlock}"));
    }

    [Theory]
    [InlineData("", "n", "", "", "n n n n", "song song song song")]
    [InlineData("", "n", "h", "", "n n h n", "song song song-hard song")]
    [InlineData("", "", "h", "", "  h ", "song song song-hard song")]
    [InlineData("e", "n", "h", "x", "e n h x", "song-easy song song-hard song-hell")]
    public void Difficulties_without_their_own_pack_use_the_pack_for_normal(
        string easy, string normal, string hard, string hell, string addresses, string files)
    {
        var song = new Song { id = "song", isIncludeInBuild = false };
        string[] urls = [easy, normal, hard, hell];
        for (var i = 0; i < 4; i++) song.songUrlCollection.songUrls[i].assetUrl = urls[i];

        Assert.Equal(addresses, string.Join(' ', Enum.GetValues<Difficulty>().Select(song.songUrlCollection.GetAssetUrl)));
        Assert.Equal(files,
            string.Join(' ', Enum.GetValues<Difficulty>().Select(song.GetLocalAssetPath)).Replace("bundles/", ""));
        Assert.Equal(normal.Length == 0, song.NeedToAddDownloadLink);
    }

    [Fact]
    public void Packs_for_two_difficulties_can_hold_different_music_under_the_same_name()
    {
        Folder.Data = NewFolder();
        var song = new Song { id = "song", isIncludeInBuild = false };
        var packs = song.songUrlCollection.songUrls
            .Where(pack => pack.difficultMode is Difficulty.normal or Difficulty.hard);
        foreach (var pack in packs)
        {
            pack.assetUrl = "somewhere";
            Folder.Data.Write($"{song.GetLocalAssetPath(pack.difficultMode)}/MusicData/song.mp3", [1]);
        }
        string[] expected = ["song", "song", "song-hard", "song"];
        Assert.Equal(expected.Select(pack => Folder.Data.PathOf($"bundles/{pack}/MusicData/song.mp3")),
            Enum.GetValues<Difficulty>().Select(difficulty => song.FindFile("MusicData/song.mp3", difficulty)));
    }

    [Theory]
    [InlineData("song")]
    [InlineData("song-hard")]
    public void A_file_that_exists_in_two_packs_is_read_from_the_newer_one(string newer)
    {
        Folder.Data = NewFolder();
        foreach (var pack in new[] { "song", "song-hard" })
        {
            Folder.Data.Write($"bundles/{pack}/Level/song-hard.json", Encoding.UTF8.GetBytes(pack));
            Directory.SetLastWriteTimeUtc(Folder.Data.PathOf($"bundles/{pack}")!, new(pack == newer ? 2026 : 2025, 1, 1));
        }
        Assert.Equal(newer, Folder.Content.ReadText("Level/song-hard.json"));
    }

    [Theory]
    [InlineData("../gamedata.dat")]
    [InlineData("a/b")]
    [InlineData(@"..\b")]
    [InlineData("c:b")]
    [InlineData("..")]
    [InlineData("")]
    public void Song_ids_that_are_not_plain_names_lead_to_no_file(string id) =>
        Assert.Equal("", new Song { id = id }.GetLocalAssetPath(Difficulty.hard));

    [Fact]
    public void Rising_notes_are_unlocked_per_song_and_mode_and_the_second_character_per_song()
    {
        var song = new Song { id = "song" };
        song.UnlockNoteUp(GameMode.FreePlay);
        Assert.True(song.IsNoteUpUnlocked(GameMode.FreePlay));
        Assert.False(song.IsNoteUpUnlocked(GameMode.StoryMode));
        Assert.Equal(1, Prefs.GetInt("unlock-note_up-song"));

        Assert.False(song.IsSecondCharacterUnlocked());
        Assert.True(new Song { id = Song.TutorialId }.IsSecondCharacterUnlocked());
        song.UnlockSecondCharacter();
        Assert.True(song.IsSecondCharacterUnlocked());
    }

    [Fact]
    public void Changing_a_copied_song_leaves_the_original_unchanged()
    {
        var song = new Song("song", "", "Đèn trôi sông", "Rêu", true, false, true, hasVocal: true)
        {
            numCoinBonusHard = 9, speedMultipleHell = 3,
        };
        var copy = new Song(song) { hasVocal = false };

        Assert.Equal(("song_Inst", "song_Voices", "song"),
            (song.GetInstrumentalFileName(), song.GetVoicesFileName(), copy.GetVoicesFileName()));
        Assert.Equal((-1, 3f), (copy.GetCoinBonus(Difficulty.hard), copy.GetSpeedMultiplier(Difficulty.hell)));
        Assert.Equal(("Den troi song", "Reu"), (song.songNameUnicode, song.singerUnicode));
        Assert.Equal("☑1 - Đèn trôi sông - Rêu -  -  -  - ", song.name);
    }

    /// <summary>The game once kept a catalogue that it had rejected, and used it at the next start.</summary>
    [Theory]
    [InlineData("""
        { "listSong": [
            { "id": "pinch", "weekId": "w", "later": 1 }, { "id": "../x", "weekId": "w" },
            { "id": "ships-later", "weekId": "w" }, { "id": "sideways", "fileId": "sideways-with-drums", "weekId": "w" }] }
        """, "pinch")]
    [InlineData("""
        { "listSong": [{ "id": "pinch", "weekId": "w" }, { "id": "lost", "weekId": "w", "isIncludeInBuild": false }] }
        """, null)]
    [InlineData("""{ "listSong": [] }""", null)]
    [InlineData("<html>", null)]
    public void A_downloaded_catalogue_is_used_only_if_it_is_playable_and_otherwise_deleted(string text, string? songs)
    {
        Folder.Data = NewFolder();
        Folder.Data.Write(SongData.ResourceCachedSongDataAssetPath, Encoding.UTF8.GetBytes(text));

        var data = SongData.LoadCached();

        Assert.Equal(songs, data is null ? null : string.Join(' ', data.listSong.Select(song => song.id)));
        Assert.Equal(songs is not null, Folder.Data.Has(SongData.ResourceCachedSongDataAssetPath));
    }

    [Fact]
    public void A_long_list_of_empty_entries_causes_only_one_log_message()
    {
        var entries = string.Join(',', Enumerable.Repeat("{}", 50_000));
        var list = System.Text.Encoding.UTF8.GetBytes($$"""{ "listSong": [{{entries}}] }""");
        Assert.Throws<FormatException>(() => SongData.Read(list, "new"));
        Assert.Single(Complaints);
        Assert.Equal(100, BannerDataList.Read($$"""{ "list": [{{entries}}] }""")!.All.Count());
    }

    [Fact]
    public void Faults_in_a_catalogue_are_listed_for_its_editor()
    {
        var songs = Enumerable.Range(0, 6).Select(i => Song($"s{i}", i % 2 == 0 ? "W" : "w"));
        var data = new SongData { listSong = [.. songs, Song("S5", "x")] };
        data.listSong[0].opCharacterIcon = "";
        data.listSong[6].isInstallTime = true;

        Assert.Equal("""

            Song data error week id (qua 5 bai) : W  song id : s0 (more than 5 songs)
            Song data error id bi lap lai: s5 song id : s5 kiem tra xem co bi trung lap map giua 2 mod khong? (the id is used twice)
            Song data error id icon null: s0 song id : s0 op 
            Song data error id khong co trong build nhung co trong bundle: song id : S5 (it ships with the game, but is marked as a download)
            """, data.CheckSongData());
        Assert.Equal("", data.CheckDownloadLinks());
        Assert.Equal(["a/rio", "a/corvan"], data.CharacterIcons);
        Assert.Equal(("a/corvan", "a/rio"), (data.GetCharacterIcon("corvan"), data.GetCharacterIcon("nobody")));

        static Song Song(string id, string week) =>
            new() { id = id, weekId = week, myCharacterIcon = "a/rio", opCharacterIcon = "a/corvan" };
    }
}
