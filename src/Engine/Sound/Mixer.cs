using System.Runtime.InteropServices;

namespace Hitline.Engine;

/// <summary>
/// Mixes all sounds that are playing. The owner of the output pulls samples from it, on a thread of its own or step by
/// step. Mixing allocates no memory and never waits for a lock.
/// </summary>
public sealed class Mixer
{
    /// <summary>Output frames per second; a frame is a left and a right sample.</summary>
    public const int Rate = 44100;

    const int BlockFrames = 256;
    const int MaxVoices = 256;

    readonly Lock gate = new();
    List<MixerCommand> submitted = new(1024);
    List<MixerCommand> executing = new(1024);

    readonly List<Voice> playing = new(MaxVoices);
    readonly RingBuffer<PlaybackState> playbackStates = new(8192);
    readonly Limiter limiter = new();
    long frame;
    bool suspended;
    int busy;
    float restLeft, restRight;

    /// <summary>Frames mixed so far.</summary>
    public long Frame => Volatile.Read(ref frame);

    /// <summary>Fills the buffer with the next frames. Only one caller is served at a time; any other gets silence.</summary>
    public void Fill(Span<float> output)
    {
        output.Clear();
        if (Interlocked.Exchange(ref busy, 1) == 1) return;
        while (output.Length > 1)
        {
            var block = output[..Math.Min(output.Length & ~1, BlockFrames * 2)];
            ExecuteCommands();
            var (left, right) = (restLeft, restRight);
            restLeft = restRight = 0;
            if (left != 0 || right != 0) Smooth(block, left, right);
            for (var i = playing.Count - 1; i >= 0; i--) Play(playing[i], block);
            limiter.Process(block);
            Volatile.Write(ref frame, frame + block.Length / 2);
            output = output[block.Length..];
        }
        Volatile.Write(ref busy, 0);
    }

    /// <summary>Queues the commands of one game frame, which are carried out before the next block is mixed.</summary>
    internal void Submit(List<MixerCommand> commands)
    {
        lock (gate) submitted.AddRange(commands);
    }

    internal bool TryRead(out PlaybackState playback) => playbackStates.TryRead(out playback);

    void ExecuteCommands()
    {
        if (!gate.TryEnter()) return;
        (submitted, executing) = (executing, submitted);
        gate.Exit();
        foreach (ref readonly var command in CollectionsMarshal.AsSpan(executing)) Execute(command);
        executing.Clear();
    }

    void Execute(in MixerCommand command)
    {
        if (command.Kind is CommandKind.Suspend or CommandKind.Resume)
        {
            suspended = command.Kind == CommandKind.Suspend;
            return;
        }
        var channel = command.Channel!;
        var voice = channel.Clip;
        if (command.Sequence > 0) voice.Sequence = command.Sequence;
        switch (command.Kind)
        {
            case CommandKind.Clip:
                voice.Sound = command.Sound;
                MoveTo(voice, 0);
                voice.IsPlaying = false;
                break;
            case CommandKind.Play when voice.Sound != null:
                if (voice.IsFinished) MoveTo(voice, 0);
                voice.Start = command.Value;
                Begin(voice, channel);
                break;
            case CommandKind.Pause:
                voice.IsPlaying = false;
                break;
            case CommandKind.Stop:
                MoveTo(voice, 0);
                voice.IsPlaying = false;
                foreach (var other in playing)
                    if (other.IsOneShot && other.Channel == channel) other.IsPlaying = false;
                break;
            case CommandKind.Seek when voice.Sound != null:
                MoveTo(voice, Math.Round(command.Value * voice.Sound.Rate));
                break;
            case CommandKind.Loop:
                voice.Loops = command.Value != 0;
                break;
            case CommandKind.Volume:
                channel.Volume = (float)command.Value;
                break;
            case CommandKind.Mirror:
                channel.IsMirrored = command.Value != 0;
                break;
            case CommandKind.Pitch:
                channel.Pitch = command.Value;
                break;
            case CommandKind.OneShot:
                voice = command.Voice!;
                voice.Sound = command.Sound;
                voice.Scale = (float)command.Value;
                MoveTo(voice, 0);
                Begin(voice, channel);
                break;
        }
    }

