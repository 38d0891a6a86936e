using System.Reflection;
using Hitline.Base;

namespace Hitline.Rules.Achievements;

/// <summary>Lists the activities that a handler gets.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ActivityTypesAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>Gets the activities that its class lists in <see cref="ActivityTypesAttribute"/>.</summary>
public interface ActivityHandler
{
    /// <summary>Two handlers with one id are the same.</summary>
    string Id { get; }

    void Handle(GameActivity activity);
}

/// <summary>
/// Hands what the player did to everyone who asked for it, once a frame and in order. An activity waits until somebody
/// takes it.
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

    /// <summary>Once a frame, and where it can't wait for the next one.</summary>
    public void Step()
    {
        if (!hasNews || handlers.Count == 0) return;
        hasNews = false;
        foreach (var activity in queue.ToArray())
            if (HandOut(activity) || activity.DiscardWhenUnhandled)
                queue.Remove(activity);
    }

    bool HandOut(GameActivity activity)
    {
        var takers = handlers.FindAll(handler =>
            handler.GetType().GetCustomAttribute<ActivityTypesAttribute>()?.Types.Contains(activity.GetType()) == true);
        foreach (var taker in takers)
        {
            try
            {
                taker.Handle(activity);
            }
            catch (Exception error)
            {
                Log.Error($"{taker.Id} failed at {activity.GetType().Name}", error);
            }
        }
        return takers.Count > 0;
    }
}
