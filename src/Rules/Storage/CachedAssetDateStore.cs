using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

/// <summary>When each downloaded file was put into the cache (UTC, to the minute), by the address it came from.</summary>
public sealed class CachedAssetDateStore : StorageService
{
    public bool IsExpired(string url) => IsExpired(url, GameConfig.NUM_HOUR_EXPIRE_SONGDATA);

    public bool IsExpired(string url, int maxAgeHours) =>
        DateText.Read(GetValue(Key(url), "")) is not { } date || (Clock.UtcNow - date).TotalHours > maxAgeHours;

    public void SetCachedDate(DateTime date, string url) => SetValue(Key(url), DateText.Write(date, DateText.Minute));

    static string Key(string url) => "CachedAssetDataKey/" + TextFormat.RemoveUnsafeKeyChars(url);
}
