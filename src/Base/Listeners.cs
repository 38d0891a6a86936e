namespace Hitline.Base;

/// <summary>Calls the handlers of an event. An exception ends only the handler that threw it, and is logged.</summary>
public static class Listeners
{
    public static void Raise(this Action? listeners, object sender) => Raise(ref listeners, sender);

    public static void Raise<T>(this Action<T>? listeners, T news, object sender) => Raise(ref listeners, news, sender);

    /// <summary>Calls the handlers, except those that are removed while the event is being raised.</summary>
    /// <param name="sender">The sender, named in the log.</param>
    public static void Raise(ref Action? listeners, object sender)
    {
        var snapshot = listeners;
        foreach (var listener in Delegate.EnumerateInvocationList(snapshot))
        {
            if (snapshot != listeners && !IsAmong(listeners, listener)) continue;
            try
            {
                listener();
            }
            catch (Exception error)
            {
                LogError(sender, error);
            }
        }
    }

    /// <inheritdoc cref="Raise(ref Action?, object)"/>
    public static void Raise<T>(ref Action<T>? listeners, T news, object sender)
    {
        var snapshot = listeners;
        foreach (var listener in Delegate.EnumerateInvocationList(snapshot))
        {
            if (snapshot != listeners && !IsAmong(listeners, listener)) continue;
            try
            {
                listener(news);
            }
            catch (Exception error)
            {
                LogError(sender, error);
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
    static void LogError(object sender, Exception error) => Log.ErrorOnce($"{sender}: {error}");
}
