namespace Hitline.Base;

/// <summary>Tells all who listen. An error ends only the listener in which it happened, and is logged.</summary>
public static class Listeners
{
    /// <param name="teller">Named in the log.</param>
    public static void Tell(this Action? listeners, object teller)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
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

    /// <inheritdoc cref="Tell(Action?, object)"/>
    public static void Tell<T>(this Action<T>? listeners, T news, object teller)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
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

    // Once: many are told in every frame.
    static void LogError(object teller, Exception error) => Log.ErrorOnce($"{teller}: {error}");
}
