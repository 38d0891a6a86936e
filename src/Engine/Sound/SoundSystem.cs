using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// The game's side of all sound. A frame begins with <see cref="Update"/> and ends with <see cref="Submit"/>; everything
/// in between sees one moment of every clock and is heard together.
/// </summary>
public sealed class SoundSystem
{
    /// <summary>What sources use unless they are given another.</summary>
    public static SoundSystem Main { get; set; } = new();

    readonly List<Order> orders = new(256);
    readonly Stack<Voice> freeVoices = new();

    public SoundSystem() => Output = new StepOutput(Mixer);

    public Mixer Mixer { get; } = new();

    /// <summary>A host with a sound device puts it here.</summary>
    public ISoundOutput Output { get; set; }

    /// <summary>The output frame heard at the beginning of this frame.</summary>
    public double Heard { get; private set; }

    /// <summary>The <see cref="Clock.Seconds"/> at which that was so: from there touches and starts of sounds are measured.</summary>
    public double Moment { get; private set; }

    /// <summary>Lets repeatable runs decode inside the call that loads.</summary>
    public bool DecodesAtOnce { get; set; }

    /// <summary>Sound now leaves by another device.</summary>
    public event Action? OutputChanged;

    /// <param name="seconds">Real time since the last frame.</param>
    public void Update(double seconds)
    {
        Submit();
        Moment = Clock.Seconds;
        Heard = Math.Max(Heard, Output.Advance(seconds));
        while (Mixer.TryRead(out var movement))
        {
            var voice = movement.Voice!;
            voice.Strip!.Source.Hear(movement);
            if (!voice.IsOneShot) continue;
            voice.Sound = null;
            freeVoices.Push(voice);
        }
    }

    /// <summary>Hands over all that the frame asked for.</summary>
    public void Submit()
    {
        if (orders.Count == 0) return;
        Mixer.HandOver(orders);
        orders.Clear();
    }

    /// <summary>Everything stands still and goes on from the same sample after <see cref="Resume"/>.</summary>
    public void Suspend()
    {
        Ask(new(OrderKind.Suspend));
        Submit();
    }

    public void Resume()
    {
        Ask(new(OrderKind.Resume));
        Submit();
    }

    /// <summary>
    /// A sound from a file, decoded in the background. With <paramref name="opened"/> its length is known on return;
    /// that reads the file within the call, so it is meant for small ones.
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
            Loop.Post(sound.Settle);
        }
    }

    /// <summary>For outputs, from any thread: the device has changed.</summary>
    public void TellOutputChanged() => Loop.Post(() => Listeners.Tell(ref OutputChanged, nameof(SoundSystem)));

    /// <summary>The output frame that is, was or will be heard at a moment; one answer for the whole of a frame.</summary>
    internal double HeardAt(double moment) => Heard + (moment - Moment) * Mixer.Rate;

    internal void Ask(in Order order) => orders.Add(order);

    internal Voice FreeVoice() => freeVoices.TryPop(out var voice) ? voice : new Voice { IsOneShot = true };
}
