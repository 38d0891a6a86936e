using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>
/// Plays the music behind the screens, one clip at a time, with fades in between. A change during a fade continues from the
/// current volume.
/// </summary>
sealed class BackgroundMusic
{
    const float FadeSeconds = 0.3f;

    readonly SoundSource source = new();
    Sound? next;
    bool isFading;
    float fadeLevel = 1;
    float volume;

    public Sound? Clip => source.Clip;
    public bool IsPlaying => source.IsPlaying;

    public float Volume
    {
        set
        {
            volume = value;
            ApplyVolume();
        }
    }

    /// <summary>True while the music plays on without being heard.</summary>
    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            ApplyVolume();
        }
    }

    public bool Loop
    {
        set => source.Loop = value;
    }

    public double Position
    {
        get => source.Position;
        set => source.Position = value;
    }

    /// <summary>Changes to another clip; null stops the music. Does nothing if the clip is already playing.</summary>
    public void Play(Sound? clip, bool fade)
    {
        if (IsPlaying && clip == (isFading ? next : Clip)) return;
        next = clip;
        isFading = true;
        if (fade)
        {
            AdvanceFade(0);
            return;
        }
        FinishFade();
        Resume();
    }

    /// <summary>Resumes the music after <see cref="Pause"/>.</summary>
    public void Resume() => source.Play();

    public void Pause()
    {
        FinishFade();
        source.Pause();
    }

    public void Stop()
    {
        next = null;
        isFading = true;
        FinishFade();
    }

    public void AdvanceFade(float seconds)
    {
        if (!isFading) return;
        if (Clip != next)
        {
            fadeLevel = Clip is null ? 0 : fadeLevel - seconds / FadeSeconds;
            if (fadeLevel > 0)
            {
                ApplyVolume();
                return;
            }
            fadeLevel = 0;
            source.Clip = next;
        }
        source.Play();
        fadeLevel += seconds / FadeSeconds;
        if (fadeLevel >= 1 || next is null) FinishFade();
        ApplyVolume();
    }

    /// <summary>Ends a running fade immediately.</summary>
    void FinishFade()
    {
        if (isFading) source.Clip = next;
        isFading = false;
        fadeLevel = 1;
        ApplyVolume();
    }

    void ApplyVolume() => source.Volume = IsMuted ? 0 : volume * fadeLevel;
}
