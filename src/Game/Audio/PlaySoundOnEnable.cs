using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>Plays all its clips whenever its node is shown. Long clips become the main music.</summary>
public sealed class PlaySoundOnEnable : Component
{
    const double LongestEffectSeconds = 10;

    public List<Sound> listAudioClip = [];
    public float timeDelay;

    protected override void OnShow()
    {
        if (timeDelay > 0) Run(TaskUtils.DelayedCall(timeDelay, PlayClips));
        else PlayClips();
    }

    void PlayClips()
    {
        foreach (var clip in listAudioClip)
        {
            if (clip.Length > LongestEffectSeconds) AudioManager2.Instance.PlayBGMusic(clip, fade: true);
            else AudioManager2.Instance.PlaySFX(clip);
        }
    }
}
