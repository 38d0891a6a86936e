using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A handle to a tween. Configure the tween right after its start; stopping it once it has ended does nothing.</summary>
public readonly struct Motion
{
    readonly int use;

    internal Motion(Tween tween) => (Tween, use) = (tween, tween.Use);

    internal Tween? Tween { get; }

    public bool IsRunning => Tween is { IsRunning: true } && Tween.Use == use;

    public Motion With(Ease ease)
    {
        Tween!.Ease = ease;
        return this;
    }

    public Motion Delay(float seconds)
    {
        Tween!.Delay = seconds;
        return this;
    }

    /// <summary>Starts from this value instead of the current one.</summary>
    public Motion From(Vector4 value)
    {
        (Tween!.From, Tween.HasFrom) = (value, true);
        return this;
    }

    public Motion From(float value) => From(new Vector4(value, 0, 0, 0));

    public Motion From(Vector2 value) => From(new Vector4(value, 0, 0));

    /// <summary>Plays the tween several times (−1: endlessly), each time from the start or alternately back and forth.</summary>
    public Motion Loop(int times = -1, bool backAndForth = false, Action? each = null)
    {
        (Tween!.Loops, Tween.BackAndForth, Tween.Looped) = (times, backAndForth, each);
        return this;
    }

    /// <summary>Lets the tween run in real time, even while game time is stopped.</summary>
    public Motion InRealTime()
    {
        Tween!.InRealTime = true;
        return this;
    }

    /// <summary>Sets an object or a text by which <see cref="Tweens.Stop"/> can find the tween.</summary>
    public Motion Tagged(object tag)
    {
        Tween!.Tag = tag;
        return this;
    }

    public Motion Then(Action done)
    {
        Tween!.Done += done;
        return this;
    }

    public void Stop(bool complete = false)
    {
        if (!IsRunning) return;
        Tween!.IsRunning = false;
        if (!complete) return;
        Tween.Complete();
        Tween.Done.Tell(Tween.Target);
    }
}
