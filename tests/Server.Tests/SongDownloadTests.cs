using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

/// <summary>Tests a song that has to be downloaded, from the catalogue to the stage.</summary>
public sealed class SongDownloadTests : OnlineTest
{
    const string Id = "wingbeat-encore";

    static LevelController Level => LevelController.ins;
    static Song Encore => Level.GetSong(Id)!;

    static bool Refresh()
    {
        Wait<bool>(done => SongDataLoaderController.Refresh(() => done(true)));
        Level.RefreshListSong();
        return Level.GetSong(Id) is not null;
    }

    static bool Fetch(Pack pack) => Wait<bool>(done => DownloadManager.Download(pack, trouble => done(trouble is null)));

    [Fact]
    public void Songs_can_be_downloaded_deleted_and_downloaded_again_for_each_difficulty()
    {
        GameConfig.SONG_DATA_ADS_URL = GameConfig.SONG_DATA_URL;
        Assert.True(Refresh());
        Wait(() => Level.songDataAds.listSong.Exists(song => song is { id: Id, songType: SongType.ADS }));
        Assert.Equal((false, false), (Encore.IsOnDevice, Level.IsWeekDownloaded(Encore.weekId)));

        Server.Faults.Set("/packs", Fault.Half);
        Assert.False(Fetch(Encore.Pack));
        Assert.False(Encore.IsOnDevice);
        Server.Faults.Clear();
        Assert.True(Fetch(Encore.Pack));
        Assert.Equal((true, "greenhouse"), (Encore.IsOnDevice, StageRecord.Load(Id, "").backdrop));

        Level.gameDifficultMode = Difficulty.hard;
        // The stage for hard is already here, as hell uses it, too, and comes with the first pack
        Assert.Equal((false, "cave"), (Encore.IsOnDevice, StageRecord.Load(Id, "-hard").backdrop));
        Assert.True(Fetch(Encore.Pack));
        Assert.Equal((true, "cave"), (Encore.IsOnDevice, StageRecord.Load(Id, "-hard").backdrop));

        Assert.True(CachedDownloads.Clear());
        Assert.False(Encore.IsOnDevice || Folder.Content.Has($"MusicData/{Id}_Inst.mp3"));
        Assert.True(Fetch(Encore.Pack));
    }

    [Theory]
    [InlineData(Fault.Wrong, FileDownloader.Refused)]
    [InlineData(Fault.Half, FileDownloader.NotReached)]
    [InlineData(Fault.Empty, FileDownloader.NotReached)]
    public void A_failed_download_is_explained_and_the_previous_version_still_plays(Fault fault, string expected)
    {
        Refresh();
        Fetch(Encore.Pack);
        Server.Faults.Set("/packs", fault);
        Assert.Equal(expected, Wait<string?>(done => DownloadManager.Download(Encore.Pack, done)));
        Assert.Equal((true, "greenhouse"), (Encore.IsOnDevice, StageRecord.Load(Id, "").backdrop));

        Server.Faults.Set("/songs", fault);
        PlayerDataStore.SongDataCachedDate.Reset();
        Assert.True(Refresh());
        Assert.Contains(SongData.LoadCached()!.listSong, song => song.id == Id);
    }

    [Fact]
    public void A_new_game_version_starts_with_its_shipped_songs()
    {
        Refresh();
        Level.Load();
        Assert.NotNull(Level.GetSong(Id));
        GameConfig.GAME_VERSION_STR = "newer";
        Level.Load();
        Assert.Null(Level.GetSong(Id));
        Assert.True(Refresh());
    }

    [Fact]
    public void A_newer_pack_replaces_the_old_one_which_stays_playable_until_then()
    {
        Refresh();
        Fetch(Encore.Pack);
        var newer = Encore.Pack with { Url = Encore.Pack.Url + "?v=2" };
        Assert.Equal((true, true, false), (Encore.Pack.IsUpToDate, newer.IsDownloaded, newer.IsUpToDate));
        Server.Faults.Set("/packs", Fault.Gone);
        Assert.False(Fetch(newer));
        Assert.Equal((true, false), (newer.IsDownloaded, newer.IsUpToDate));
        Server.Faults.Clear();
        Assert.True(Fetch(newer) && newer.IsUpToDate);
    }

