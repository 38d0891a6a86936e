using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// The game's access to all sound. A frame begins with <see cref="Update"/> and ends with <see cref="Submit"/>. In between,
/// all sound clocks stand still, and everything that is started is heard together.
/// </summary>
public sealed class SoundSystem
{
    /// <summary>The system that sources use unless they are given another one.</summary>
    public static SoundSystem Main { get; set; } = new();

    readonly List<MixerCommand> commands = new(256);
    readonly Stack<Voice> freeVoices = new();

    public SoundSystem() => Output = new StepOutput(Mixer);

    public Mixer Mixer { get; } = new();

    /// <summary>Where the sound is played. Hosts with a sound device set their own output.</summary>
    public ISoundOutput Output { get; set; }

    /// <summary>The output frame that was heard at the start of this game frame.</summary>
    public double HeardFrame { get; private set; }

    /// <summary>The <see cref="Clock.Seconds"/> when <see cref="HeardFrame"/> was measured, to convert between the two.</summary>
    public double HeardTime { get; private set; }

    /// <summary>Whether <see cref="Load"/> decodes before it returns, which makes runs repeatable.</summary>
    public bool DecodesAtOnce { get; set; }

    /// <summary>Raised when the sound has switched to another device.</summary>
    public event Action? OutputChanged;

    /// <param name="seconds">Real time since the last frame.</param>
    public void Update(double seconds)
    {
        Submit();
        HeardTime = Clock.Seconds;
        HeardFrame = Math.Max(HeardFrame, Output.Advance(seconds));
        while (Mixer.TryRead(out var playback))
        {
            var voice = playback.Voice!;
            voice.Channel!.Source.OnPlaybackChanged(playback);
            if (!voice.IsOneShot) continue;
            voice.Sound = null;
            freeVoices.Push(voice);
        }
    }

    /// <summary>Hands all commands of this frame to the mixer.</summary>
    public void Submit()
    {
        if (commands.Count == 0) return;
        Mixer.Submit(commands);
        commands.Clear();
    }

    /// <summary>Pauses all sound. <see cref="Resume"/> continues from the same sample.</summary>
    public void Suspend()
    {
        Send(new(CommandKind.Suspend));
        Submit();
    }

    public void Resume()
    {
        Send(new(CommandKind.Resume));
        Submit();
    }

    /// <summary>
    /// Loads a sound from a file and decodes it in the background. With <paramref name="opened"/>, its length is known on
    /// return; use this only for small files, as the call then waits until the file has been read.
    /// </summary>
    public Sound Load(string path, bool opened = false)
    {
        var sound = new Sound(Path.GetFileNameWithoutExtension(path));
        if (opened || DecodesAtOnce) sound.Open(path);
        if (DecodesAtOnce) Decode();
        else Task.Run(Decode);
        return sound;

        void Decode()
        {
            if (!opened && !DecodesAtOnce) sound.Open(path);
            sound.Decode();
            Loop.Post(sound.FinishLoading);
        }
    }

    /// <summary>Called by outputs, from any thread, when the device has changed.</summary>
    public void NotifyOutputChanged() => Loop.Post(() => Listeners.Raise(ref OutputChanged, nameof(SoundSystem)));

    /// <summary>Returns the output frame heard at a time, past or future. Doesn't change during a game frame.</summary>
    internal double FrameAt(double moment) => HeardFrame + (moment - HeardTime) * Mixer.Rate;

    internal void Send(in MixerCommand command) => commands.Add(command);

    internal Voice GetFreeVoice() => freeVoices.TryPop(out var voice) ? voice : new Voice { IsOneShot = true };
}
