using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Rotates its node steadily, to show that something is in progress.</summary>
public sealed class Spinner : Component
{
    /// <summary>Degrees per second.</summary>
    public float RotationSpeed = 100;

    protected override void OnFrame() => Node.LocalRotation -= RotationSpeed * GameTime.RealDelta;
}
