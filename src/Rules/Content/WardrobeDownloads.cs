using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Updates the lists of characters and looks, if the settings name a server for them.</summary>
public static class WardrobeDownloads
{
    const string ListPrefix = "list-";

    static IEnumerable<Pack> Lists
    {
        get
        {
            (string Url, string Name)[] lists =
            [
                (GameConfig.CHARACTER_CLOUD_URL, "characters"),
                (GameConfig.NOTE_CLOUD_URL, "notes"),
                (GameConfig.HEALTHBAR_CLOUD_URL, "health-bars"),
                (GameConfig.TOUCH_EFFECT_CLOUD_URL, "touch-effects"),
                (GameConfig.COMBO_TEXT_EFFECT_CLOUD_URL, "combo-texts"),
                (GameConfig.COUNT_DOWN_START_GAME_CLOUD_URL, "count-downs"),
            ];
            foreach (var (url, name) in lists)
                if (url.Length > 0)
                    yield return new(CharacterResourceCollection.Online, url, $"{Folder.Wardrobe}/{ListPrefix}{name}");
        }
    }

    static IEnumerable<CharacterResourceCollection> Kinds =>
        [.. SelectedCharacterResource.Instance.All, .. SelectedCosmetics.Instance.All];

    /// <summary>
    /// Downloads what the player has chosen but is missing, as after clearing all downloads. Until then, the default is shown.
    /// </summary>
    public static void FetchMissing() => Fetch(kind => kind.MissingPack);

    /// <summary>Discards the cached lists, as a new pack may be a list or contain the name of a character.</summary>
    internal static void ReloadLists()
    {
        foreach (var kind in Kinds) kind.Reload();
    }

    /// <summary>
    /// Deletes downloads that can be repeated, except the lists: without them, the player's choices can't be found.
    /// </summary>
    internal static void Clear()
    {
        foreach (var folder in Folder.Data.Subfolders(Folder.Wardrobe))
        {
            var name = Path.GetFileName(folder.Root);
            if (!name.StartsWith(ListPrefix, StringComparison.Ordinal)) FileStore.DeleteFolder($"{Folder.Wardrobe}/{name}");
        }
    }

    /// <summary>
    /// Updates lists that are more than a few days old, or keeps them if that fails. Then downloads what the player has chosen if
    /// it is missing or old; an old version stays in use until the new one has arrived.
    /// </summary>
    public static void Refresh(Action onEnded)
    {
        var old = Lists.Where(IsOld).ToList();
        var left = old.Count;
        if (left == 0) Finish();
        foreach (var pack in old)
            FileDownloader.Download(pack, () =>
            {
                PlayerDataStore.CachedAssetDate(pack.Url).Value = Clock.UtcNow;
                End();
            }, _ => End());

        static bool IsOld(Pack pack) =>
            !pack.IsUpToDate || PlayerDataStore.IsCachedAssetExpired(pack.Url, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

        void End()
        {
            if (--left == 0) Finish();
        }

        void Finish()
        {
            Fetch(kind => kind.MissingPack ?? kind.OutdatedPack);
            onEnded();
        }
    }

    static void Fetch(Func<CharacterResourceCollection, Pack?> wanted)
    {
        foreach (var pack in Kinds.Select(wanted).OfType<Pack>().Distinct()) DownloadManager.Download(pack, static _ => { });
    }
}
