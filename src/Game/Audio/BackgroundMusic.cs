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
    float share = 1;
    float volume;

    public Sound? Clip => source.Clip;
    public bool IsPlaying => source.IsPlaying;

    public float Volume
    {
        set
        {
            volume = value;
            Sound();
        }
    }

    /// <summary>True while the music plays on without being heard.</summary>
    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            Sound();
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
            Run(0);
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

    /// <summary>Advances a fade by one frame.</summary>
    public void Run(float seconds)
    {
        if (!isFading) return;
        if (Clip != next)
        {
            share = Clip is null ? 0 : share - seconds / FadeSeconds;
            if (share > 0)
            {
                Sound();
                return;
            }
            share = 0;
            source.Clip = next;
        }
        source.Play();
        share += seconds / FadeSeconds;
        if (share >= 1 || next is null) FinishFade();
        Sound();
    }

    /// <summary>Ends a running fade immediately.</summary>
    void FinishFade()
    {
        if (isFading) source.Clip = next;
        isFading = false;
        share = 1;
        Sound();
    }

    void Sound() => source.Volume = IsMuted ? 0 : volume * share;
}