    [Fact]
    public void Parallel_downloads_of_a_pack_succeed_and_packs_that_cannot_be_written_fail()
    {
        Refresh();
        var done = 0;
        for (var i = 0; i < 4; i++) FileDownloader.Download(Encore.Pack, () => done++);
        Wait(() => done == 4);
        Assert.True(Encore.IsOnDevice);
        Assert.Empty(Directory.GetDirectories(Folder.Data.PathOf("Unfinished")!));

        Folder.Data.Write("file", []);
        foreach (var path in (string[])["../song", "file/song", ""]) Assert.False(Fetch(Encore.Pack with { Path = path }));
    }

    [Fact]
    public void Packs_are_downloaded_one_after_another_and_expired_ones_are_deleted()
    {
        Refresh();
        var normal = Encore.Pack;
        var hard = normal with { Url = normal.Url + "-hard", Path = normal.Path + "-hard" };
        List<string> came = [];
        DownloadManager.Download(normal, trouble => came.Add($"normal {trouble is null}"));
        DownloadManager.Download(hard, trouble => came.Add($"hard {trouble is null}"));
        DownloadManager.Download(normal, _ => came.Add("twice"));
        Assert.Equal(0, DownloadManager.ProgressOf(normal));
        Assert.Equal(0, DownloadManager.ProgressOf(hard));
        Assert.Null(DownloadManager.ProgressOf(normal with { Id = "other" }));
        Wait(() => came.Count == 2);
        Assert.Equal(["normal True", "hard True"], came);

        GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 24;
        PlayerDataStore.SongAssetDate(Id).Value = Clock.Now.AddDays(-2);
        Level.Load(); // as at the next start
        Assert.False(normal.IsDownloaded || hard.IsDownloaded);
    }

    [Fact]
    public void An_expired_download_is_kept_until_the_next_menu()
    {
        Refresh();
        Fetch(Encore.Pack);
        GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 24;
        PlayerDataStore.SongAssetDate(Id).Value = Clock.Now.AddDays(-2);
        PlayerDataStore.SongDataCachedDate.Reset();
        Wait<bool>(done => SongDataLoaderController.Refresh(() => done(true)));
        Assert.True(Encore.IsOnDevice);
        Level.RefreshListSong();
        Assert.False(Encore.IsOnDevice);
    }

    /// <summary>Pressing the button starts the download, and then the song.</summary>
    [Theory]
    [InlineData(false, "Game")]
    [InlineData(true, "LevelSelect2")]
    public void Pressing_play_downloads_a_missing_song_before_it_starts(bool isCut, string expected)
    {
        Refresh();
        if (isCut) Server.Faults.Set("/packs", Fault.Gone);
        Play(Id);
        Wait(() => Scenes.Active == "Game" || Errors.Any());
        Frame();
        Assert.Equal((expected, !isCut), (Scenes.Active, Encore.IsOnDevice));
    }

    /// <summary>Only the downloaded stage tells who sings there.</summary>
    [Fact]
    public void The_two_player_screen_shows_the_singers_of_a_song_once_it_is_downloaded()
    {
        Refresh();
        Scenes.Load("LevelSelectTwoRumbler");
        Wait(() => Scenes.Active == "LevelSelectTwoRumbler");
        Press(Id);
        var choice = Scenes.Root.Find<TwoRumblerSongUIDetail>(withHidden: true)!;
        Wait(() => choice.Node.Active);
        var second = choice.Node.FindAll<Portrait>().Last();
        Assert.Equal(Cast.Portraits("vesper")["vesper"], second.Node.Child("head")!.Get<Image>()!.Sprite);
        Assert.Null(Scenes.Root.Find<DownloadButtonUI>()); // nothing is left to download
    }

    [Theory]
    [InlineData("LevelSelect2", true)]
    [InlineData("Game", false)]
    public void Download_toasts_appear_in_menus_but_not_during_songs(string scene, bool isTold)
    {
        Refresh();
        Scenes.Load(scene);
        Wait(() => Scenes.Active == scene);
        var button = DownloadButtonUI.Build(Scenes.Root.Canvas("asked before"));
        button.Show(Encore.Pack);
        button.Download();
        Wait(() => DownloadManager.ProgressOf(Encore.Pack) is null);
        var messages = Scenes.Persistent.FindAll<Toast>().Select(toast => toast.Node.Find<Label>()!.Text);
        Assert.Equal((true, isTold), (Encore.IsOnDevice, messages.Contains("Downloaded successfully")));
    }

