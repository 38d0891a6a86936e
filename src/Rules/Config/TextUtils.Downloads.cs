using System.Text.RegularExpressions;
using Hitline.Base;

namespace Hitline.Rules.Config;

public static partial class TextUtils
{
    /// <summary>Returns the path in the player's folder at which a download is cached; empty if it can't be cached.</summary>
    public static string GetLocalCachePath(string url, string folder)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Host.Length > 0)
        {
            var host = Unsafe().Replace(address.Host, "");
            var name = Unsafe().Replace(address.AbsolutePath + address.Query.Replace("/", ""), "").Replace(".", "");
            var path = $"{folder}/{host}{name}";
            if (Folder.Data.PathOf(path) is not null) return path;
        }
        // The address isn't logged, as it may contain a key
        Log.Error($"A download can't be cached in '{folder}', as its address is invalid");
        return "";
    }

    [GeneratedRegex(@"[@$%^*&'()<>#?:\s]")]
    private static partial Regex Unsafe();
}
