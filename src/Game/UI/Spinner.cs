using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Turns its object steadily: something is under way.</summary>
public sealed class Spinner : Component
{
    /// <summary>Degrees a second.</summary>
    public float RotationSpeed = 100;

    protected override void OnFrame() => Node.LocalRotation -= RotationSpeed * GameTime.RealDelta;
}
