using System.Net.Sockets;

namespace Hitline.Base;

/// <summary>Sends one HTTP request and reads the response, within limits that protect the game from any server.</summary>
static class HttpExchange
{
    const int MaxAttempts = 3, MaxRedirects = 5;

    /// <summary>Bytes that must arrive within the request's timeout; a mere trickle could keep it open forever.</summary>
    const int MinBytesPerTimeout = 16 << 10;

    static readonly HttpClient client = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false, // otherwise tokens would be sent on to other hosts
        UseCookies = false,
        ConnectCallback = Connect,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Sends the request. If the connection breaks, GET requests are retried, as repeating them is harmless.</summary>
    public static async Task<ResponseResult> Run(WebRequest request, Transfer transfer, CancellationToken end)
    {
        using var cancel = CancellationTokenSource.CreateLinkedTokenSource(transfer.Cancelled, end);
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return await RunOnce(request, transfer, cancel.Token);
            }
            catch (Exception error) when (error is HttpRequestException or IOException
                && request.Method == HttpMethod.Get && attempt < MaxAttempts)
            {
                await Task.Delay(request.IdleTimeout * attempt / 40, cancel.Token);
            }
        }
    }

    /// <summary>Describes an error for the log, without the system's own message, which may contain the host name.</summary>
    public static string DescribeError(Exception error) => error switch
    {
        UriFormatException => "Connection error!!! The address is invalid.",
        FormatException => error.Message,
        HttpRequestException fault => $"Connection error!!! {fault.HttpRequestError}",
        OperationCanceledException => "Connection error!!! The request timed out.",
        _ => $"Connection error!!! {error.GetType().Name}",
    };

    static async Task<ResponseResult> RunOnce(WebRequest request, Transfer transfer, CancellationToken cancel)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        timeout.CancelAfter(request.IdleTimeout);
        using var response = await Open(request, timeout.Token);
        timeout.CancelAfter(request.IdleTimeout); // the body gets its own time, as even a short one may be slow
        var firstBadStatus = request.FollowsRedirects ? 300 : 400;
        if (request.Body is null && (int)response.StatusCode >= firstBadStatus)
            throw new FormatException($"Protocol error, checking url again!!! {(int)response.StatusCode}");

        var size = response.Content.Headers.ContentLength ?? 0;
        if (size > request.MaxBytes) throw TooLarge(request);
        var data = new MemoryStream((int)size);
        var buffer = new byte[64 << 10];
        await using var body = await response.Content.ReadAsStreamAsync(timeout.Token);
        var received = 0;
        int count;
        while ((count = await body.ReadAsync(buffer, timeout.Token)) > 0)
        {
            if (data.Length + count > request.MaxBytes) throw TooLarge(request);
            data.Write(buffer, 0, count);
            if (size > 0) transfer.Progress = (float)data.Length / size;
            received += count;
            if (received < MinBytesPerTimeout) continue;
            received = 0;
            timeout.CancelAfter(request.IdleTimeout);
        }
        var bytes = data.Length == data.Capacity ? data.GetBuffer() : data.ToArray();
        return new(bytes, IsSuccess: (int)response.StatusCode < 400);
    }

    static FormatException TooLarge(WebRequest request) =>
        new($"The response is larger than {request.MaxBytes >> 10} KB and isn't read.");

    static async Task<HttpResponseMessage> Open(WebRequest request, CancellationToken cancel)
    {
        var address = new Uri(request.Url);
        for (var redirects = 0; ; redirects++)
        {
            if (address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps)
                throw new FormatException("Only http and https addresses are supported.");
            using var message = new HttpRequestMessage(request.Method, address);
            foreach (var (name, value) in request.Headers) message.Headers.TryAddWithoutValidation(name, value);
            if (request.Body is not null)
            {
                message.Content = new ByteArrayContent(request.Body);
                message.Content.Headers.TryAddWithoutValidation("Content-Type", request.BodyType);
            }
            var response = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, cancel);
            var isRedirect = (int)response.StatusCode / 100 == 3;
            if (request.Body is not null || !request.FollowsRedirects || !isRedirect) return response;
            if (response.Headers.Location is not { } location) return response;
            response.Dispose();
            var next = new Uri(address, location);
            var isDowngrade = address.Scheme == Uri.UriSchemeHttps && next.Scheme != Uri.UriSchemeHttps;
            if (next.Host != address.Host || isDowngrade || redirects == MaxRedirects)
                throw new FormatException(
                    "The redirect isn't followed: it leads to another host or to plain http, or there were too many.");
            address = next;
        }
    }

    // Names that end in ".localhost" always mean this computer, but not every system can resolve them.
    static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var (host, port) = (context.DnsEndPoint.Host, context.DnsEndPoint.Port);
        if (host.EndsWith(".localhost", StringComparison.OrdinalIgnoreCase)) host = "localhost";
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(host, port, cancel);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
