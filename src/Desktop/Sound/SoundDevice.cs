using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Settings;

namespace Hitline.Desktop.Sounds;

/// <summary>
/// The machine's sound. While there is no device, or it has gone, the game's frames pull the samples in its place, so
/// that everything runs on in silence.
/// </summary>
public sealed unsafe class SoundDevice : ISoundOutput, IDisposable
{
    const double LostAfter = 0.15;
    const int CheckMilliseconds = 100;
    const double SecondsToStart = 5;
    const double FirstWait = 2, LongestWait = 60;

    /// <summary>Short buffers last so long, and are given up when they have run dry so often, each time soon after the last.</summary>
    const double ShortBuffers = 0.03, Succession = 10;
    const int MostGaps = 3;

    /// <summary>
    /// By such words in their names systems tell which devices are wireless and late. Headsets that call themselves just
    /// "wireless" mostly have a radio of their own, which is quick.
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

    /// <summary>A device takes samples, or will as soon as the game goes on.</summary>
    public bool IsAlive => isResting || Clock.Watch - Volatile.Read(ref lastPull) < LostAfter;

    /// <summary>After so many seconds without a gap short buffers are tried again, between two songs. Each time it takes twice as long.</summary>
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
                var rests = Loop.IsSuspended && wasSuspended; // what sounded last has faded by then
                if (rests != isResting) Rest(device!, rests);
                wasSuspended = Loop.IsSuspended;
                if (!isResting) MeasureLag(device!);
                continue;
            }
            if (device == null && (untilNextTry -= CheckMilliseconds / 1000.0) > 0) continue;

            var had = device != null;
            device?.Dispose();
            hasShortBuffers &= hasChanged && gaps < MostGaps; // a machine that holds the device up needs longer ones, too
            if (triesShort) (hasShortBuffers, gaps, Calm) = (true, 0, Calm * 2);
            device = Open();
            // A busy machine may only have held the device up
            if (hasChanged ? had || device != null : device == null) sounds.TellOutputChanged();
            wait = had ? FirstWait : Math.Min(wait * 2, LongestWait);
            untilNextTry = wait;
        }
        device?.Dispose();
    }

    bool IsStarting => Clock.Watch - startedAt < SecondsToStart;

    // The first notice of a default only names the one just opened
    bool HasChanged(OpenAl device) => (OpenAl.TakeDefaultChanged() && Clock.Watch - openedAt > SecondsToStart) || !device.IsConnected;

    /// <summary>A suspended game is silent: nobody has to ask it for that.</summary>
    void Rest(OpenAl device, bool rests)
    {
        startedAt = Clock.Watch; // as after a start, the first pulls may come late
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

    /// <summary>How far the ear is behind what the device has asked for. It soon moves slowly, or notes would jerk.</summary>
    void MeasureLag(OpenAl device)
    {
        if (!IsAlive) return;
        var heard = sounds.Mixer.Frame - device.Latency * Mixer.Rate;
        var measured = Math.Clamp((clock.FrameAt(Clock.Watch) - heard) / Mixer.Rate, 0, 1);
        var share = Math.Max(0.02, 1.0 / ++readings);
        Volatile.Write(ref lag, lag + (measured - lag) * share);
    }
}
