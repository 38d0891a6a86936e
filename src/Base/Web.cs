namespace Hitline.Base;

/// <summary>
/// The one way to a server. Requests run on threads of their own, and what comes of them reaches the frame's thread.
/// Whatever a server answers, it can't hang the game, fill its memory or lead it to another host.
/// </summary>
public static class Web
{
    static readonly TimeSpan usualPatience = TimeSpan.FromSeconds(20);

    static CancellationTokenSource all = new();

    /// <summary>Takes an action to the frame's thread.</summary>
    public static Action<Action> ToFrame { get; set; } = Drop;

    /// <summary>For requests that don't say otherwise.</summary>
    public static TimeSpan Patience { get; set; } = usualPatience;

    /// <summary>Sends a request. Exactly one of the last two is called, in a later frame, unless the transfer is cancelled.</summary>
    /// <param name="read">Makes something of the answer, away from the frame's thread. What it throws is a failure.</param>
    /// <param name="onFailed">Is told why, in words for the log that name neither host nor address: they may hold a key.</param>
    public static Transfer Send<T>(WebRequest request, Func<ResponseResult, T> read, Action<T> onSuccess, Action<string> onFailed)
    {
        var transfer = new Transfer();
        var end = all.Token;
        _ = Task.Run(async () =>
        {
            Action outcome;
            try
            {
                var result = read(await Exchange.Run(request, transfer, end));
                outcome = () => onSuccess(result);
            }
            catch (Exception error)
            {
                var fault = Exchange.Tell(error);
                outcome = () => onFailed(fault);
            }
            ToFrame(() =>
            {
                if (!transfer.Cancelled.IsCancellationRequested && !end.IsCancellationRequested) outcome();
            });
        });
        return transfer;
    }

    /// <summary>Cancels everything under way.</summary>
    public static void Reset()
    {
        all.Cancel();
        (all, ToFrame, Patience) = (new(), Drop, usualPatience);
    }

    // Without frames nobody waits for an answer.
    static void Drop(Action outcome)
    {
    }
}
