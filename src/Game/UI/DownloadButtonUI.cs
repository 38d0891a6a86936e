using Hitline.Engine;
using Hitline.Rules.Content;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>Fetches a pack ahead of use and shows how far that is. It hides where there is nothing to fetch.</summary>
public sealed class DownloadButtonUI : Component
{
    const float Size = 84;

    Node icon = null!;
    Label percent = null!;
    Pack? pack;

    /// <summary>The pack has come, or nothing can be had.</summary>
    public Action? Ended { get; set; }

    public static DownloadButtonUI Place(Node parent)
    {
        var download = new DownloadButtonUI();
        var button = parent.IconButton("download", "dusk", Size, download.Download);
        button.Node.Named("Download").Add(download);
        download.icon = button.Content!.Child("download")!;
        download.percent = button.Content!.Line("percent", 28, Look.Cream, Align.Center);
        download.percent.Node.Stretch();
        button.Node.Active = false;
        return download;
    }

    /// <param name="wanted">None for what needs no download.</param>
    public void Show(Pack? wanted)
    {
        pack = wanted is { Url.Length: > 0, IsHere: false } ? wanted : null;
        Node.Active = pack is not null;
        if (pack is not null) ShowProgress(DownloadManager.ProgressOf(pack));
    }

    void Download()
    {
        if (pack is null) return;
        DownloadManager.Download(pack, isHere => ToastManager.Say(isHere ? "Downloaded successfully" : "Download failed"));
        ShowProgress(0);
    }

    protected override void OnFrame()
    {
        if (pack is null || icon.Active) return;
        var progress = DownloadManager.ProgressOf(pack);
        ShowProgress(progress);
        if (progress is not null) return;
        Show(pack);
        Ended?.Invoke();
    }

    /// <param name="progress">None while nothing is under way.</param>
    void ShowProgress(float? progress)
    {
        (icon.Active, percent.Node.Active) = (progress is null, progress is not null);
        percent.Text = Percent.Of(progress ?? 0);
    }
}
