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
    public void What_plays_is_heard_and_the_clock_follows_it()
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
            Run(2.6, () => Assert.InRange(source.Position, Watch - began - 0.15, Watch - began));
        });

        var clicks = Enumerable.Range(0, heard.Length).Where(i => heard[i] > 0.3).ToArray();
        Assert.InRange(clicks.Length, 5, 6);
        Assert.All(clicks.Zip(clicks.Skip(1)), pair => Assert.Equal(Mixer.Rate / 2, pair.Second - pair.First));
    }

    [Fact]
    public void A_lost_device_is_replaced_by_silence_and_comes_back()
    {
        var changes = 0;
        SoundSystem.Main.OutputChanged += () => changes++;
        var source = new SoundSource { Clip = new("silence", new short[60 * Mixer.Rate], channels: 1) };
        source.Play();
        Run(0.3);
        NullSink.Stop();
        var before = source.Position;
        Run(1.5);
        var after = source.Position;
        NullSink.Start();

        Assert.False(device.IsAlive);
        Assert.InRange(after - before, 1, 1.6);
        Assert.Equal(1, changes);
        for (var waited = 0.0; waited < 10 && !device.IsAlive; waited += 0.1) Run(0.1);
        Run(0.2);
        Assert.True(device.IsAlive);
        Assert.Equal(2, changes);
        Assert.True(source.Position > after);
    }

    /// <summary>Frames at their true pace.</summary>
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
