namespace Hitline.Base;

/// <summary>A request to a server. With a body, any response is a success; without one, errors are failures.</summary>
public sealed record WebRequest(string Url)
{
    /// <summary>Names and values, in the order in which they are sent.</summary>
    public (string Name, string Value)[] Headers { get; init; } = [];

    public HttpMethod Method { get; init; } = HttpMethod.Get;

    public byte[]? Body { get; init; }

    public string BodyType { get; init; } = "application/json";

    /// <summary>The largest response accepted, in bytes; a larger one counts as a failure.</summary>
    public long MaxBytes { get; init; } = 8 << 20;

    /// <summary>How long the server may send nothing. The whole response may take longer.</summary>
    public TimeSpan IdleTimeout { get; init; } = Web.DefaultIdleTimeout;

    /// <summary>Whether redirects are followed. If not, a redirect counts as a success.</summary>
    public bool FollowsRedirects { get; init; } = true;
}

/// <summary>A response as received from the server. Its contents can't be trusted.</summary>
/// <param name="IsSuccess">Whether the status is below 400, which means no error.</param>
public sealed record ResponseResult(byte[] Data, bool IsSuccess)
{
    public string Text => new StreamReader(new MemoryStream(Data)).ReadToEnd();
}

/// <summary>A request that is under way.</summary>
public sealed class Transfer
{
    readonly CancellationTokenSource cancelling = new();

    internal Transfer()
    {
    }

    internal CancellationToken Cancelled => cancelling.Token;

    /// <summary>How much of the response has been received, 0 to 1; 0 while its size isn't known.</summary>
    public float Progress { get; internal set; }

    /// <summary>Cancels the request; no callback is called.</summary>
    public void Cancel() => cancelling.Cancel();
}
