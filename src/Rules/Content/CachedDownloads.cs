using Hitline.Base;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>What has been fetched from outside and can be fetched again.</summary>
public static class CachedDownloads
{
    /// <summary>Deletes all of it, going on past what can't be deleted. False when something is left.</summary>
    public static bool Clear()
    {
        return TryAll(
            LevelController.ins.ClearAllCachedSongAssets,
            PlayerDataStore.SongDataCachedDate.Forget,
            PlayerDataStore.SongDataAdsCachedDate.Forget,
            () => FileStore.DeleteFolder(Folder.Songs), // also of songs that have left the catalogue
            WardrobeDownloads.Clear,
            PlayerDataStore.Banners.Forget,
            () => FileStore.DeleteFolder(Folder.Banners));
    }

    /// <summary>Takes every step, also past those that fail. False when one did.</summary>
    public static bool TryAll(params ReadOnlySpan<Action> steps)
    {
        var isClean = true;
        foreach (var step in steps)
        {
            try
            {
                step();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Some downloads can't be deleted: {error.Message}");
                isClean = false;
            }
        }
        return isClean;
    }
}
