namespace Hitline.Engine;

/// <summary>
/// Plays a clip, and any number of one-shots at the same time. All changes made in a frame take effect together at its end,
/// on the same sample. Positions and <see cref="IsPlaying"/> follow what is heard, and stay the same for a whole frame.
/// </summary>
public sealed class SoundSource : IShared
{
    readonly SoundSystem system;
    readonly Strip strip;
    readonly Queue<Movement> coming = new(8);
    Movement movement;
    int orders, lastJump, lastStart;
    int oneShots;
    bool playing;
    Sound? clip;
    float volume = 1, pitch = 1;
    bool loop, mirrored;

    public SoundSource(SoundSystem? system = null)
    {
        this.system = system ?? SoundSystem.Main;
        strip = new(this);
    }

    /// <summary>The sound to play. Setting a different one stops the source and resets its position to 0.</summary>
    public Sound? Clip
    {
        get => clip;
        set
        {
            if (value == clip) return;
            clip = value;
            playing = false;
            Jump(0);
            Ask(OrderKind.Clip, sound: value);
        }
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => volume;
        set => Ask(OrderKind.Volume, volume = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1));
    }

    /// <summary>Playback speed: at 2, the clip sounds an octave higher and takes half the time.</summary>
    public float Pitch
    {
        get => pitch;
        set => Ask(OrderKind.Pitch, pitch = float.IsNaN(value) ? 1 : Math.Clamp(value, 0, 8));
    }

    /// <summary>Whether the left and the right channel are swapped.</summary>
    public bool Mirrored
    {
        get => mirrored;
        set => Ask(OrderKind.Mirror, (mirrored = value) ? 1 : 0);
    }

    public bool Loop
    {
        get => loop;
        set => Ask(OrderKind.Loop, (loop = value) ? 1 : 0);
    }

    /// <summary>Position in the clip that is heard now, in seconds. Values outside of the clip are clamped when set.</summary>
    public double Position
    {
        get => PositionAt(system.Heard);
        set
        {
            var length = clip?.Length ?? 0;
            var position = double.IsNaN(value) ? 0 : Math.Clamp(value, 0, length > 0 ? length : double.MaxValue);
            Jump(position);
            Ask(OrderKind.Seek, position);
        }
    }

    /// <summary>
    /// The pitch that is heard in this frame, which follows a change of <see cref="Pitch"/> a little later. While nothing
    /// is heard, it equals <see cref="Pitch"/>.
    /// </summary>
    public float HeardPitch
    {
        get
        {
            Follow();
            return movement.Speed > 0 ? (float)(movement.Speed * Mixer.Rate) : pitch;
        }
    }

    /// <summary>Whether the clip or a one-shot is playing.</summary>
    public bool IsPlaying
    {
        get
        {
            Follow();
            return playing || oneShots > 0;
        }
    }

    /// <summary>Starts the clip, or resumes it after a pause. Does nothing while the clip plays.</summary>
    public void Play() => Start(0);

    /// <summary>
    /// Starts or resumes the clip so that it is first heard at a time of <see cref="Base.Clock.Seconds"/>, which should be
    /// at least <see cref="ISoundOutput.Delay"/> ahead.
    /// </summary>
    public void PlayAt(double moment) => Start(system.HeardAt(moment));

    void Start(double frame)
    {
        if (clip == null) return;
        Follow();
        if (!playing && movement.Ended) Jump(0);
        playing = true;
        lastStart = ++orders;
        Ask(OrderKind.Play, frame);
    }

    public void Pause()
    {
        playing = false;
        orders++;
        Ask(OrderKind.Pause);
    }

    /// <summary>Stops the clip and all one-shots, and returns the clip to its start.</summary>
    public void Stop()
    {
        playing = false;
        Jump(0);
        Ask(OrderKind.Stop);
    }

    public void PlayOneShot(Sound sound, float scale = 1)
    {
        oneShots++;
        system.Ask(new(OrderKind.OneShot, strip, scale, 0, sound, system.FreeVoice()));
    }

    internal void Hear(in Movement next)
    {
        if (next.Voice!.IsOneShot) oneShots--;
        else if (next.Number >= lastJump) coming.Enqueue(next);
    }

    void Jump(double position)
    {
        lastJump = ++orders;
        coming.Clear();
        movement = new(null, 0, position, 0, false, false, orders);
    }

    void Ask(OrderKind kind, double value = 0, Sound? sound = null) => system.Ask(new(kind, strip, value, orders, sound));

    void Follow()
    {
        while (coming.TryPeek(out var next) && next.Frame <= system.Heard)
        {
            movement = coming.Dequeue();
            if (movement.Ended && movement.Number >= lastStart) playing = false;
        }
    }

    double PositionAt(double frame)
    {
        Follow();
        var position = movement.Position + (frame - movement.Frame) * movement.Speed;
        var length = clip?.Length ?? 0;
        if (movement.Speed == 0 || length == 0) return movement.Position;
        return movement.Loops ? (position % length + length) % length : Math.Clamp(position, 0, length);
    }
}