    /// <summary>Goals of challenges have difficulties of their own.</summary>
    [Fact]
    public void Playing_at_a_fixed_difficulty_downloads_the_pack_for_that_difficulty()
    {
        Refresh();
        Fetch(Encore.Pack);
        var menu = OpenList();
        menu.Run(menu.PlaySongTask(new(Encore, GameMode.FreePlay, Difficulty.hard), changeScene: true));
        Wait(() => Scenes.Active == "Game");
        Assert.Equal(("cave", Difficulty.normal), (GameController.THIS!.Setup.Stage.backdrop, Level.gameDifficultMode));
        Assert.Contains(Encore, Level.songData.listSongOffline);
    }

    /// <summary>If there is an older version of the song, that is played.</summary>
    [Theory]
    [InlineData(false, "LevelSelect2")]
    [InlineData(true, "Game")]
    public void A_download_can_be_cancelled_and_an_older_version_is_played_instead(bool hasOlder, string expected)
    {
        Refresh();
        if (hasOlder) Fetch(Encore.Pack);
        PlayerDataStore.PackUrl(Encore.Pack.Path).Value = "older";
        Server.Faults.Set("/packs", Fault.Silent);
        Play(Id);
        Wait(() => WayOut is not null);
        Server.Faults.Clear();
        WayOut!.Press();
        Wait(() => Scenes.Active == expected && !SceneLoading.Instance.IsShown);
        Assert.Equal((false, hasOlder), (CommonPopup.ins!.IsShown, Encore.IsOnDevice));
        if (hasOlder) return;
        Press(Id);
        Wait(() => Scenes.Active == "Game");
    }

    [Fact]
    public void Restarting_a_song_downloads_it_again_if_its_files_were_deleted()
    {
        Refresh();
        Play(Id);
        Wait(() => GameController.THIS is { Loader.IsDone: true });
        CachedDownloads.Clear();
        var left = GameController.THIS!;
        left.ReplayLevel();
        Wait(() => GameController.THIS is { Loader.IsDone: true } game && game != left);
        Assert.Equal((Id, true), (Level.Choice.Song.id, Encore.IsOnDevice));
    }

    /// <summary>Tested after losing the second song of a week.</summary>
    [Theory]
    [InlineData("Practice")]
    [InlineData("Play the week again")]
    public void A_failed_download_from_the_result_screen_leaves_the_song_choice_unchanged(string way)
    {
        Refresh();
        var week = Level.GetWeekSong("w1");
        Level.StartGame(GameMode.StoryMode, week[1].id, isTryWeek: false);
        Level.AddScore(Level.Choice, 100, postToLeaderboard: false);
        var before = (Level.Choice, Level.currentScore);
        foreach (var song in week) (song.isIncludeInBuild, song.songUrlCollection) = (false, Encore.songUrlCollection);
        Server.Faults.Set("/packs", Fault.Gone);
        Scenes.Load(SceneNames.SCENE_GAME_RESULT);
        Frame();
        Scenes.FindAll<Button>().First(button => button.Node.Name == way).Press();
        Wait(() => CommonPopup.ins!.IsShown);
        Assert.Equal(before, (Level.Choice, Level.currentScore));
    }

    [Fact]
    public void Shipped_songs_do_not_wait_for_character_downloads()
    {
        Wait<bool>(done => WardrobeDownloads.Refresh(() => done(true)));
        var players = SelectedCharacterResource.Instance.players;
        players.Use(players.Resources.First(choice => choice.id == "klatch-encore"));
        Server.Faults.Set("/packs", Fault.Silent);
        Play("pay-the-crow");
        Wait(() => Scenes.Active == "Game");
        Assert.Equal(0, DownloadManager.ProgressOf(players.MissingPack!)); // the download goes on
    }

    [Fact]
    public void Songs_play_their_own_music_if_the_borrowed_music_cannot_be_downloaded()
    {
        Refresh();
        var music = BorrowedSongs.Music;
        music.Use(music.Resources.First(choice => choice.id == Id));
        Server.Faults.Set("/packs", Fault.Gone);
        Play("pay-the-crow");
        Wait(() => Scenes.Active == "Game");
        Assert.True(music.IsInUse(music.Resources[0]) && music.MissingPack is null);
        Assert.Equal(FileDownloader.NotReached, Scenes.Persistent.FindAll<Toast>().Last().Node.Find<Label>()!.Text);
    }

    [Fact]
    public void Cancelling_the_download_of_borrowed_music_keeps_the_choice_for_the_next_song()
    {
        Refresh();
        var music = BorrowedSongs.Music;
        music.Use(music.Resources.First(choice => choice.id == Id));
        Server.Faults.Set("/packs", Fault.Silent);
        Play("pay-the-crow");
        Wait(() => WayOut is not null);
        WayOut!.Press();
        Wait(() => Scenes.Active == "Game");
        Assert.Equal(Encore.Pack, music.MissingPack);
    }

