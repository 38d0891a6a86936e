using Hitline.Engine;

namespace Hitline.Game.Characters;

/// <summary>Moves water slowly from side to side, independently of the music.</summary>
sealed class WaterMotion : Component
{
    const float Amplitude = 0.16f, Seconds = 3.2f;

    /// <summary>Horizontal scale, which keeps the ends of the water off the screen.</summary>
    const float Width = 1.08f;

    protected override void OnShow()
    {
        Node.LocalScale = new(Width, 1);
        Node.LocalPosition = new(-Amplitude, 0);
        Tweens.Move(Node, new(Amplitude, 0), Seconds).With(Ease.InOutSine).Loop(backAndForth: true);
    }

    protected override void OnHide() => Tweens.Stop(Node);
}
