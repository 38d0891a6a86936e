using System.Diagnostics;
using Hitline.Desktop.Sounds;
using Hitline.Engine;

namespace Hitline.Desktop.Tests;

[Collection("Static state")]
public sealed class SoundDeviceTests : IDisposable
{
    readonly SoundDevice device;
    double lastFrame = Watch;

    public SoundDeviceTests()
    {
        Loop.Reset();
        device = new(SoundSystem.Main);
        Assert.True(SpinWait.SpinUntil(() => device.IsAlive, 10_000), "no sound device opens");
        Run(0.5);
    }

    public void Dispose()
    {
        device.Dispose();
        Loop.Reset();
    }

    static double Watch => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    [Fact]
    public void Played_sound_reaches_the_device_and_the_clock_follows_it() => WhenCalm(() =>
    {
        // A click every half second
        var samples = new short[4 * Mixer.Rate];
        for (var i = 0; i < samples.Length; i += Mixer.Rate / 2) samples[i] = 16000;
        var source = new SoundSource { Clip = new("clicks", samples, channels: 1) };
        double began = 0;
        var heard = NullSink.Record(() =>
        {
            source.Play();
            began = Watch;
            Run(2.6, () => Assert.InRange(source.Position, lastFrame - began - 0.15, Watch - began));
            source.Stop();
        });

        var clicks = Enumerable.Range(0, heard.Length).Where(i => heard[i] > 0.3).ToArray();
        Assert.InRange(clicks.Length, 5, 6);
        Assert.All(clicks.Zip(clicks.Skip(1)), pair => Assert.Equal(Mixer.Rate / 2, pair.Second - pair.First));
    });

    [Fact]
    public void Playback_continues_silently_without_a_sound_device_until_it_returns()
    {
        var changes = 0;
        SoundSystem.Main.OutputChanged += () => changes++;
        var source = new SoundSource { Clip = new("silence", new short[60 * Mixer.Rate], channels: 1) };
        source.Play();
        Run(0.3);
        NullSink.Stop();
        RunUntil(() => changes == 1 && !device.IsAlive);
        var before = (source.Position, lastFrame);
        Run(1);
        Assert.Equal(lastFrame - before.lastFrame, source.Position - before.Position, 0.03); // up to two frames

        NullSink.Start();
        var silent = source.Position;
        RunUntil(() => changes == 2 && device.IsAlive);
        Run(0.2);
        Assert.True(source.Position > silent);
    }

    [Fact]
    public void Repeated_buffer_underruns_lengthen_the_buffer_until_playback_is_stable_again()
    {
        Assert.InRange(device.Delay, 0.01, 0.05);
        Run(5); // sound may stutter at the start
        for (var i = 0; i < 3; i++)
        {
            NullSink.Hold(() => Thread.Sleep(100));
            Run(0.5);
        }
        RunUntil(() => device.IsAlive && device.Delay > 0.06);
        device.ShortBufferRetrySeconds = 2;
        RunUntil(() => device.ShortBufferRetrySeconds > 2 && device.IsAlive && device.Delay < 0.05);
    }

    [Fact]
    public void The_sound_device_rests_while_the_game_is_suspended_and_then_playback_resumes()
    {
        var changes = 0;
        SoundSystem.Main.OutputChanged += () => changes++;
        var source = new SoundSource { Clip = new("silence", new short[60 * Mixer.Rate], channels: 1) };
        source.Play();
        Run(0.5);
        Loop.Suspend();
        Thread.Sleep(1000);
        var (mixed, position) = (SoundSystem.Main.Mixer.Frame, source.Position);
        Thread.Sleep(1000);
        Assert.Equal((mixed, true), (SoundSystem.Main.Mixer.Frame, device.IsAlive));
        lastFrame = Watch;
        Loop.Resume();
        Run(1);
        Assert.InRange(source.Position - position, 0.5, 1.1);
        Assert.Equal(0, changes);
    }

    /// <summary>Runs a test up to four times, as a busy machine sometimes interrupts the sound.</summary>
    static void WhenCalm(Action test)
    {
        for (var attempt = 1; attempt < 4; attempt++)
        {
            try
            {
                test();
                return;
            }
            catch (Xunit.Sdk.XunitException)
            {
                Thread.Sleep(1000 * attempt);
            }
        }
        test();
    }

    void RunUntil(Func<bool> hasCome)
    {
        for (var end = Watch + 20; !hasCome() && Watch < end;) Run(0.05);
        Assert.True(hasCome());
    }

    /// <summary>Runs frames in real time.</summary>
    void Run(double seconds, Action? each = null)
    {
        for (var end = Watch + seconds; Watch < end;)
        {
            Thread.Sleep(5);
            var now = Watch;
            Loop.Step(now - lastFrame);
            lastFrame = now;
            each?.Invoke();
        }
    }
}
