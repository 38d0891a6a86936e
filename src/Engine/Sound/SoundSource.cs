namespace Hitline.Engine;

/// <summary>
/// Plays a clip, and any number of one-shots at the same time. All changes made in a frame take effect together at its end,
/// on the same sample. Positions and <see cref="IsPlaying"/> follow what is heard, and stay the same for a whole frame.
/// </summary>
public sealed class SoundSource : IShared
{
    readonly SoundSystem system;
    readonly MixerChannel channel;
    readonly Queue<PlaybackState> upcoming = new(8);
    PlaybackState playback;
    int sequence, lastJump, lastStart;
    int oneShots;
    bool playing;
    Sound? clip;
    float volume = 1, pitch = 1;
    bool loop, mirrored;

    public SoundSource(SoundSystem? system = null)
    {
        this.system = system ?? SoundSystem.Main;
        channel = new(this);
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
            Send(CommandKind.Clip, sound: value);
        }
    }

    /// <summary>0 to 1.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            Send(CommandKind.Volume, volume);
        }
    }

    /// <summary>Playback speed: at 2, the clip sounds an octave higher and takes half the time.</summary>
    public float Pitch
    {
        get => pitch;
        set
        {
            pitch = float.IsNaN(value) ? 1 : Math.Clamp(value, 0, 8);
            Send(CommandKind.Pitch, pitch);
        }
    }

    /// <summary>Whether the left and the right channel are swapped.</summary>
    public bool Mirrored
    {
        get => mirrored;
        set
        {
            mirrored = value;
            Send(CommandKind.Mirror, value ? 1 : 0);
        }
    }

    public bool Loop
    {
        get => loop;
        set
        {
            loop = value;
            Send(CommandKind.Loop, value ? 1 : 0);
        }
    }

    /// <summary>Position in the clip that is heard now, in seconds. Values outside of the clip are clamped when set.</summary>
    public double Position
    {
        get => PositionAt(system.HeardFrame);
        set
        {
            var length = clip?.Length ?? 0;
            var end = length > 0 ? length : double.MaxValue;
            var position = double.IsNaN(value) ? 0 : Math.Clamp(value, 0, end);
            Jump(position);
            Send(CommandKind.Seek, position);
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
            UpdatePlayback();
            return playback.Speed > 0 ? (float)(playback.Speed * Mixer.Rate) : pitch;
        }
    }

    /// <summary>Whether the clip or a one-shot is playing.</summary>
    public bool IsPlaying
    {
        get
        {
            UpdatePlayback();
            return playing || oneShots > 0;
        }
    }

    /// <summary>Starts the clip, or resumes it after a pause. Does nothing while the clip plays.</summary>
    public void Play() => Start(0);

    /// <summary>
    /// Starts or resumes the clip so that it is first heard at a time of <see cref="Base.Clock.Seconds"/>, which should be
    /// at least <see cref="ISoundOutput.Delay"/> ahead.
    /// </summary>
    public void PlayAt(double moment) => Start(system.FrameAt(moment));

    void Start(double frame)
    {
        if (clip == null) return;
        UpdatePlayback();
        if (!playing && playback.Ended) Jump(0);
        playing = true;
        lastStart = ++sequence;
        Send(CommandKind.Play, frame);
    }

    public void Pause()
    {
        playing = false;
        sequence++;
        Send(CommandKind.Pause);
    }

    /// <summary>Stops the clip and all one-shots, and returns the clip to its start.</summary>
    public void Stop()
    {
        playing = false;
        Jump(0);
        Send(CommandKind.Stop);
    }

    public void PlayOneShot(Sound sound, float scale = 1)
    {
        oneShots++;
        system.Send(new(CommandKind.OneShot, channel, scale, 0, sound, system.GetFreeVoice()));
    }

    internal void OnPlaybackChanged(in PlaybackState next)
    {
        if (next.Voice!.IsOneShot) oneShots--;
        else if (next.Sequence >= lastJump) upcoming.Enqueue(next);
    }

    void Jump(double position)
    {
        lastJump = ++sequence;
        upcoming.Clear();
        playback = new(null, 0, position, 0, false, false, sequence);
    }

    void Send(CommandKind kind, double value = 0, Sound? sound = null) =>
        system.Send(new(kind, channel, value, sequence, sound));

    void UpdatePlayback()
    {
        while (upcoming.TryPeek(out var next) && next.Frame <= system.HeardFrame)
        {
            playback = upcoming.Dequeue();
            if (playback.Ended && playback.Sequence >= lastStart) playing = false;
        }
    }

    double PositionAt(double frame)
    {
        UpdatePlayback();
        var position = playback.Position + (frame - playback.Frame) * playback.Speed;
        var length = clip?.Length ?? 0;
        if (playback.Speed == 0 || length == 0) return playback.Position;
        return playback.Loops ? (position % length + length) % length : Math.Clamp(position, 0, length);
    }
}
