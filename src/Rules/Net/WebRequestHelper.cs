using System.Text;
using Hitline.Base;

namespace Hitline.Rules.Net;

/// <summary>Writes requests as the services expect them.</summary>
public static class WebRequestHelper
{
    /// <param name="queries">Appended in this order, the values escaped.</param>
    public static WebRequest Get(string url, params (string Key, string Value)[] queries) =>
        new(queries.Length == 0 ? url : $"{url}?{string.Join('&', queries.Select(query => $"{query.Key}={Uri.EscapeDataString(query.Value)}"))}");

    /// <summary>Sends a record as JSON in ASCII, in which other letters stand as \u.</summary>
    public static WebRequest Post(string url, object data) =>
        new(url) { Method = HttpMethod.Post, Body = Encoding.ASCII.GetBytes(RecordWriter.ToJson(data)) };
}
