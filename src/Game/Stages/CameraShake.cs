using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Shakes the camera less and less, then returns it exactly to where it was.</summary>
public sealed class CameraShake : Component
{
    /// <summary>Fraction of the distance to its next position that the camera covers in 1/60 s.</summary>
    const float FollowRate = 0.3f;

    float shakeDuration, shakeAmount;
    Vector2 restPosition;

    /// <summary>Starts a shake, which replaces the previous one.</summary>
    /// <param name="amount">World units by which the camera may move, for each second that is left.</param>
    public void Shake(float duration, float amount)
    {
        if (shakeDuration <= 0) restPosition = Node.LocalPosition;
        (shakeDuration, shakeAmount) = (duration, amount);
        if (duration <= 0) Node.LocalPosition = restPosition;
    }

    protected override void OnFrame()
    {
        if (shakeDuration <= 0) return;
        var (sin, cos) = MathF.SinCos(Dice.Shared.Float(0, MathF.Tau));
        var aim = restPosition + new Vector2(cos, sin) * (MathF.Sqrt(Dice.Shared.Float(0, 1)) * shakeAmount * shakeDuration);
        shakeDuration -= GameTime.Delta;
        Node.LocalPosition = shakeDuration <= 0 ? restPosition
            : Vector2.Lerp(Node.LocalPosition, aim, 1 - MathF.Pow(1 - FollowRate, 60 * GameTime.Delta));
    }
}

/// <summary>Shakes the rotation of its object again and again, with pauses of a random length.</summary>
sealed class ShakeRandom : Component
{
    float waitTime;

    public required ShakeRecord record { get; init; }

    protected override void OnStart()
    {
        waitTime = Dice.Shared.Float(record.minTime, record.maxTime);
        Wait();
    }

    void Wait() => Tweens.After(this, waitTime, Shake);

    void Shake()
    {
        Tweens.Shake(Node, Channel.Rotation, new(record.strengthRotate, 0), record.timeShake);
        Tweens.After(this, record.timeShake, Wait); // a timer, as another rotation may end the shake early
    }
}
