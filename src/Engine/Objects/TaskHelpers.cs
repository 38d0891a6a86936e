using System.Collections;

namespace Hitline.Engine;

public static class TaskUtils
{
    /// <summary>A coroutine that runs an action after some seconds of game time, unless its component is hidden first.</summary>
    public static IEnumerator DelayedCall(float seconds, Action? action)
    {
        yield return Wait.For(seconds);
        action?.Invoke();
    }
}

/// <summary>Runs coroutines that have to outlive the object that starts them.</summary>
public sealed class TaskHost : ServiceSingleton<TaskHost>;
