using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Hud;

/// <summary>The sounds of the game-over screen, which decides when they are played.</summary>
public sealed class GameOverSounds : Component
{
    public Sound? deathSound = Resources.Find<Sound>("Audio/game-over-start"),
        loopSound = Resources.Find<Sound>("Audio/game-over-loop");

    public void startDeath() => AudioManager2.Instance.PlaySFX(deathSound);

    public void loopDeath() => AudioManager2.Instance.PlayBGMusicTemp(loopSound, fade: true);
}
