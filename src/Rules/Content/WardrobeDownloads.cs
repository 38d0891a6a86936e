using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Brings the lists of characters and looks up to date, where the settings name a server for them.</summary>
public static class WardrobeDownloads
{
    const string ListPrefix = "list-";

    static IEnumerable<Pack> Lists => new (string Url, string Name)[]
    {
        (GameConfig.CHARACTER_CLOUD_URL, "characters"), (GameConfig.NOTE_CLOUD_URL, "notes"), (GameConfig.HEALTHBAR_CLOUD_URL, "health-bars"),
        (GameConfig.TOUCH_EFFECT_CLOUD_URL, "touch-effects"), (GameConfig.COMBO_TEXT_EFFECT_CLOUD_URL, "combo-texts"),
        (GameConfig.COUNT_DOWN_START_GAME_CLOUD_URL, "count-downs"),
    }.Where(list => list.Url.Length > 0).Select(list => new Pack(CharacterResourceCollection.Online, list.Url, $"{Folder.Wardrobe}/{ListPrefix}{list.Name}"));

    static IEnumerable<CharacterResourceCollection> Kinds => [.. SelectedCharacterResource.Instance.All, .. SelectedCosmetics.Instance.All];

    /// <summary>Asks for what the player has chosen and isn't here, as after all downloads were cleared. Until it comes, the usual one stands in.</summary>
    public static void FetchMissing() => Fetch(kind => kind.Missing);

    /// <summary>A pack has come: it may be another list, or bring the name of a character.</summary>
    internal static void Forget()
    {
        foreach (var kind in Kinds) kind.Forget();
    }

    /// <summary>Deletes what can come again. Without the lists nobody would know what the player has chosen.</summary>
    internal static void Clear()
    {
        foreach (var name in Folder.Data.Folders(Folder.Wardrobe).Select(folder => Path.GetFileName(folder.Root)))
            if (!name.StartsWith(ListPrefix, StringComparison.Ordinal)) FileStore.DeleteFolder($"{Folder.Wardrobe}/{name}");
    }

    /// <summary>
    /// Lists of the last days will do, and older ones where no newer can be had. What the player has chosen follows; the
    /// old one is shown until a newer is here.
    /// </summary>
    public static void Refresh(Action onOver)
    {
        var old = Lists.Where(pack => !pack.IsNewest || PlayerDataStore.IsCachedAssetExpired(pack.Url, GameConfig.NUM_HOUR_EXPIRE_SONGDATA)).ToList();
        var left = old.Count;
        if (left == 0) Finish();
        foreach (var pack in old)
            FileDownloader.Download(pack, () =>
            {
                PlayerDataStore.CachedAssetDate(pack.Url).Value = Clock.UtcNow;
                End();
            }, _ => End());

        void End()
        {
            if (--left == 0) Finish();
        }

        void Finish()
        {
            Fetch(kind => kind.Missing ?? kind.Old);
            onOver();
        }
    }

    static void Fetch(Func<CharacterResourceCollection, Pack?> wanted)
    {
        foreach (var pack in Kinds.Select(wanted).OfType<Pack>().Distinct()) DownloadManager.Download(pack, static _ => { });
    }
}
