using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>Its object swells on every beat of the clock on which it is registered.</summary>
public sealed class ImageScaleTick : Component, ITickable
{
    Vector2 defaultScale;

    /// <summary>Size at the height of a pulse, as a multiple of the usual one.</summary>
    public Vector2 scale = new(1.12f);

    /// <summary>Seconds of half a pulse.</summary>
    public float time = 0.1f;

    protected override void OnCreate() => defaultScale = Node.LocalScale;

    // A pulse that is still under way ends here: two at once would tug at the object.
    public void Tick(int bpm)
    {
        Tweens.Stop(this);
        Tweens.Number(this, -1, 1, 2 * time, static (pulse, share) =>
            pulse.Node.LocalScale = pulse.defaultScale * Vector2.Lerp(pulse.scale, Vector2.One, MathF.Abs(share)));
    }
}
