using Hitline.Engine;

namespace Hitline.Game.Characters;

/// <summary>Water that laps to and fro, slower than any song.</summary>
sealed class Lapping : Component
{
    const float Way = 0.16f, Seconds = 3.2f;

    /// <summary>Its ends stay out of sight.</summary>
    const float Width = 1.08f;

    protected override void OnShow()
    {
        Node.LocalScale = new(Width, 1);
        Node.LocalPosition = new(-Way, 0);
        Tweens.Move(Node, new(Way, 0), Seconds).With(Ease.InOutSine).Loop(backAndForth: true);
    }

    protected override void OnHide() => Tweens.Stop(Node);
}
