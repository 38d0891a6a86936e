using System.Numerics;

namespace Hitline.Engine;

/// <summary>The running animation of one value. Tweens are reused after their end, so keep a <see cref="Tween"/>.</summary>
sealed class TweenData : IShared
{
    internal EngineObject Target = null!;
    internal Channel? Channel;
    internal Vector4 From, To;
    internal bool HasFrom, IsShortestTurn;
    internal float Duration, Delay, Elapsed;
    internal Ease Ease;
    internal bool InRealTime, BackAndForth;
    internal int Loops;
    internal object? Tag;
    internal Delegate? Changed;
    internal Action<Delegate, EngineObject, float>? CallChanged;
    internal Action? Done, Looped;
    internal Shake? Shake;
    internal int Generation;
    internal bool IsRunning;
    bool hasBegun;

    internal void Clear()
    {
        Target = null!;
        Channel = null;
        Tag = null;
        Changed = null;
        CallChanged = null;
        Done = Looped = null;
        Shake = null;
        HasFrom = IsShortestTurn = InRealTime = BackAndForth = hasBegun = IsRunning = false;
        Duration = Delay = Elapsed = 0;
        Loops = 1;
        Ease = Ease.OutQuad;
        Generation++;
    }

    /// <summary>Advances the tween by some seconds, and returns whether it has ended.</summary>
    internal bool Advance(float seconds)
    {
        Elapsed += seconds;
        if (Elapsed < Delay) return false;
        Begin();
        var time = Elapsed - Delay;
        while (time >= Duration)
        {
            if (Loops == 1)
            {
                Set(1);
                return true;
            }
            if (Loops > 1) Loops--;
            if (Duration <= 0) return false;
            Elapsed -= Duration;
            time -= Duration;
            if (BackAndForth) (From, To) = (To, From);
            Looped?.Invoke();
            if (!IsRunning) return false;
        }
        Set(Ease.At(time / Duration));
        return false;
    }

    /// <summary>Jumps to the final value.</summary>
    internal void Complete()
    {
        Begin();
        Set(BackAndForth && Loops % 2 == 0 ? 0 : 1);
    }

    // The start value is read when the motion begins, after its delay.
    void Begin()
    {
        if (hasBegun) return;
        hasBegun = true;
        if (Channel is null) return;
        if (!HasFrom) From = Channel.Read(Target);
        if (IsShortestTurn) To.X = From.X + MathF.IEEERemainder(To.X - From.X, 360);
    }

    void Set(float progress)
    {
        var value = Shake is null ? Vector4.Lerp(From, To, progress) : From + Shake.At(progress);
        Channel?.Write(Target, value);
        if (Changed is not null) CallChanged!(Changed, Target, value.X);
    }
}

/// <summary>A shake around the start value that gets weaker and ends there.</summary>
sealed class Shake(Vector4 strength, int vibrations, float randomness, Base.Dice dice)
{
    readonly float[] angles = [.. Enumerable.Range(0, vibrations + 1).Select(i => i * 180 + dice.Float(-randomness, randomness))];

    internal Vector4 At(float progress)
    {
        if (progress >= 1) return Vector4.Zero;
        var at = progress * vibrations;
        var swing = MathF.Sin(at % 1 * MathF.PI) * (1 - progress);
        var (sin, cos) = MathF.SinCos(angles[(int)at] * MathF.PI / 180);
        return strength * swing * new Vector4(cos, sin, cos, 0);
    }
}
