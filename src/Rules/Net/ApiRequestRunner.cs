using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>
/// Client of one of the game's own services, which has its own path on the server and its own token. While web requests are
/// disabled, nothing is sent and no callback is called.
/// </summary>
/// <param name="token">Called for each request, as settings may change.</param>
public sealed class ApiRequestRunner(string path, Func<string> token)
{
    /// <summary>Timeout: responses are short, and players wait for them.</summary>
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(6);

    /// <summary>Whether there is a server to ask.</summary>
    public static bool HasServer => GameConfig.IS_CALL_API_REQUEST > 0 && GameConfig.SERVER_URL.Length > 0;

    /// <param name="endpoint">Path within the service, such as "/player".</param>
    public void Get<T>(string endpoint, (string Key, string Value)[] queries, Action<T>? onSuccess, Action? onFailed)
        where T : class =>
        Send(WebRequestHelper.Get(GameConfig.SERVER_URL + path + endpoint, queries), onSuccess, onFailed);

    public void Post<T>(string endpoint, object data, Action<T>? onSuccess = null, Action? onFailed = null) where T : class =>
        Send(WebRequestHelper.Post(GameConfig.SERVER_URL + path + endpoint, data), onSuccess, onFailed);

    void Send<T>(WebRequest request, Action<T>? onSuccess, Action? onFailed) where T : class =>
        SendRequest(request with { Headers = [("cloudToken", token())], IdleTimeout = timeout }, onSuccess, onFailed);

    /// <summary>Sends a request and reads the response into a record. An unreadable one is a failure; a refusal isn't.</summary>
    public static void SendRequest<T>(WebRequest request, Action<T>? onSuccess, Action? onFailed) where T : class
    {
        if (GameConfig.IS_CALL_API_REQUEST <= 0) return;
        Web.Send(
            request,
            read: response => onSuccess is null ? null : Read<T>(response),
            onSuccess: result => onSuccess?.Invoke(result!),
            onFailed: fault =>
            {
                Log.Error($"{PathOf(request)}: {fault}");
                onFailed?.Invoke();
            });
    }

    /// <summary>Returns only the path for the log: the host is private, and the query may identify the player.</summary>
    static string PathOf(WebRequest request) =>
        Uri.TryCreate(request.Url, UriKind.Absolute, out var address) ? address.AbsolutePath : "A request";

    static T Read<T>(ResponseResult response) where T : class
    {
        var json = Json.Parse(response.Data);
        if (!json.IsObject) throw new FormatException("The response isn't a JSON object.");
        var record = RecordReader.ReadLeniently<T>(json);
        if (record is Receipt receipt) receipt.success ??= response.IsSuccess && !json["error"].Exists;
        return record;
    }
}
