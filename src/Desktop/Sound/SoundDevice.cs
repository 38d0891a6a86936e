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
    const double LostAfterSeconds = 0.15;
    const int CheckMilliseconds = 100;
    const double SecondsToStart = 5;
    const double FirstRetrySeconds = 2, MaxRetrySeconds = 60;

    /// <summary>
    /// Seconds that short buffers last, and the longest time between two gaps that count as a series. After
    /// <see cref="MaxGaps"/> gaps in a series, longer buffers are used.
    /// </summary>
    const double ShortBufferSeconds = 0.03, GapWindow = 10;
    const int MaxGaps = 3;

    /// <summary>
    /// Words in device names that mark wireless devices with a long delay. Headsets that are only called "wireless" mostly
    /// have a radio of their own, which is fast.
    /// </summary>
    static readonly string[] wireless = ["bluetooth", "bluez", "airpods", "buds", "hands-free"];

    readonly SoundSystem sounds;
    readonly StepOutput fallbackOutput;
    readonly OutputClock clock = new();
    readonly ManualResetEventSlim stopRequested = new();
    readonly Thread monitor;
    GCHandle self;
    double lastPull = double.MinValue;
    double openedAt, startedAt, lag;
    int pullFrames, readings;
    double lastGap;
    int gaps;
    bool hasShortBuffers = OpenAlSettings.CanBeSet;
    volatile bool isSuspended;
    /// <summary>Whether the game was suspended at the last check.</summary>
    bool wasSuspended;

    public SoundDevice(SoundSystem sounds)
    {
        this.sounds = sounds;
        fallbackOutput = new(sounds.Mixer);
        sounds.Output = this;
        self = GCHandle.Alloc(this);
        monitor = new(MonitorDevice) { IsBackground = true, Name = "Sound device" };
        monitor.Start();
    }

    /// <summary>Whether a device requests samples, or will do so as soon as the game resumes.</summary>
    public bool IsAlive => isSuspended || Clock.SystemSeconds - Volatile.Read(ref lastPull) < LostAfterSeconds;

    /// <summary>Seconds without a gap after which short buffers are tried again between two songs. Doubles each time.</summary>
    public double ShortBufferRetrySeconds { get; set; } = 180;

    public double Delay => IsAlive ? Volatile.Read(ref lag) + (double)pullFrames / Mixer.Rate : 0;

    public double Advance(double seconds) =>
        IsAlive ? clock.FrameAt(Clock.SystemSeconds) - Volatile.Read(ref lag) * Mixer.Rate : fallbackOutput.Advance(seconds);

    public void Dispose()
    {
        stopRequested.Set();
        monitor.Join();
        stopRequested.Dispose();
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
        var now = Clock.SystemSeconds;
        pullFrames = samples.Length / 2;
        if (now - lastPull > ShortBufferSeconds && !IsStarting)
        {
            gaps = now - lastGap > GapWindow ? 1 : gaps + 1;
            lastGap = now;
        }
        clock.OnPull(sounds.Mixer.Frame, pullFrames, now);
        Volatile.Write(ref lastPull, now);
        sounds.Mixer.Fill(samples);
    }

    void MonitorDevice()
    {
        var device = Open();
        if (device == null) Log.Warning("There is no sound device; the game runs silently.");
        double wait = FirstRetrySeconds, untilNextTry = wait;
        while (!stopRequested.Wait(CheckMilliseconds))
        {
            var hasChanged = device == null || HasChanged(device);
            var isTooShort = hasShortBuffers && gaps >= MaxGaps;
            var secondsWithoutGap = Clock.SystemSeconds - Math.Max(openedAt, lastGap);
            var triesShort = !hasShortBuffers && OpenAlSettings.CanBeSet
                && secondsWithoutGap > ShortBufferRetrySeconds && GameController.THIS is null;
            if (!hasChanged && !isTooShort && !triesShort && (IsAlive || IsStarting))
            {
                Follow(device!);
                continue;
            }
            if (device == null)
            {
                untilNextTry -= CheckMilliseconds / 1000.0;
                if (untilNextTry > 0) continue;
            }
            wait = device != null ? FirstRetrySeconds : Math.Min(wait * 2, MaxRetrySeconds);
            untilNextTry = wait;
            device = Reopen(device, hasChanged, triesShort);
        }
        device?.Dispose();
    }

    /// <summary>Suspends and resumes a working device together with the game, and measures its delay.</summary>
    void Follow(OpenAl device)
    {
        var suspended = Loop.IsSuspended && wasSuspended; // one check later, when the last sounds have faded
        if (suspended != isSuspended) SetSuspended(device, suspended);
        wasSuspended = Loop.IsSuspended;
        if (!isSuspended) MeasureLag(device);
    }

    /// <summary>Opens the default device again, with longer or shorter buffers if necessary; null if there is none.</summary>
    OpenAl? Reopen(OpenAl? device, bool hasChanged, bool triesShort)
    {
        var hadDevice = device != null;
        device?.Dispose();
        hasShortBuffers &= hasChanged && gaps < MaxGaps; // a device that a busy machine holds up also needs longer ones
        if (triesShort)
        {
            hasShortBuffers = true;
            gaps = 0;
            ShortBufferRetrySeconds *= 2;
        }
        device = Open();
        // A device that was only held up by a busy machine, and could be opened again, doesn't count as changed
        var hasOutputChanged = hasChanged ? hadDevice || device != null : device == null;
        if (hasOutputChanged) sounds.NotifyOutputChanged();
        return device;
    }

    bool IsStarting => Clock.SystemSeconds - startedAt < SecondsToStart;

    // The first notice of a new default device only names the one that has just been opened
    bool HasChanged(OpenAl device) =>
        (OpenAl.TakeDefaultChanged() && Clock.SystemSeconds - openedAt > SecondsToStart) || !device.IsConnected;

    /// <summary>Pauses or resumes the device. A suspended game is silent, so no samples have to be requested.</summary>
    void SetSuspended(OpenAl device, bool suspended)
    {
        startedAt = Clock.SystemSeconds; // as after a start, the first requests may come late
        Volatile.Write(ref lastPull, startedAt);
        device.IsRunning = !suspended;
        isSuspended = suspended;
    }

    OpenAl? Open()
    {
        try
        {
            clock.Restart();
            openedAt = startedAt = Clock.SystemSeconds;
            readings = 0;
            isSuspended = false;
            var device = OpenAl.Open(&Pull, (void*)GCHandle.ToIntPtr(self), Mixer.Rate, hasShortBuffers);
            SettingController.IsOutputWireless = device != null
                && Array.Exists(wireless, word => device.Name.Contains(word, StringComparison.OrdinalIgnoreCase));
            return device;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException
            or BadImageFormatException or TypeInitializationException)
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
        var measured = Math.Clamp((clock.FrameAt(Clock.SystemSeconds) - heard) / Mixer.Rate, 0, 1);
        var weight = Math.Max(0.02, 1.0 / ++readings);
        Volatile.Write(ref lag, lag + (measured - lag) * weight);
    }
}
