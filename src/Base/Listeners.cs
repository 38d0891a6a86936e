namespace Hitline.Base;

/// <summary>
/// Calls the handlers of an event. An exception ends only the handler that threw it, and is logged. A handler that is
/// removed while the event is being raised is no longer called.
/// </summary>
public static class Listeners
{
    public static void Tell(this Action? listeners, object teller) => Tell(ref listeners, teller);

    public static void Tell<T>(this Action<T>? listeners, T news, object teller) => Tell(ref listeners, news, teller);

    /// <param name="teller">The sender, named in the log.</param>
    public static void Tell(ref Action? listeners, object teller)
    {
        var asked = listeners;
        foreach (var listener in Delegate.EnumerateInvocationList(asked))
        {
            if (asked != listeners && !IsAmong(listeners, listener)) continue;
            try
            {
                listener();
            }
            catch (Exception error)
            {
                LogError(teller, error);
            }
        }
    }

    /// <inheritdoc cref="Tell(ref Action?, object)"/>
    public static void Tell<T>(ref Action<T>? listeners, T news, object teller)
    {
        var asked = listeners;
        foreach (var listener in Delegate.EnumerateInvocationList(asked))
        {
            if (asked != listeners && !IsAmong(listeners, listener)) continue;
            try
            {
                listener(news);
            }
            catch (Exception error)
            {
                LogError(teller, error);
            }
        }
    }

    static bool IsAmong<T>(T? listeners, T wanted) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            if (listener == wanted) return true;
        return false;
    }

    // Only once, because some events are raised in every frame.
    static void LogError(object teller, Exception error) => Log.ErrorOnce($"{teller}: {error}");
}
