using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>
/// The one tune behind the screens. It fades into the next one, and the last wish counts: a new one turns a running
/// fade around from where it is.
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

    /// <summary>It goes on, but nobody hears it.</summary>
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

    /// <summary>Does nothing while that clip plays already. None ends the music.</summary>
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

    /// <summary>Goes on after a pause.</summary>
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

    /// <summary>One frame of a fade.</summary>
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

    /// <summary>Brings a fade to its end at once.</summary>
    void Settle()
    {
        if (fades) source.Clip = next;
        fades = false;
        share = 1;
        Sound();
    }

    void Sound() => source.Volume = IsMuted ? 0 : volume * share;
}
