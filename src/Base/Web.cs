namespace Hitline.Base;

/// <summary>
/// Sends requests to servers. They run on background threads, and their results arrive on the frame thread. No response can
/// hang the game, fill its memory or lead it to another host.
/// </summary>
public static class Web
{
    static readonly TimeSpan initialTimeout = TimeSpan.FromSeconds(20);

    static CancellationTokenSource all = new();

    /// <summary>Runs an action on the frame thread.</summary>
    public static Action<Action> PostToMainThread { get; set; } = Drop;

    /// <summary>The default of <see cref="WebRequest.IdleTimeout"/>.</summary>
    public static TimeSpan DefaultIdleTimeout { get; set; } = initialTimeout;

    /// <summary>Sends a request. One of the two callbacks is called in a later frame, unless the transfer is cancelled.</summary>
    /// <param name="read">Converts the response, on a background thread. An exception counts as a failure.</param>
    /// <param name="onFailed">Gets the reason, worded for the log, without host or address, as these may contain a key.</param>
    public static Transfer Send<T>(WebRequest request, Func<ResponseResult, T> read, Action<T> onSuccess, Action<string> onFailed)
    {
        var transfer = new Transfer();
        var end = all.Token;
        _ = Task.Run(async () =>
        {
            Action outcome;
            try
            {
                var result = read(await HttpExchange.Run(request, transfer, end));
                outcome = () => onSuccess(result);
            }
            catch (Exception error)
            {
                var fault = HttpExchange.DescribeError(error);
                outcome = () => onFailed(fault);
            }
            PostToMainThread(() =>
            {
                if (!transfer.Cancelled.IsCancellationRequested && !end.IsCancellationRequested) outcome();
            });
        });
        return transfer;
    }

    /// <summary>Cancels all running requests and restores the defaults.</summary>
    public static void Reset()
    {
        all.Cancel();
        all = new();
        PostToMainThread = Drop;
        DefaultIdleTimeout = initialTimeout;
    }

    // Without a frame loop nobody waits for results.
    static void Drop(Action outcome)
    {
    }
}
