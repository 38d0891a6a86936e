using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Characters;

/// <summary>Swings a node around its origin with the music, to one side on one beat and back on the next.</summary>
sealed class Sway(float degrees) : Component, ITickable
{
    float side = degrees;

    public void Tick(int bpm)
    {
        Tweens.Stop(Node);
        Tweens.Rotate(Node, side, 60f / bpm).With(Ease.InOutSine);
        side = -side;
    }
}
