namespace Hitline.Base;

/// <summary>What is asked of a server. A request with a body is answered whatever the status; a plain one needs a good one.</summary>
public sealed record WebRequest(string Url)
{
    /// <summary>Names and values, in the order in which they are sent.</summary>
    public (string Name, string Value)[] Headers { get; init; } = [];

    public HttpMethod Method { get; init; } = HttpMethod.Get;

    public byte[]? Body { get; init; }

    public string BodyType { get; init; } = "application/json";

    /// <summary>An answer that is larger counts as none.</summary>
    public long MostBytes { get; init; } = 8 << 20;

    /// <summary>For how long the server may keep silent. A whole answer may take as long as it needs.</summary>
    public TimeSpan Patience { get; init; } = Web.Patience;

    /// <summary>Goes where the answer leads. Otherwise such an answer is a good one, and nobody goes there.</summary>
    public bool FollowsRedirects { get; init; } = true;
}

/// <summary>An answer as it came. It is not to be trusted.</summary>
/// <param name="IsGood">Its status speaks of no error.</param>
public sealed record ResponseResult(byte[] Data, bool IsGood)
{
    public string Text => new StreamReader(new MemoryStream(Data)).ReadToEnd();
}

/// <summary>A request under way.</summary>
public sealed class Transfer
{
    readonly CancellationTokenSource cancelling = new();

    internal Transfer()
    {
    }

    internal CancellationToken Cancelled => cancelling.Token;

    /// <summary>How much of the answer is here, 0 to 1; 0 while its size isn't known.</summary>
    public float Progress { get; internal set; }

    /// <summary>Ends it; nobody is told.</summary>
    public void Cancel() => cancelling.Cancel();
}
