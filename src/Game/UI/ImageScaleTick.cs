using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>Makes its node pulse on every beat of the clock with which it is registered.</summary>
public sealed class ImageScaleTick : Component, ITickable
{
    Vector2 defaultScale;

    /// <summary>Scale at the peak of a pulse, as a multiple of the usual one.</summary>
    public Vector2 scale = new(1.12f);

    /// <summary>Half the length of a pulse, in seconds.</summary>
    public float time = 0.1f;

    protected override void OnCreate() => defaultScale = Node.LocalScale;

    // Ends the previous pulse first, as two at once would fight over the scale.
    public void Tick(int bpm)
    {
        Tweens.Stop(this);
        Tweens.Number(this, -1, 1, 2 * time, static (pulse, progress) =>
            pulse.Node.LocalScale = pulse.defaultScale * Vector2.Lerp(pulse.scale, Vector2.One, MathF.Abs(progress)));
    }
}
