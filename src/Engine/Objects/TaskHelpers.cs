using System.Collections;

namespace Hitline.Engine;

public static class TaskUtils
{
    /// <summary>A task that does something after some game time; it is dropped with the component that runs it.</summary>
    public static IEnumerator DelayedCall(float seconds, Action? action)
    {
        yield return Wait.For(seconds);
        action?.Invoke();
    }
}

/// <summary>Runs tasks that must outlive the object that starts them.</summary>
public sealed class TaskHost : ServiceSingleton<TaskHost>;
