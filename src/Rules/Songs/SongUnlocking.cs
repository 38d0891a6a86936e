using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>Unlocks songs that the player pays for with ads or coins.</summary>
public static class SongUnlocking
{
    /// <summary>Counts a watched ad. Returns true if it was the last one that the song needed.</summary>
    public static bool CountAd(GameMode mode, Song song)
    {
        var count = PlayerDataStore.GetSongAdsCount(mode, song.StorageId(mode)) + 1;
        var isLast = count >= song.AdsPrice;
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.SetSongAdsCount(mode, song.StorageId(mode), count);
            if (isLast) Unlock(mode, song);
        });
        AnalyticsEvents.OnDesignEvent("FreePlay:WatchAds:" + song.id);
        return isLast;
    }

    /// <summary>Unlocks all options of an unlocked song, after the player has watched an ad for them.</summary>
    public static void OpenOptions(GameMode mode, Song song) => Prefs.RunTransaction(() =>
    {
        PlayerDataStore.SetSongAdsCount(mode, song.id, PlayerDataStore.GetSongAdsCount(mode, song.id) + 1);
        PlayerDataStore.IsSongOptionUnlocked(mode, song.id).Value = true;
    });

    public static bool CanPay(Song song) => PlayerDataStore.GetCoin() >= song.GetUnlockCoinPrice();

    /// <summary>Buys a locked song with coins. Returns false if the player has too few.</summary>
    public static bool BuyWithCoins(GameMode mode, Song song)
    {
        if (song.IsUnlocked(mode)) return true;
        if (!CanPay(song)) return false;
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.SubtractCoin(song.GetUnlockCoinPrice());
            Unlock(mode, song);
        });
        return true;
    }

    static void Unlock(GameMode mode, Song song)
    {
        var isNews = Mode.FindUnlockedIn(song) is null;
        PlayerDataStore.SetSongUnlocked(mode, song.StorageId(mode));
        PlayerDataStore.SongsUnlocked.Value++;
        if (!isNews) return;
        var last = PlayerDataStore.LastSongsUnlocked;
        var ids = last.Value.Split(',', StringSplitOptions.RemoveEmptyEntries).Append(song.id);
        last.Value = string.Join(',', ids.TakeLast(GameConfig.NUMBER_SONG_LAST_UNLOCK));
    }
}
