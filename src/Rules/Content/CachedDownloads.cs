using Hitline.Base;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Everything that was downloaded and can be downloaded again.</summary>
public static class CachedDownloads
{
    /// <summary>Deletes all cached downloads, without stopping at errors. Returns false if anything is left.</summary>
    public static bool Clear()
    {
        return TryAll(
            LevelController.ins.ClearAllCachedSongAssets,
            PlayerDataStore.SongDataCachedDate.Reset,
            PlayerDataStore.SongDataAdsCachedDate.Reset,
            () => FileStore.DeleteFolder(Folder.Songs), // includes songs that have left the catalogue
            WardrobeDownloads.Clear,
            PlayerDataStore.Banners.Reset,
            () => FileStore.DeleteFolder(Folder.Banners));
    }

    /// <summary>Runs all steps, even after one has failed. Returns false if any did.</summary>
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
