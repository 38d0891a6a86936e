using Hitline.Base;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Downloads files into the player's folder. No setting prevents that; callers check the settings themselves.</summary>
public static class FileDownloader
{
    const long MaxBytes = 256 << 20;
    const string NotWritten = "It can't be written.";

    /// <summary>Reasons for a failed download, as shown to players.</summary>
    public const string NotReached = "Download failed",
        Refused = "This download can't be used, so nothing was changed. Please try again later.",
        NotSaved = "The download can't be saved. Is there room on the disk?";

    /// <summary>Raised when a pack was downloaded, for the first time or again.</summary>
    public static event Action<Pack>? PackDownloaded;

    public static void Reset() => PackDownloaded = null;

    /// <summary>
    /// Downloads a pack. If that fails, an older version of the pack stays complete. The returned transfer reports the progress.
    /// </summary>
    /// <param name="onFailed">Receives the reason.</param>
    public static Transfer Download(Pack pack, Action onSuccess, Action<string>? onFailed = null)
    {
        var failure = NotReached;
        return Fetch(
            pack.Url,
            pack.Path,
            store: data =>
            {
                failure = Refused;
                var files = PackFile.Open(data, pack.Id);
                failure = NotSaved;
                return FileStore.WriteFolder(pack.Path, files) ? files : throw new FormatException(NotWritten);
            },
            onSuccess: _ =>
            {
                PlayerDataStore.SongAssetDate(pack.Id).Value = Clock.Now;
                PlayerDataStore.PackUrl(pack.Path).Value = pack.Url;
                WardrobeDownloads.ReloadLists();
                Listeners.Raise(ref PackDownloaded, pack, pack.Id);
                onSuccess();
            },
            onFailed: () => onFailed?.Invoke(failure));
    }

    /// <summary>Downloads a file of any kind.</summary>
    /// <param name="what">Name of the file in the log.</param>
    /// <param name="store">Checks and stores the data on a background thread. The download fails if it throws.</param>
    internal static Transfer Fetch<T>(
        string url, string what, Func<byte[], T> store, Action<T> onSuccess, Action? onFailed = null, long maxBytes = MaxBytes)
    {
        var start = Clock.Seconds;
        return Web.Send(
            WebRequestHelper.Get(url) with { MaxBytes = maxBytes },
            read: response =>
            {
                if (response.Data.Length == 0) throw new FormatException("Empty downloaded file!");
                return (Kept: store(response.Data), Size: response.Data.Length);
            },
            onSuccess: outcome =>
            {
                AnalyticsEvents.OnDesignEvent($"DownloadSongTime:{outcome.Size >> 20}MB", (int)(Clock.Seconds - start));
                onSuccess(outcome.Kept);
            },
            onFailed: fault =>
            {
                Log.Error($"'{what}' can't be downloaded: {fault}");
                onFailed?.Invoke();
            });
    }

    internal static void Store(byte[] data, string path)
    {
        if (FileStore.WriteBytes(path, data).Length == 0) throw new FormatException(NotWritten);
    }
}
