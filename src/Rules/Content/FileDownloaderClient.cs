using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>
/// Keeps downloaded files for a while, each by its address. They have a folder of their own, so that no address leads to
/// a file of the game. Those that differ only in host or query share a file, but not its date.
/// </summary>
public static class FileDownloaderClient
{
    public const string CacheFolder = "Downloads";

    /// <param name="onSuccess">Is given the file's place in the player's folder.</param>
    public static Transfer? Download(string fileUrl, Action<string> onSuccess, Action? onFailed = null)
    {
        if (LocalFile(fileUrl) is not { } file)
        {
            Log.Error($"'{fileUrl}' names no file that can be downloaded");
            onFailed?.Invoke();
            return null;
        }
        return FileDownloader.Download(fileUrl, file, wasThere =>
        {
            if (!wasThere) PlayerDataStore.CachedAssetDate(fileUrl).Value = Clock.UtcNow;
            onSuccess(file);
        }, onFailed, allowToCache: IsCached(fileUrl));
    }

    /// <summary>The file's place in the player's folder; none when it is missing or too old.</summary>
    public static string? LoadFromCache(string fileUrl, bool ignoreCacheExpired = false) =>
        LocalFile(fileUrl) is { } file && FileStore.Exists(file) && (ignoreCacheExpired || !IsExpired(fileUrl)) ? file : null;

    public static bool IsCached(string fileUrl) => LoadFromCache(fileUrl) is not null;

    /// <summary>False when there is nothing to delete, or it can't be.</summary>
    public static bool DeleteCachedFile(string fileUrl)
    {
        if (fileUrl.Length == 0) return true;
        return LocalFile(fileUrl) is { } file && FileStore.Exists(file) && CachedDownloads.TryAll(() => FileStore.DeleteFile(file));
    }

    static bool IsExpired(string fileUrl) => PlayerDataStore.IsCachedAssetExpired(fileUrl, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    static string? LocalFile(string fileUrl) =>
        Uri.TryCreate(fileUrl, UriKind.Absolute, out var address) && !address.IsFile && !address.AbsolutePath.EndsWith('/')
            && CacheFolder + address.AbsolutePath is var file && Folder.Data.PathOf(file) is not null ? file : null;
}
