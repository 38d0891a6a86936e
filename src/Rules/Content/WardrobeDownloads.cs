using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Brings the lists of characters and looks up to date, where the settings name a server for them.</summary>
public static class WardrobeDownloads
{
    static IEnumerable<Pack> Lists => new (string Url, string Name)[]
    {
        (GameConfig.CHARACTER_CLOUD_URL, "characters"), (GameConfig.NOTE_CLOUD_URL, "notes"), (GameConfig.HEALTHBAR_CLOUD_URL, "health-bars"),
        (GameConfig.TOUCH_EFFECT_CLOUD_URL, "touch-effects"), (GameConfig.COMBO_TEXT_EFFECT_CLOUD_URL, "combo-texts"),
        (GameConfig.COUNT_DOWN_START_GAME_CLOUD_URL, "count-downs"),
    }.Where(list => list.Url.Length > 0).Select(list => new Pack(CharacterResourceCollection.Online, list.Url, $"{Folder.Wardrobe}/list-{list.Name}"));

    static IEnumerable<CharacterResourceCollection> Kinds =>
        [.. SelectedCharacterResource.Instance.All, .. SelectedCosmetics.Instance.All, BorrowedSongs.Stages, BorrowedSongs.Music];

    /// <summary>What the player has chosen and isn't here, as after all downloads were cleared.</summary>
    public static List<Pack> Missing => [.. Kinds.Select(kind => kind.Missing).OfType<Pack>()];

    /// <summary>Lists of the last days will do, and older ones where no newer can be had.</summary>
    public static void Refresh(Action onOver)
    {
        var old = Lists.Where(pack => !pack.IsNewest || PlayerDataStore.IsCachedAssetExpired(pack.Url, GameConfig.NUM_HOUR_EXPIRE_SONGDATA)).ToList();
        var left = old.Count;
        if (left == 0) onOver();
        foreach (var pack in old)
            FileDownloader.Download(pack, () =>
            {
                PlayerDataStore.CachedAssetDate(pack.Url).Value = Clock.UtcNow;
                End();
            }, _ => End());

        void End()
        {
            if (--left > 0) return;
            foreach (var kind in Kinds) kind.Forget();
            onOver();
        }
    }
}
