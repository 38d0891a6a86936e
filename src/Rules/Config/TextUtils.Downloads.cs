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
            var path = $"{folder}/{Unsafe().Replace(address.Host, "")}{Unsafe().Replace(address.AbsolutePath + address.Query.Replace("/", ""), "").Replace(".", "")}";
            if (Folder.Data.PathOf(path) is not null) return path;
        }
        Log.Error($"A download can't be cached in '{folder}', as its address is invalid"); // the address isn't logged, as it may contain a key
        return "";
    }

    [GeneratedRegex(@"[@$%^*&'()<>#?:\s]")]
    private static partial Regex Unsafe();
}
