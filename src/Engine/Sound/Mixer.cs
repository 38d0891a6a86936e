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
    const int MostVoices = 256;

    readonly Lock gate = new();
    List<Order> handedOver = new(1024);
    List<Order> taken = new(1024);

    readonly List<Voice> playing = new(MostVoices);
    readonly Ring<Movement> movements = new(8192);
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
            TakeOrders();
            var (left, right) = (restLeft, restRight);
            restLeft = restRight = 0;
            if (left != 0 || right != 0) Smooth(block, left, right);
            for (var i = playing.Count - 1; i >= 0; i--) Play(playing[i], block);
            limiter.Hold(block);
            Volatile.Write(ref frame, frame + block.Length / 2);
            output = output[block.Length..];
        }
        Volatile.Write(ref busy, 0);
    }

    /// <summary>Queues the orders of one game frame, which are carried out before the next block is mixed.</summary>
    internal void HandOver(List<Order> orders)
    {
        lock (gate) handedOver.AddRange(orders);
    }

    internal bool TryRead(out Movement movement) => movements.TryRead(out movement);

    void TakeOrders()
    {
        if (!gate.TryEnter()) return;
        (handedOver, taken) = (taken, handedOver);
        gate.Exit();
        foreach (ref readonly var order in CollectionsMarshal.AsSpan(taken)) Obey(order);
        taken.Clear();
    }

    void Obey(in Order order)
    {
        if (order.Kind is OrderKind.Suspend or OrderKind.Resume)
        {
            suspended = order.Kind == OrderKind.Suspend;
            return;
        }
        var strip = order.Strip!;
        var voice = strip.Clip;
        if (order.Number > 0) voice.Number = order.Number;
        switch (order.Kind)
        {
            case OrderKind.Clip:
                voice.Sound = order.Sound;
                MoveTo(voice, 0);
                voice.Running = false;
                break;
            case OrderKind.Play when voice.Sound != null:
                if (voice.Over) MoveTo(voice, 0);
                voice.Start = order.Value;
                Begin(voice, strip);
                break;
            case OrderKind.Pause:
                voice.Running = false;
                break;
            case OrderKind.Stop:
                MoveTo(voice, 0);
                voice.Running = false;
                foreach (var other in playing)
                    if (other.IsOneShot && other.Strip == strip) other.Running = false;
                break;
            case OrderKind.Seek when voice.Sound != null:
                MoveTo(voice, Math.Round(order.Value * voice.Sound.Rate));
                break;
            case OrderKind.Loop:
                voice.Loops = order.Value != 0;
                break;
            case OrderKind.Volume:
                strip.Volume = (float)order.Value;
                break;
            case OrderKind.Mirror:
                strip.IsMirrored = order.Value != 0;
                break;
            case OrderKind.Pitch:
                strip.Pitch = order.Value;
                break;
            case OrderKind.OneShot:
                voice = order.Voice!;
                voice.Sound = order.Sound;
                voice.Scale = (float)order.Value;
                MoveTo(voice, 0);
                Begin(voice, strip);
                break;
        }
    }

    static void MoveTo(Voice voice, double phase)
    {
        voice.Phase = phase;
        voice.Jumped = true;
        voice.Over = false;
    }

    void Begin(Voice voice, Strip strip)
    {
        voice.Strip = strip;
        voice.Running = true;
        if (voice.Listed) return;
        if (playing.Count == MostVoices)
        {
            End(voice, frame);
            return;
        }
        voice.Listed = true;
        playing.Add(voice);
    }

    void Play(Voice voice, Span<float> block)
    {
        var strip = voice.Strip!;
        var sound = voice.Sound;
        if (sound is { IsLost: true }) End(voice, frame);

        // The offset at which the voice starts in this block, and its speed from there
        var start = 0;
        var speed = 0.0;
        if (voice.Running && !suspended)
        {
            start = (int)Math.Clamp(Math.Round(voice.Start - frame), 0, block.Length / 2);
            speed = strip.Pitch * sound!.Rate / Rate;
            if (start * 2 == block.Length || !voice.IsFed(block.Length / 2, speed)) speed = 0;
        }
        var rest = block[(start * 2)..];
        var enters = Change(voice, speed, frame + start, rest);
        if (speed > 0)
        {
            var (left, right) = (rest[0], rest[1]);
            var (lastLeft, lastRight) = (rest[^2], rest[^1]);
            var gain = strip.Volume * voice.Scale;
            if (enters) voice.Gain = gain;
            var middle = voice.Phase > 0;
            var done = voice.Mix(rest, speed, gain);
            (voice.LastLeft, voice.LastRight) = (rest[^2] - lastLeft, rest[^1] - lastRight);
            if (enters && middle) Smooth(rest, left - rest[0], right - rest[1]);
            if (voice.Phase >= sound!.Frames) End(voice, frame + start + done);
        }
        if (voice.Running) return;
        if (voice.IsOneShot && !voice.Over) End(voice, frame); // stopped together with its source
        voice.Listed = false;
        playing.Remove(voice);
    }

    /// <summary>
    /// Reports to the game when a voice changes its position, speed or looping, and removes the click where it is cut off.
    /// Returns whether the signal jumps.
    /// </summary>
    bool Change(Voice voice, double speed, double at, Span<float> block)
    {
        if (speed == voice.Speed && !voice.Jumped && voice.TellsLoop == voice.Loops) return false;
        var wasSounding = voice.Speed > 0;
        var breaks = voice.Jumped || (speed > 0) != wasSounding;
        if (breaks && wasSounding) Smooth(block, voice.LastLeft, voice.LastRight);
        (voice.Speed, voice.Jumped, voice.TellsLoop) = (speed, false, voice.Loops);
        if (!voice.IsOneShot) Tell(voice, at, speed, ended: false);
        return breaks;
    }

    void End(Voice voice, double at)
    {
        voice.Running = false;
        voice.Over = true;
        voice.Speed = 0;
        Tell(voice, at, 0, ended: true);
    }

    void Tell(Voice voice, double at, double speed, bool ended)
    {
        var rate = voice.Sound?.Rate ?? Rate;
        movements.TryWrite(new(voice, at, voice.Phase / rate, speed / rate, voice.Loops, ended, voice.Number));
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
