using Hitline.Base;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Downloads the packs that players have requested in advance, one after another.</summary>
public static class DownloadManager
{
    static readonly List<(Pack Pack, bool IsRenewal, Action<string?> OnEnded)> queue = [];
    static Transfer? current;

    /// <summary>Queues a pack. If it is queued already, nothing happens and <paramref name="onEnded"/> is never called.</summary>
    /// <param name="onEnded">Receives the reason if the download failed, or null if it succeeded.</param>
    public static void Download(Pack pack, Action<string?> onEnded)
    {
        if (ProgressOf(pack) is not null) return;
        queue.Add((pack, pack.IsUpToDate, onEnded));
        if (queue.Count == 1) StartNext();
    }

    /// <summary>Returns the progress of a download from 0 to 1; null if the pack isn't queued.</summary>
    public static float? ProgressOf(Pack pack)
    {
        var index = queue.FindIndex(awaited => awaited.Pack == pack);
        if (index < 0) return null;
        return index == 0 && current is not null ? current.Progress : 0;
    }

    /// <summary>Whether the pack is being downloaded right now; false while it waits in the queue.</summary>
    public static bool IsFetching(Pack pack) => queue.Count > 0 && queue[0].Pack == pack;

    public static void Reset() => queue.Clear();

    static void StartNext()
    {
        var (pack, isRenewal, onEnded) = queue[0];
        if (pack.IsUpToDate && !isRenewal) End(null); // it was downloaded in another way while it was waiting
        else current = FileDownloader.Download(pack, () => End(null), End);

        void End(string? failure)
        {
            queue.RemoveAt(0);
            if (queue.Count > 0) StartNext();
            onEnded(failure);
        }
    }
}
