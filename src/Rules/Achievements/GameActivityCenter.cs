using System.Reflection;
using Hitline.Base;

namespace Hitline.Rules.Achievements;

/// <summary>Lists the types of activity that a handler receives.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ActivityTypesAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>Receives the activities whose types its class lists in <see cref="ActivityTypesAttribute"/>.</summary>
public interface ActivityHandler
{
    /// <summary>Identifies the handler; a second handler with the same id isn't registered.</summary>
    string Id { get; }

    void Handle(GameActivity activity);
}

/// <summary>
/// Delivers the player's activities to the registered handlers, in order. An activity waits until somebody handles it.
/// </summary>
public sealed class GameActivityCenter
{
    public static GameActivityCenter Instance { get; private set; } = new();

    readonly List<GameActivity> queue = [];
    readonly List<ActivityHandler> handlers = [];
    bool hasNews;

    public static void Reset() => Instance = new();

    public void PushActivity(GameActivity activity)
    {
        if (!queue.Contains(activity)) queue.Add(activity);
        hasNews = true;
    }

    public void Register(ActivityHandler handler)
    {
        if (!handlers.Exists(known => known.Id == handler.Id)) handlers.Add(handler);
        hasNews = true;
    }

    public void Unregister(ActivityHandler handler) => handlers.RemoveAll(known => known.Id == handler.Id);

    /// <summary>Delivers the waiting activities. Called once a frame, and where delivery can't wait for the next one.</summary>
    public void Step()
    {
        if (!hasNews || handlers.Count == 0) return;
        hasNews = false;
        foreach (var activity in queue.ToArray())
            if (Dispatch(activity) || activity.DiscardWhenUnhandled)
                queue.Remove(activity);
    }

    bool Dispatch(GameActivity activity)
    {
        var receivers = handlers.FindAll(handler =>
            handler.GetType().GetCustomAttribute<ActivityTypesAttribute>()?.Types.Contains(activity.GetType()) == true);
        foreach (var receiver in receivers)
        {
            try
            {
                receiver.Handle(activity);
            }
            catch (Exception error)
            {
                Log.Error($"{receiver.Id} failed to handle {activity.GetType().Name}", error);
            }
        }
        return receivers.Count > 0;
    }
}