    [Fact]
    public void Borrowed_music_is_not_downloaded_for_story_songs()
    {
        Refresh();
        var music = BorrowedSongs.Music;
        music.Use(music.Resources.First(choice => choice.id == Id));
        Server.Faults.Set("/packs", Fault.Gone);
        var menu = OpenList();
        // The story uses its own music
        menu.Run(menu.PlaySongTask(new(Level.GetSong("pay-the-crow")!, GameMode.StoryMode), changeScene: true));
        Wait(() => Scenes.Active == "Game");
        Assert.Equal(Encore.Pack, music.MissingPack);
    }

    [Fact]
    public void Borrowed_music_is_downloaded_for_the_difficulty_being_played()
    {
        Refresh();
        Fetch(Encore.Pack);
        Level.gameDifficultMode = Difficulty.hard;
        var music = BorrowedSongs.Music;
        music.Use(music.Resources.First(choice => choice.id == Id));
        Play("pay-the-crow");
        Wait(() => Scenes.Active == "Game");
        Assert.Equal((Id, true), (GameController.THIS!.Setup.Music.id, Encore.IsOnDevice));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_catalogue_received_during_a_song_is_applied_in_the_next_menu()
    {
        var played = Level.GetSong("wingbeat")!;
        Level.StartGame(new(played, GameMode.FreePlay));
        const string response = """{ "listSong": [{ "id": "other", "fileId": "wingbeat", "weekId": "w1" }] }""";
        SetResponse("/songs", response);
        Wait<bool>(done => SongDataLoaderController.Refresh(() => done(true)));
        Level.AddScore(Level.Choice, 100, postToLeaderboard: false);
        Assert.Equal(100, PlayerDataStore.GetHighScore(GameMode.FreePlay, "wingbeat"));
        Assert.Equal(0, PlayerDataStore.GetHighScore(GameMode.FreePlay, "other"));
        // The song lists don't show the new songs yet
        Assert.Equal((true, false), (PlayerDataStore.HasNewSongs, Level.ConsumeNewSongsFlag()));
        Level.RefreshListSong();
        Assert.Equal("other", Assert.Single(Level.listSong).id);
        Assert.Equal((true, false), (Level.ConsumeNewSongsFlag(), Level.ConsumeNewSongsFlag()));
    }

    [Fact]
    public void A_downloaded_catalogue_without_an_update_address_can_still_be_refreshed()
    {
        (Level.defaultSongData.cloudSongDataUrl, GameConfig.SONG_DATA_URL) = (GameConfig.SONG_DATA_URL, "");
        for (var times = 1; times <= 2; times++)
        {
            Refresh();
            PlayerDataStore.SongDataCachedDate.Reset(); // as if some days had passed
            Assert.Equal(times, Server.Data.Find<string>("select address from requests where address = '/songs'").Count);
        }
    }

    [Fact]
    public void Oversized_catalogues_are_rejected()
    {
        GameConfig.SONG_DATA_URL = FileOnServer("songs", new byte[SongData.MaxBytes + 1]);
        Refresh();
        Assert.Contains(Errors, line => line.Contains("isn't read"));
        FileStore.WriteBytes(SongData.ResourceCachedSongDataAssetPath, new byte[SongData.MaxBytes + 1]);
        Assert.Null(SongData.LoadCached());
        Assert.False(FileStore.Exists(SongData.ResourceCachedSongDataAssetPath));
    }

    [Fact]
    public void Ad_entries_in_the_catalogue_need_only_an_id_and_a_link()
    {
        GameConfig.SONG_DATA_ADS_URL = FileOnServer("adverts", """
            { "listSong": [{ "id": "more", "isIncludeInBuild": false, "songAdsUrl": "https://example.org" }] }
            """u8.ToArray());
        Refresh();
        Wait(() => Level.songDataAds.listSong is [{ id: "more" }]);
    }

    static Button? WayOut => SceneLoading.Instance.Node.Find<Button>();

    static void Play(string song)
    {
        OpenList();
        Press(song);
    }

    static SceneController OpenList()
    {
        Scenes.Load("LevelSelect2");
        Wait(() => Scenes.Active == "LevelSelect2");
        return Scenes.Root.Find<SceneController>()!;
    }

    static void Press(string song)
    {
        var list = Scenes.Root.Find<ListSongController>()!;
        list.ShowSong(song);
        Frame();
        Scenes.FindAll<SongUI>().First(cell => cell.State!.Song.id == song).Play();
    }
}
