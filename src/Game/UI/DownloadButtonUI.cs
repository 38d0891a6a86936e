using Hitline.Engine;
using Hitline.Rules.Content;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>Downloads packs before they are needed, and shows the progress. Hidden if there is nothing to download.</summary>
public sealed class DownloadButtonUI : Component
{
    readonly List<Pack> packs = [];
    Node icon = null!;
    Label percent = null!;

    /// <summary>Called when all downloads have ended, successfully or not.</summary>
    public Action? Ended { get; set; }

    public static DownloadButtonUI Build(Node parent)
    {
        var download = new DownloadButtonUI();
        var button = parent.IconButton("download", "dusk", 84, download.Download);
        button.Node.WithTooltip("Download").Add(download);
        download.icon = button.Content!.Child("download")!;
        download.percent = button.Content!.Text("percent", 26, Theme.Cream, Align.Center);
        download.percent.Node.Stretch();
        button.Node.Active = false;
        return download;
    }

    /// <summary>Offers the packs that are missing or outdated.</summary>
    public void Show(params IEnumerable<Pack> wanted)
    {
        packs.Clear();
        packs.AddRange(wanted.Where(pack => pack is { Url.Length: > 0, IsUpToDate: false }));
        Node.Active = packs.Count > 0;
        ShowProgress();
    }

    /// <summary>Starts the downloads, like a press on the button.</summary>
    public void Download()
    {
        foreach (var pack in packs)
            DownloadManager.Download(pack, failure => ShowOutcome(failure ?? "Downloaded successfully"));
        ShowProgress();
    }

    // A toast would cover the notes of a song that has started meanwhile. The song list shows the result, too
    static void ShowOutcome(string outcome)
    {
        if (!Mode.IsRunScene(Scenes.Active)) ToastManager.Show(outcome);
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
        if (!isUnderWay) return;
        var progress = packs.Average(pack => DownloadManager.ProgressOf(pack) ?? (pack.IsUpToDate ? 1 : 0));
        percent.Text = Percent.Of(progress);
    }
}
