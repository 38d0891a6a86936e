using Hitline.Base;
using Hitline.Rules.Content;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

public sealed class DownloadTests : OnlineTest
{
    static readonly byte[] song = [1, 2, 3], newSong = [4, 5];

    static string Fetch(string url, string path, bool allowToCache) => Wait<string>(done =>
        FileDownloader.Download(url, path, wasThere => done(wasThere ? "was there" : "new"), () => done("failed"), allowToCache));

    static string Fetch(string url) => Wait<string>(done => FileDownloaderClient.Download(url, done, () => done("failed")));

    static string[] FilesOfPlayer() =>
        [.. Directory.GetFiles(Folder.Data.Root, "*", SearchOption.AllDirectories).Select(Path.GetFileName).Where(name => !name!.StartsWith("preferences"))!];

    [Fact]
    public void A_file_is_fetched_once_and_anew_when_asked_for()
    {
        var url = FileOnServer("song", song);
        Assert.Equal("new", Fetch(url, "bundles/song", allowToCache: true));
        FileOnServer("song", newSong);
        Assert.Equal("was there", Fetch(url, "bundles/song", allowToCache: true));
        Assert.Equal(song, FileStore.ReadBytes("bundles/song"));
        Assert.Equal("new", Fetch(url, "bundles/song", allowToCache: false));
        Assert.Equal(newSong, FileStore.ReadBytes("bundles/song"));
        Assert.Contains("Info: event DownloadSongTime:0MB 0", Lines);
    }

    [Fact]
    public void The_same_file_can_be_fetched_twice_at_once()
    {
        var url = FileOnServer("song", new byte[1 << 20]);
        var done = 0;
        for (var i = 0; i < 8; i++) FileDownloader.Download(url, "bundles/song", _ => done++, allowToCache: false);
        Wait(() => done == 8);
        Assert.Equal(["song"], FilesOfPlayer());
    }

    [Theory]
    [InlineData(Fault.Half)]
    [InlineData(Fault.Empty)]
    [InlineData(Fault.Broken)]
    [InlineData(Fault.Elsewhere)]
    public void A_failed_download_leaves_the_old_file_and_nothing_else(Fault fault)
    {
        var url = FileOnServer("song", song);
        Fetch(url, "bundles/song", allowToCache: false);
        Server.Faults.Set("/files", fault);
        Assert.Equal("failed", Fetch(url, "bundles/song", allowToCache: false));
        Assert.Equal(song, FileStore.ReadBytes("bundles/song"));
        Assert.Equal(["song"], FilesOfPlayer());
    }

    [Fact]
    public void What_can_t_be_written_counts_as_failed_and_gets_no_date()
    {
        var url = FileOnServer("song", song);
        Folder.Data.Write(FileDownloaderClient.CacheFolder, []); // where the folder should be
        Assert.Equal("failed", Fetch(url));
        Assert.Null(PlayerDataStore.CachedAssetDate(url).Value);
        Assert.Equal("failed", Fetch(url, "../song", allowToCache: false));
    }

    [Fact]
    public void Cached_files_are_fetched_again_when_they_are_old()
    {
        var url = FileOnServer("pack", song);
        var file = Fetch(url);
        Assert.Equal((true, file), (FileDownloaderClient.IsCached(url), FileDownloaderClient.LoadFromCache(url)));
        Server.Faults.Set("/files", Fault.Gone);
        Assert.Equal(file, Fetch(url));

        PlayerDataStore.CachedAssetDate(url).Value = Clock.UtcNow.AddHours(-49);
        Assert.Equal((null, file), (FileDownloaderClient.LoadFromCache(url), FileDownloaderClient.LoadFromCache(url, ignoreCacheExpired: true)));
        Assert.Equal("failed", Fetch(url));
        Server.Faults.Clear();
        FileOnServer("pack", newSong);
        Assert.Equal(newSong, FileStore.ReadBytes(Fetch(url)));

        Assert.True(FileDownloaderClient.DeleteCachedFile(url));
        Assert.False(FileDownloaderClient.DeleteCachedFile(url) || FileDownloaderClient.IsCached(url));
    }

    [Theory]
    [InlineData("/preferences.txt")]
    [InlineData("/../preferences.txt")]
    [InlineData("/..%2fpreferences.txt")]
    [InlineData("/")]
    [InlineData("/C:/windows")]
    public void No_address_leads_to_a_file_of_the_game(string path)
    {
        Folder.Data.Write("preferences.txt", song);
        Server.Data.Run("insert into answers values ('/preferences.txt', 200, 'broken')");
        Fetch(Server.Address + path);
        FileDownloaderClient.DeleteCachedFile(Server.Address + path);
        Assert.Equal(song, FileStore.ReadBytes("preferences.txt"));
    }
}
