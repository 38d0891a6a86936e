using Hitline.Base;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Packs that players have asked for ahead of use. They come one after another.</summary>
public static class DownloadManager
{
    static readonly List<(Pack Pack, bool IsRenewal, Action<string?> OnEnded)> queue = [];
    static Transfer? current;

    /// <summary>Whoever asks for a pack that is already on its way isn't told of its end.</summary>
    /// <param name="onEnded">Is told why it hasn't come, or nothing when it has.</param>
    public static void Download(Pack pack, Action<string?> onEnded)
    {
        if (ProgressOf(pack) is not null) return;
        queue.Add((pack, pack.IsNewest, onEnded));
        if (queue.Count == 1) StartNext();
    }

    /// <summary>How much of a pack is here, 0 to 1; none when it isn't on its way.</summary>
    public static float? ProgressOf(Pack pack) =>
        queue.FindIndex(awaited => awaited.Pack == pack) switch { < 0 => null, 0 => current?.Progress ?? 0, _ => 0 };

    /// <summary>It is the pack that comes now; others wait for it.</summary>
    public static bool IsFetching(Pack pack) => queue is [var first, ..] && first.Pack == pack;

    public static void Reset() => queue.Clear();

    static void StartNext()
    {
        var (pack, isRenewal, onEnded) = queue[0];
        if (pack.IsNewest && !isRenewal) End(null); // somebody couldn't wait for its turn
        else current = FileDownloader.Download(pack, () => End(null), End);

        void End(string? trouble)
        {
            queue.RemoveAt(0);
            if (queue.Count > 0) StartNext();
            onEnded(trouble);
        }
    }
}
