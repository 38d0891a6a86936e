using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>Plays all its clips whenever its object is hidden by the player, not when its scene ends.</summary>
public sealed class PlaySoundOnDisable : Component
{
    public List<Sound?> listAudioClip = [];

    protected override void OnHide()
    {
        if (Scenes.IsEnding) return;
        foreach (var clip in listAudioClip) AudioManager2.Instance.PlaySFX(clip);
    }
}
