using Hitline.Base;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Fetches one file at a time into the player's folder. No switch holds it back; whoever asks decides.</summary>
public static class FileDownloader
{
    const long MostBytes = 256 << 20;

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
        var start = Clock.Seconds;
        return Web.Send(WebRequestHelper.Get(fileUrl) with { MostBytes = MostBytes }, answer => Keep(answer.Data, localFilePath), size =>
        {
            AnalyticsEvents.OnDesignEvent($"DownloadSongTime:{size >> 20}MB", (int)(Clock.Seconds - start));
            onSuccess(false);
        }, fault =>
        {
            Log.Error($"'{localFilePath}' isn't downloaded: {fault}");
            onFailed?.Invoke();
        });
    }

    static int Keep(byte[] data, string path)
    {
        if (data.Length == 0) throw new FormatException("Empty downloaded file!");
        return FileStore.WriteBytes(path, data).Length > 0 ? data.Length : throw new FormatException("It can't be written.");
    }
}