    static void MoveTo(Voice voice, double phase)
    {
        voice.Phase = phase;
        voice.Jumped = true;
        voice.IsFinished = false;
    }

    void Begin(Voice voice, MixerChannel channel)
    {
        voice.Channel = channel;
        voice.IsPlaying = true;
        if (voice.IsInMixer) return;
        if (playing.Count == MaxVoices)
        {
            End(voice, frame);
            return;
        }
        voice.IsInMixer = true;
        playing.Add(voice);
    }

    void Play(Voice voice, Span<float> block)
    {
        var channel = voice.Channel!;
        var sound = voice.Sound;
        if (sound is { HasFailed: true }) End(voice, frame);

        // The offset at which the voice starts in this block, and its speed from there
        var start = 0;
        var speed = 0.0;
        if (voice.IsPlaying && !suspended)
        {
            start = (int)Math.Clamp(Math.Round(voice.Start - frame), 0, block.Length / 2);
            speed = channel.Pitch * sound!.Rate / Rate;
            if (start * 2 == block.Length || !voice.HasSamplesFor(block.Length / 2, speed)) speed = 0;
        }
        var rest = block[(start * 2)..];
        var enters = Change(voice, speed, frame + start, rest);
        if (speed > 0)
        {
            var (left, right) = (rest[0], rest[1]);
            var (lastLeft, lastRight) = (rest[^2], rest[^1]);
            var gain = channel.Volume * voice.Scale;
            if (enters) voice.Gain = gain;
            var middle = voice.Phase > 0;
            var done = voice.Mix(rest, speed, gain);
            (voice.LastLeft, voice.LastRight) = (rest[^2] - lastLeft, rest[^1] - lastRight);
            if (enters && middle) Smooth(rest, left - rest[0], right - rest[1]);
            if (voice.Phase >= sound!.Frames) End(voice, frame + start + done);
        }
        if (voice.IsPlaying) return;
        if (voice.IsOneShot && !voice.IsFinished) End(voice, frame); // stopped together with its source
        voice.IsInMixer = false;
        playing.Remove(voice);
    }

    /// <summary>
    /// Reports to the game when a voice changes its position, speed or looping, and removes the click where it is cut off.
    /// Returns whether the signal jumps.
    /// </summary>
    bool Change(Voice voice, double speed, double at, Span<float> block)
    {
        if (speed == voice.Speed && !voice.Jumped && voice.ReportedLoops == voice.Loops) return false;
        var wasSounding = voice.Speed > 0;
        var breaks = voice.Jumped || (speed > 0) != wasSounding;
        if (breaks && wasSounding) Smooth(block, voice.LastLeft, voice.LastRight);
        voice.Speed = speed;
        voice.Jumped = false;
        voice.ReportedLoops = voice.Loops;
        if (!voice.IsOneShot) ReportPlayback(voice, at, speed, ended: false);
        return breaks;
    }

    void End(Voice voice, double at)
    {
        voice.IsPlaying = false;
        voice.IsFinished = true;
        voice.Speed = 0;
        ReportPlayback(voice, at, 0, ended: true);
    }

    void ReportPlayback(Voice voice, double at, double speed, bool ended)
    {
        var rate = voice.Sound?.Rate ?? Rate;
        playbackStates.TryWrite(new(voice, at, voice.Phase / rate, speed / rate, voice.Loops, ended, voice.Sequence));
    }

    /// <summary>Fades a jump of the signal out within a few milliseconds, so that it doesn't click.</summary>
    void Smooth(Span<float> block, float left, float right)
    {
        const float Decay = 0.985f;
        const float Inaudible = 1e-5f;
        for (var i = 0; i < block.Length; i += 2)
        {
            block[i] += left;
            block[i + 1] += right;
            left *= Decay;
            right *= Decay;
        }
        restLeft += left;
        restRight += right;
        if (Math.Abs(restLeft) + Math.Abs(restRight) < Inaudible) restLeft = restRight = 0;
    }
}
