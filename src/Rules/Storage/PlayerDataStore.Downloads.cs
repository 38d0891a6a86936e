using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

// Dates of downloaded catalogues and files, to the minute.
public static partial class PlayerDataStore
{
    public static readonly Saved<DateTime?> SongDataCachedDate = new("CachedSongDataKey");
    public static readonly Saved<DateTime?> SongDataAdsCachedDate = new("CachedSongDataAdsKey");

    /// <summary>Version of the game that downloaded the catalogue. Another one may ship songs that the catalogue lacks.</summary>
    public static readonly Saved<string> SongDataVersion = new("SongDataVersion");

    /// <summary>Addresses from which the catalogues were downloaded.</summary>
    public static readonly Saved<string>
        SongDataUrlDownloaded = new("SongDataUrlDownloaded"),
        SongDataAdsUrlDownloaded = new("SongDataAdsUrlDownloaded");

    /// <summary>The last list from the banner service, as JSON.</summary>
    public static readonly Saved<string> Banners = new("AdsBannersCacheKey");

    /// <summary>Date at which a song's files were downloaded. Files without a date came with the game and never expire.</summary>
    public static Saved<DateTime?> SongAssetDate(string songId) => new("SongAssetKey_" + songId);

    /// <summary>Address from which the pack in a folder was downloaded.</summary>
    public static Saved<string> PackUrl(string folder) => new("PackUrl_" + folder);

    /// <summary>Whether a download is so old that it must be deleted.</summary>
    public static bool IsSongAssetExpired(string songId) =>
        SongAssetDate(songId).Value is { } date && (Clock.Now - date).TotalHours > GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA;

    /// <summary>Whether a pack of a character or look is so old that the server may have a newer version.</summary>
    public static bool IsPackOld(string id) =>
        SongAssetDate(id).Value is { } date && IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    /// <summary>Date (UTC) at which a cached file was downloaded, by its address.</summary>
    public static Saved<DateTime?> CachedAssetDate(string url) =>
        new("CachedAssetDataKey/" + TextFormat.RemoveUnsafeKeyChars(url));

    public static bool IsCachedAssetExpired(string url, int hours) =>
        CachedAssetDate(url).Value is not { } date || IsStale(Clock.UtcNow - date, hours);

    /// <summary>Whether the song catalogue must be downloaded again. One without a date always must.</summary>
    public static bool IsSongDataExpired() =>
        !IsSongDataOfThisVersion()
        || SongDataCachedDate.Value is not { } date
        || IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    public static bool IsSongDataOfThisVersion() => SongDataVersion == GameConfig.GAME_VERSION_STR;

    public static bool IsSongDataAdsExpired() =>
        SongDataAdsCachedDate.Value is not { } date || IsStale(Clock.Now - date, GameConfig.NUM_HOUR_EXPIRE_SONGDATA_ADS);

    /// <summary>Whether a download is too old, or dated in the future because the clock was ahead.</summary>
    static bool IsStale(TimeSpan age, int hours) => age.Duration().TotalHours > hours;
}
