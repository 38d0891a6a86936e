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
    bool fades;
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
        if (IsPlaying && clip == (fades ? next : Clip)) return;
        next = clip;
        fades = true;
        if (fade)
        {
            Run(0);
            return;
        }
        Settle();
        Resume();
    }

    /// <summary>Resumes the music after <see cref="Pause"/>.</summary>
    public void Resume() => source.Play();

    public void Pause()
    {
        Settle();
        source.Pause();
    }

    public void Stop()
    {
        next = null;
        fades = true;
        Settle();
    }

    /// <summary>Advances a fade by one frame.</summary>
    public void Run(float seconds)
    {
        if (!fades) return;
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
        if (share >= 1 || next is null) Settle();
        Sound();
    }

    /// <summary>Ends a running fade immediately.</summary>
    void Settle()
    {
        if (fades) source.Clip = next;
        fades = false;
        share = 1;
        Sound();
    }

    void Sound() => source.Volume = IsMuted ? 0 : volume * share;
}
