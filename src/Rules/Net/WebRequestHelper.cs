using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Net;

/// <summary>Creates requests in the format that the services expect.</summary>
public static class WebRequestHelper
{
    /// <param name="queries">Appended in this order, with escaped values.</param>
    public static WebRequest Get(string url, params (string Key, string Value)[] queries)
    {
        if (queries.Length == 0) return new(url);
        var pairs = queries.Select(query => $"{query.Key}={Uri.EscapeDataString(query.Value)}");
        return new($"{url}?{string.Join('&', pairs)}");
    }

    /// <summary>Creates a request that sends a record as ASCII JSON, with all other characters escaped as \u.</summary>
    public static WebRequest Post(string url, object data) =>
        new(url) { Method = HttpMethod.Post, Body = Encoding.ASCII.GetBytes(RecordWriter.ToJson(data)) };
}
