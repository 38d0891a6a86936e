using Hitline.Base;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Fetches one thing at a time into the player's folder. No switch holds it back; whoever asks decides.</summary>
public static class FileDownloader
{
    const long MostBytes = 256 << 20;
    const string NotWritten = "It can't be written.";

    /// <summary>Afterwards the whole new file lies there, or still the old one. The transfer tells how far it is; none when nothing is sent.</summary>
    /// <param name="onSuccess">Is told whether the file was there before.</param>
    /// <param name="allowToCache">A file that is there will do, however old.</param>
    public static Transfer? Download(string fileUrl, string localFilePath, Action<bool> onSuccess, Action? onFailed = null, bool allowToCache = true)
    {
        if (allowToCache && FileStore.Exists(localFilePath))
        {
            onSuccess(true);
            return null;
        }
        return Fetch(fileUrl, localFilePath, data =>
        {
            Keep(data, localFilePath);
            return false;
        }, onSuccess, onFailed);
    }

    /// <summary>The same for a pack, which has to be whole and sound.</summary>
    public static Transfer Download(Pack pack, Action onSuccess, Action? onFailed = null) => Fetch(pack.Url, pack.Place, data =>
    {
        if (!FileStore.WriteFolder(pack.Place, PackFile.Open(data, pack.Id))) throw new FormatException(NotWritten);
        return true;
    }, _ =>
    {
        PlayerDataStore.SongAssetDate(pack.Id).Value = Clock.Now;
        onSuccess();
    }, onFailed);

    /// <param name="what">Names it in the log.</param>
    /// <param name="keep">Checks and stores what has come, away from the frame's thread. What it throws is a failure.</param>
    public static Transfer Fetch<T>(string url, string what, Func<byte[], T> keep, Action<T> onSuccess, Action? onFailed = null)
    {
        var start = Clock.Seconds;
        return Web.Send(WebRequestHelper.Get(url) with { MostBytes = MostBytes }, answer =>
        {
            if (answer.Data.Length == 0) throw new FormatException("Empty downloaded file!");
            return (Kept: keep(answer.Data), Size: answer.Data.Length);
        }, outcome =>
        {
            AnalyticsEvents.OnDesignEvent($"DownloadSongTime:{outcome.Size >> 20}MB", (int)(Clock.Seconds - start));
            onSuccess(outcome.Kept);
        }, fault =>
        {
            Log.Error($"'{what}' isn't downloaded: {fault}");
            onFailed?.Invoke();
        });
    }

    public static void Keep(byte[] data, string path)
    {
        if (FileStore.WriteBytes(path, data).Length == 0) throw new FormatException(NotWritten);
    }
}
