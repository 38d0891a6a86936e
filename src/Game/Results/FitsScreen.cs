using Hitline.Engine;

namespace Hitline.Game.Results;

/// <summary>Makes a page that would reach below the screen smaller as a whole.</summary>
public sealed class FitsScreen : Component
{
    const float Margin = 8;

    float Top => -Node.Area!.Position.Y;

    /// <summary>Pixels from the upper edge of the screen to the lower one of the page.</summary>
    public float Bottom => Top + Node.LocalScale.Y * Node.Area!.Height;

    protected override void OnFrame() =>
        Node.LocalScale = new(Math.Min(1, (Node.Parent!.Area!.Height - Top - Margin) / Node.Area!.Height));
}
