using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>
/// Fills an image with a picture from the web. Hidden if there is none. If several are requested, only the last one is shown.
/// </summary>
public sealed class ImageLoader : Component
{
    Transfer? transfer;
    (string Url, string File)? awaited;

    public Image rawImage = null!;

    /// <summary>Width of the image in screen pixels; the full screen width as long as the image has no layout.</summary>
    float ShownWidth
    {
        get
        {
            var width = Node.MakeArea().Width;
            return width > 0 ? width * (Node.FindAbove<Canvas>()?.ScaleFactor ?? 1) : Screen.Width;
        }
    }

    /// <param name="localFilePath">Where to cache the picture in the player's folder; empty for no cache.</param>
    /// <param name="cacheHours">Below 1, no cached picture is used. The number has no other effect.</param>
    public void LoadFromUrl(string imageUrl, string localFilePath, int cacheHours)
    {
        transfer?.Cancel();
        awaited = null;
        rawImage.Enabled = false;
        if (imageUrl.Length == 0)
        {
            Node.Active = false;
            return;
        }
        var isCacheValid = cacheHours >= 1
            && !PlayerDataStore.IsCachedAssetExpired(imageUrl, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);
        if (!isCacheValid || !LoadFromLocal(localFilePath)) DownloadImage(imageUrl, localFilePath);
    }

    public void SetBackgroundColor(Color color) => rawImage.Color = color;

    // Restarts a download that was cancelled when the image was hidden.
    protected override void OnShow()
    {
        if (transfer is null && awaited is { } missing) DownloadImage(missing.Url, missing.File);
    }

    protected override void OnHide()
    {
        transfer?.Cancel();
        transfer = null;
    }

    void DownloadImage(string imageUrl, string localFilePath)
    {
        awaited = (imageUrl, localFilePath);
        var width = ShownWidth;
        transfer = Web.Send(WebRequestHelper.Get(imageUrl), response =>
        {
            var picture = PixelTexture.Decode(response.Data).DownscaleFor(width);
            var isKept = localFilePath.Length > 0 && FileStore.WriteBytes(localFilePath, response.Data).Length > 0;
            return (Picture: picture, IsKept: isKept);
        }, loaded =>
        {
            awaited = null;
            if (loaded.IsKept) PlayerDataStore.CachedAssetDate(imageUrl).Value = Clock.UtcNow;
            Show(loaded.Picture);
        }, fault =>
        {
            awaited = null;
            Log.Error($"A picture can't be loaded: {fault}");
            Node.Active = false;
        });
    }

    /// <summary>Shows the cached picture. Returns false if there is none, or if it was damaged and has been deleted.</summary>
    bool LoadFromLocal(string localFilePath)
    {
        if (!FileStore.Exists(localFilePath)) return false;
        try
        {
            Show(PixelTexture.Decode(FileStore.ReadBytes(localFilePath)).DownscaleFor(ShownWidth));
            return true;
        }
        catch (Exception error) when (error is FormatException or IOException)
        {
            Log.Error($"{localFilePath} can't be shown and is downloaded again: {error.Message}");
            FileStore.DeleteFile(localFilePath);
            return false;
        }
    }

    void Show(PixelTexture picture)
    {
        rawImage.Sprite = new("web", picture, 0, 0, picture.Width, picture.Height);
        rawImage.Enabled = Node.Active = true;
    }
}
