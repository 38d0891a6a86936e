using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A started motion: to be shaped right after its start, and stopped later. Harmless once it has ended.</summary>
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

    /// <summary>Starts here, not at the value found.</summary>
    public Motion From(Vector4 value)
    {
        (Tween!.From, Tween.HasFrom) = (value, true);
        return this;
    }

    public Motion From(float value) => From(new Vector4(value, 0, 0, 0));

    public Motion From(Vector2 value) => From(new Vector4(value, 0, 0));

    /// <summary>Runs this often (−1: without end), each time anew or back and forth.</summary>
    public Motion Loop(int times = -1, bool backAndForth = false, Action? each = null)
    {
        (Tween!.Loops, Tween.BackAndForth, Tween.Looped) = (times, backAndForth, each);
        return this;
    }

    /// <summary>Runs on while game time stands still.</summary>
    public Motion InRealTime()
    {
        Tween!.InRealTime = true;
        return this;
    }

    /// <summary>An object or a text by which it can be stopped.</summary>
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
