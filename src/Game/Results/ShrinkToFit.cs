using Hitline.Engine;

namespace Hitline.Game.Results;

/// <summary>Scales a page down if it would reach below the screen.</summary>
public sealed class ShrinkToFit : Component
{
    const float Margin = 8;

    float Top => -Node.Area!.Position.Y;

    /// <summary>Pixels from the top of the screen to the bottom of the page.</summary>
    public float Bottom => Top + Node.LocalScale.Y * Node.Area!.Height;

    protected override void OnFrame() =>
        Node.LocalScale = new(Math.Min(1, (Node.Parent!.Area!.Height - Top - Margin) / Node.Area!.Height));
}
