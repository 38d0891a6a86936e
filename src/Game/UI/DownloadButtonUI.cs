using Hitline.Engine;
using Hitline.Rules.Content;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>Fetches packs ahead of use and shows how far that is. It hides where there is nothing to fetch.</summary>
public sealed class DownloadButtonUI : Component
{
    const float Size = 84;

    readonly List<Pack> packs = [];
    Node icon = null!;
    Label percent = null!;

    /// <summary>Nothing is under way any more.</summary>
    public Action? Ended { get; set; }

    public static DownloadButtonUI Place(Node parent)
    {
        var download = new DownloadButtonUI();
        var button = parent.IconButton("download", "dusk", Size, download.Download);
        button.Node.Named("Download").Add(download);
        download.icon = button.Content!.Child("download")!;
        download.percent = button.Content!.Line("percent", 26, Look.Cream, Align.Center);
        download.percent.Node.Stretch();
        button.Node.Active = false;
        return download;
    }

    /// <summary>Offers those that aren't here yet, and newer ones.</summary>
    public void Show(params IEnumerable<Pack> wanted)
    {
        packs.Clear();
        packs.AddRange(wanted.Where(pack => pack is { Url.Length: > 0, IsNewest: false }));
        Node.Active = packs.Count > 0;
        ShowProgress();
    }

    /// <summary>As if the player had pressed it.</summary>
    public void Download()
    {
        foreach (var pack in packs)
            DownloadManager.Download(pack, trouble => Tell(trouble ?? "Downloaded successfully"));
        ShowProgress();
    }

    // It would hide the notes of a song that has begun meanwhile; the list tells, too
    static void Tell(string outcome)
    {
        if (!Mode.IsRunScene(Scenes.Active)) ToastManager.Say(outcome);
    }

    protected override void OnFrame()
    {
        if (icon.Active) return;
        ShowProgress();
        if (!icon.Active) return;
        Show([.. packs]); // some may have failed
        Ended?.Invoke();
    }

    void ShowProgress()
    {
        var isUnderWay = packs.Exists(pack => DownloadManager.ProgressOf(pack) is not null);
        (icon.Active, percent.Node.Active) = (!isUnderWay, isUnderWay);
        if (isUnderWay) percent.Text = Percent.Of(packs.Average(pack => DownloadManager.ProgressOf(pack) ?? (pack.IsNewest ? 1 : 0)));
    }
}
