using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// When catalogues and files were downloaded, to the minute.
public static partial class PlayerDataStore
{
    public static readonly Saved<DateTime?> SongDataCachedDate = new("CachedSongDataKey");
    public static readonly Saved<DateTime?> SongDataAdsCachedDate = new("CachedSongDataAdsKey");

    /// <summary>The version of the game that fetched the songs. Another one may ship songs which that catalogue lacks.</summary>
    public static readonly Saved<string> SongDataVersion = new("SongDataVersion");

    /// <summary>Where they came from.</summary>
    public static readonly Saved<string> SongDataUrlDownloaded = new("SongDataUrlDownloaded"), SongDataAdsUrlDownloaded = new("SongDataAdsUrlDownloaded");

    /// <summary>The banners that the service had last, as JSON.</summary>
    public static readonly Saved<string> Banners = new("AdsBannersCacheKey");

    /// <summary>Files without a date came with the game and stay.</summary>
    public static Saved<DateTime?> SongAssetDate(string songId) => new("SongAssetKey_" + songId);

    /// <summary>Where the pack in a folder came from.</summary>
    public static Saved<string> PackUrl(string place) => new("PackUrl_" + place);

    /// <summary>The download is so old that it is to be deleted.</summary>
    public static bool IsSongAssetExpired(string songId) =>
        SongAssetDate(songId).Value is { } date && (Clock.Now - date).TotalHours > GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA;

    /// <summary>The pack of a character or look may have been mended since.</summary>
    public static bool IsPackOld(string id) => SongAssetDate(id).Value is { } date && IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    /// <summary>When a file of the cache came (UTC), by the address it came from.</summary>
    public static Saved<DateTime?> CachedAssetDate(string url) => new("CachedAssetDataKey/" + TextFormat.RemoveUnsafeKeyChars(url));

    public static bool IsCachedAssetExpired(string url, int hours) =>
        CachedAssetDate(url).Value is not { } date || IsStale(Clock.UtcNow - date, hours);

    /// <summary>A catalogue without a date is to be fetched.</summary>
    public static bool IsSongDataExpired() => !IsSongDataOfThisVersion()
        || SongDataCachedDate.Value is not { } date || IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    public static bool IsSongDataOfThisVersion() => SongDataVersion == GameConfig.GAME_VERSION_STR;

    public static bool IsSongDataAdsExpired() =>
        SongDataAdsCachedDate.Value is not { } date || IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA_ADS);

    /// <summary>Or it came while the clock was as far ahead.</summary>
    static bool IsStale(TimeSpan age, int hours) => age.Duration().TotalHours > hours;
}
