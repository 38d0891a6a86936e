using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Starts and stops tweens. Defaults are game time and <see cref="Ease.OutQuad"/>. They end with their target.</summary>
public static class Tweens
{
    static readonly List<TweenData> running = [];
    static readonly Stack<TweenData> free = new();

    public static Tween Move(Node node, Vector2 to, float seconds) => Start(node, Channel.Position, new(to, 0, 0), seconds);

    public static Tween MoveAnchored(Node node, Vector2 to, float seconds) =>
        Start(node, Channel.AnchoredPosition, new(to, 0, 0), seconds);

    public static Tween Scale(Node node, Vector2 to, float seconds) => Start(node, Channel.Scale, new(to, 0, 0), seconds);

    public static Tween Scale(Node node, float to, float seconds) => Scale(node, new Vector2(to), seconds);

    /// <summary>Rotates to an angle in degrees, in the shorter direction.</summary>
    public static Tween Rotate(Node node, float to, float seconds)
    {
        var tween = Start(node, Channel.Rotation, new(to, 0, 0, 0), seconds);
        tween.Data!.IsShortestTurn = true;
        return tween;
    }

    public static Tween Fade(IColored target, float alpha, float seconds) =>
        Start((EngineObject)target, Channel.Alpha, new(alpha, 0, 0, 0), seconds);

    /// <summary>Animates any channel of an object.</summary>
    public static Tween Start(EngineObject target, Channel channel, Vector4 to, float seconds)
    {
        var tween = Take(target, seconds);
        tween.Channel = channel;
        tween.To = to;
        return new(tween);
    }

    /// <summary>Animates a number. Where this is called often, pass a static lambda, which is given the target.</summary>
    public static Tween Number<T>(T target, float from, float to, float seconds, Action<T, float> changed) where T : EngineObject
    {
        var tween = Take(target, seconds);
        tween.From.X = from;
        tween.To.X = to;
        tween.HasFrom = true;
        tween.Changed = changed;
        tween.CallChanged = Caller<T>.Call;
        return new(tween);
    }

    /// <summary>Calls back after some seconds, unless the target has been destroyed by then.</summary>
    public static Tween After(EngineObject target, float seconds, Action done) => new Tween(Take(target, seconds)).Then(done);

    /// <summary>Shakes a channel of a node around its current value.</summary>
    public static Tween Shake(
        Node node, Channel channel, Vector2 strength, float seconds, int vibrations = 10, float randomness = 90)
    {
        var tween = Start(node, channel, default, seconds);
        tween.Data!.Shake = new(new(strength, strength.X, 0), vibrations, randomness, Dice.Shared);
        return tween.With(Ease.Linear);
    }

    /// <summary>Stops tweens by target or tag. With <paramref name="complete"/>, they jump to their end and call back.</summary>
    public static void Stop(object targetOrTag, bool complete = false)
    {
        for (var i = 0; i < running.Count; i++)
        {
            var tween = running[i];
            if (!tween.IsRunning || (tween.Target != targetOrTag && !Equals(tween.Tag, targetOrTag))) continue;
            new Tween(tween).Stop(complete);
        }
    }

    internal static void StopOf(EngineObject target)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].Target == target) running[i].IsRunning = false;
    }

    internal static void Run()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsRunning) continue;
            try
            {
                if (!tween.Advance(tween.InRealTime ? GameTime.RealDelta : GameTime.Delta)) continue;
                tween.IsRunning = false;
                tween.Done.Raise(tween.Target);
            }
            catch (Exception error)
            {
                tween.IsRunning = false;
                Log.Error($"A tween of {tween.Target} failed", error);
            }
        }
        Sweep();
    }

    internal static void Reset()
    {
        foreach (var tween in running) tween.IsRunning = false;
        Sweep();
    }

    static void Sweep()
    {
        var kept = 0;
        for (var i = 0; i < running.Count; i++)
        {
            var tween = running[i];
            if (tween.IsRunning)
            {
                running[kept++] = tween;
                continue;
            }
            tween.Clear();
            free.Push(tween);
        }
        running.RemoveRange(kept, running.Count - kept);
    }

    // Shorter tweens count as instant, because one that loops would repeat almost endlessly within a frame
    const float MinDuration = 0.001f;

    static TweenData Take(EngineObject target, float seconds)
    {
        if (!free.TryPop(out var tween))
        {
            tween = new();
            tween.Clear();
        }
        tween.Target = target;
        tween.Duration = seconds >= MinDuration ? seconds : 0;
        tween.IsRunning = true;
        running.Add(tween);
        return tween;
    }

    static class Caller<T> where T : EngineObject
    {
        internal static readonly Action<Delegate, EngineObject, float> Call =
            static (changed, target, value) => ((Action<T, float>)changed)((T)target, value);
    }
}
