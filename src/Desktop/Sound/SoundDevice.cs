using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Settings;

namespace Hitline.Desktop.Sounds;

/// <summary>
/// Plays the game's sound on the default device. While there is no device, the game's frames pull the samples instead, so
/// that everything continues in silence.
/// </summary>
public sealed unsafe class SoundDevice : ISoundOutput, IDisposable
{
    const double LostAfter = 0.15;
    const int CheckMilliseconds = 100;
    const double SecondsToStart = 5;
    const double FirstWait = 2, LongestWait = 60;

    /// <summary>
    /// Seconds that short buffers last, and the longest time between two gaps that count as a series. After
    /// <see cref="MostGaps"/> gaps in a series, longer buffers are used.
    /// </summary>
    const double ShortBuffers = 0.03, Succession = 10;
    const int MostGaps = 3;

    /// <summary>
    /// Words in device names that mark wireless devices with a long delay. Headsets that are only called "wireless" mostly
    /// have a radio of their own, which is fast.
    /// </summary>
    static readonly string[] wireless = ["bluetooth", "bluez", "airpods", "buds", "hands-free"];

    readonly SoundSystem sounds;
    readonly StepOutput silence;
    readonly OutputClock clock = new();
    readonly ManualResetEventSlim ending = new();
    readonly Thread keeper;
    GCHandle self;
    double lastPull = double.MinValue;
    double openedAt, startedAt, lag;
    int gulp, readings;
    double lastGap;
    int gaps;
    bool hasShortBuffers = OpenAlSettings.AreOurs;
    volatile bool isResting;

    public SoundDevice(SoundSystem sounds)
    {
        this.sounds = sounds;
        silence = new(sounds.Mixer);
        sounds.Output = this;
        self = GCHandle.Alloc(this);
        keeper = new(Keep) { IsBackground = true, Name = "Sound device" };
        keeper.Start();
    }

    /// <summary>Whether a device requests samples, or will do so as soon as the game resumes.</summary>
    public bool IsAlive => isResting || Clock.Watch - Volatile.Read(ref lastPull) < LostAfter;

    /// <summary>Seconds without a gap after which short buffers are tried again between two songs. Doubles each time.</summary>
    public double Calm { get; set; } = 180;

    public double Delay => IsAlive ? Volatile.Read(ref lag) + (double)gulp / Mixer.Rate : 0;

    public double Advance(double seconds) =>
        IsAlive ? clock.FrameAt(Clock.Watch) - Volatile.Read(ref lag) * Mixer.Rate : silence.Advance(seconds);

    public void Dispose()
    {
        ending.Set();
        keeper.Join();
        ending.Dispose();
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Pull(void* user, void* samples, int bytes)
    {
        try
        {
            ((SoundDevice)GCHandle.FromIntPtr((nint)user).Target!).Fill(new(samples, bytes / sizeof(float)));
        }
        catch (Exception error)
        {
            new Span<byte>(samples, bytes).Clear();
            Log.ErrorOnce($"The mixer failed: {error}");
        }
        return bytes;
    }

    void Fill(Span<float> samples)
    {
        var now = Clock.Watch;
        gulp = samples.Length / 2;
        if (now - lastPull > ShortBuffers && !IsStarting) (gaps, lastGap) = (now - lastGap > Succession ? 1 : gaps + 1, now);
        clock.Pulled(sounds.Mixer.Frame, gulp, now);
        Volatile.Write(ref lastPull, now);
        sounds.Mixer.Fill(samples);
    }

    void Keep()
    {
        var device = Open();
        if (device == null) Log.Warning("There is no sound device; the game runs silently.");
        double wait = FirstWait, untilNextTry = wait;
        var wasSuspended = false;
        while (!ending.Wait(CheckMilliseconds))
        {
            var hasChanged = device == null || HasChanged(device);
            var isTooShort = hasShortBuffers && gaps >= MostGaps;
            var triesShort = !hasShortBuffers && OpenAlSettings.AreOurs && Clock.Watch - Math.Max(openedAt, lastGap) > Calm && GameController.THIS is null;
            if (!hasChanged && !isTooShort && !triesShort && (IsAlive || IsStarting))
            {
                var rests = Loop.IsSuspended && wasSuspended; // one check later, when the last sounds have faded
                if (rests != isResting) Rest(device!, rests);
                wasSuspended = Loop.IsSuspended;
                if (!isResting) MeasureLag(device!);
                continue;
            }
            if (device == null && (untilNextTry -= CheckMilliseconds / 1000.0) > 0) continue;

            var had = device != null;
            device?.Dispose();
            hasShortBuffers &= hasChanged && gaps < MostGaps; // a device that a busy machine holds up also needs longer ones
            if (triesShort) (hasShortBuffers, gaps, Calm) = (true, 0, Calm * 2);
            device = Open();
            // A device that was only held up by a busy machine, and could be opened again, doesn't count as changed
            if (hasChanged ? had || device != null : device == null) sounds.TellOutputChanged();
            wait = had ? FirstWait : Math.Min(wait * 2, LongestWait);
            untilNextTry = wait;
        }
        device?.Dispose();
    }

    bool IsStarting => Clock.Watch - startedAt < SecondsToStart;

    // The first notice of a new default device only names the one that has just been opened
    bool HasChanged(OpenAl device) => (OpenAl.TakeDefaultChanged() && Clock.Watch - openedAt > SecondsToStart) || !device.IsConnected;

    /// <summary>Pauses or resumes the device. A suspended game is silent, so no samples have to be requested.</summary>
    void Rest(OpenAl device, bool rests)
    {
        startedAt = Clock.Watch; // as after a start, the first requests may come late
        Volatile.Write(ref lastPull, startedAt);
        device.Runs = !rests;
        isResting = rests;
    }

    OpenAl? Open()
    {
        try
        {
            clock.Restart();
            openedAt = startedAt = Clock.Watch;
            (readings, isResting) = (0, false);
            var device = OpenAl.Open(&Pull, (void*)GCHandle.ToIntPtr(self), Mixer.Rate, hasShortBuffers);
            SettingController.IsOutputWireless = device != null && Array.Exists(wireless, word => device.Name.Contains(word, StringComparison.OrdinalIgnoreCase));
            return device;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException or BadImageFormatException or TypeInitializationException)
        {
            Log.ErrorOnce($"The sound library can't be used: {error.GetBaseException().Message}");
            return null;
        }
    }

    /// <summary>
    /// Measures how far the audible sound is behind the samples that the device has requested. After some readings, the
    /// value changes only slowly, as notes would move unevenly otherwise.
    /// </summary>
    void MeasureLag(OpenAl device)
    {
        if (!IsAlive) return;
        var heard = sounds.Mixer.Frame - device.Latency * Mixer.Rate;
        var measured = Math.Clamp((clock.FrameAt(Clock.Watch) - heard) / Mixer.Rate, 0, 1);
        var share = Math.Max(0.02, 1.0 / ++readings);
        Volatile.Write(ref lag, lag + (measured - lag) * share);
    }
}
