using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A handle to a tween. Configure the tween right after its start; stopping it once it has ended does nothing.</summary>
public readonly struct Tween
{
    readonly int use;

    internal Tween(TweenData tween) => (Data, use) = (tween, tween.Generation);

    internal TweenData? Data { get; }

    public bool IsRunning => Data is { IsRunning: true } && Data.Generation == use;

    public Tween With(Ease ease)
    {
        Data!.Ease = ease;
        return this;
    }

    public Tween Delay(float seconds)
    {
        Data!.Delay = seconds;
        return this;
    }

    /// <summary>Starts from this value instead of the current one.</summary>
    public Tween From(Vector4 value)
    {
        Data!.From = value;
        Data.HasFrom = true;
        return this;
    }

    public Tween From(float value) => From(new Vector4(value, 0, 0, 0));

    public Tween From(Vector2 value) => From(new Vector4(value, 0, 0));

    /// <summary>Plays the tween several times (−1: endlessly), each time from the start or alternately back and forth.</summary>
    public Tween Loop(int times = -1, bool backAndForth = false, Action? each = null)
    {
        Data!.Loops = times;
        Data.BackAndForth = backAndForth;
        Data.Looped = each;
        return this;
    }

    /// <summary>Lets the tween run in real time, even while game time is stopped.</summary>
    public Tween InRealTime()
    {
        Data!.InRealTime = true;
        return this;
    }

    /// <summary>Sets an object or a text by which <see cref="Tweens.Stop"/> can find the tween.</summary>
    public Tween Tagged(object tag)
    {
        Data!.Tag = tag;
        return this;
    }

    public Tween Then(Action done)
    {
        Data!.Done += done;
        return this;
    }

    public void Stop(bool complete = false)
    {
        if (!IsRunning) return;
        Data!.IsRunning = false;
        if (!complete) return;
        Data.Complete();
        Data.Done.Raise(Data.Target);
    }
}
