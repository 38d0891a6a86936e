using System.Text.RegularExpressions;
using Hitline.Base;

namespace Hitline.Rules.Config;

public static partial class TextUtils
{
    /// <summary>Where the file of an address is cached inside the player's folder; empty when it can't be.</summary>
    public static string GetLocalCachePath(string url, string folder)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Host.Length > 0)
        {
            var path = $"{folder}/{Unsafe().Replace(address.Host, "")}{Unsafe().Replace(address.AbsolutePath + address.Query.Replace("/", ""), "").Replace(".", "")}";
            if (Folder.Data.PathOf(path) is not null) return path;
        }
        Log.Error($"An address can't be cached in '{folder}'"); // it may hold a key
        return "";
    }

    [GeneratedRegex(@"[@$%^*&'()<>#?:\s]")]
    private static partial Regex Unsafe();
}
