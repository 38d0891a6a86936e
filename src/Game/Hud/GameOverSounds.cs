using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Hud;

/// <summary>What is heard while a loss is shown. The picture of the loss says when.</summary>
public sealed class GameOverSounds : Component
{
    public Sound? deathSound = Resources.Find<Sound>("Audio/game-over-start"),
        loopSound = Resources.Find<Sound>("Audio/game-over-loop"),
        endSound = Resources.Find<Sound>("Audio/game-over-end");

    public void startDeath() => AudioManager2.Instance.PlaySFX(deathSound);

    public void loopDeath() => AudioManager2.Instance.PlayBGMusicTemp(loopSound, fade: true);

    public void endDeath() => AudioManager2.Instance.PlayBGMusicTemp(endSound, fade: true);
}
