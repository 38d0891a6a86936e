using Hitline.Base;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Fetches things into the player's folder. No switch holds it back; whoever asks decides.</summary>
public static class FileDownloader
{
    const long MostBytes = 256 << 20;
    const string NotWritten = "It can't be written.";

    /// <summary>Why a pack hasn't come, in words for players.</summary>
    public const string NotReached = "Download failed",
        Refused = "This download can't be used, so nothing was changed. Please try again later.",
        NotSaved = "The download can't be saved. Is there room on the disk?";

    /// <summary>A pack is on this computer now, for the first time or anew.</summary>
    public static event Action<Pack>? PackCame;

    public static void Reset() => PackCame = null;

    /// <summary>Afterwards the whole new pack is there, or still the old one. The transfer tells how far it is.</summary>
    /// <param name="onFailed">Is told why.</param>
    public static Transfer Download(Pack pack, Action onSuccess, Action<string>? onFailed = null)
    {
        var trouble = NotReached;
        return Fetch(pack.Url, pack.Place, data =>
        {
            trouble = Refused;
            var files = PackFile.Open(data, pack.Id);
            trouble = NotSaved;
            return FileStore.WriteFolder(pack.Place, files) ? files : throw new FormatException(NotWritten);
        }, _ =>
        {
            PlayerDataStore.SongAssetDate(pack.Id).Value = Clock.Now;
            PlayerDataStore.PackUrl(pack.Place).Value = pack.Url;
            WardrobeDownloads.Forget();
            Listeners.Tell(ref PackCame, pack, pack.Id);
            onSuccess();
        }, () => onFailed?.Invoke(trouble));
    }

    /// <summary>Fetches a file of any kind.</summary>
    /// <param name="what">Names it in the log.</param>
    /// <param name="keep">Checks and stores what has come, away from the frame's thread. What it throws is a failure.</param>
    internal static Transfer Fetch<T>(string url, string what, Func<byte[], T> keep, Action<T> onSuccess, Action? onFailed = null, long mostBytes = MostBytes)
    {
        var start = Clock.Seconds;
        return Web.Send(WebRequestHelper.Get(url) with { MostBytes = mostBytes }, answer =>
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

    internal static void Keep(byte[] data, string path)
    {
        if (FileStore.WriteBytes(path, data).Length == 0) throw new FormatException(NotWritten);
    }
}
