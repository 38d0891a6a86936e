using Hitline.Base;

namespace Hitline.Engine.Tests;

public class OutputClockTests
{
    [Fact]
    public void An_uneven_device_that_runs_a_little_fast_is_followed_smoothly()
    {
        const double Start = 1000;
        const double DeviceRate = Mixer.Rate * 1.0001;
        const int Gulp = 512;
        var clock = new OutputClock();
        var dice = new Dice(1);
        var pulled = 0;
        var last = 0.0;
        for (var frame = 1; frame <= 60 * 60; frame++)
        {
            var now = Start + frame / 60.0;
            for (; pulled / DeviceRate < frame / 60.0 - 0.006; pulled += Gulp)
                clock.Pulled(pulled, Gulp, Start + pulled / DeviceRate + dice.Float(0, 0.006f));
            var reached = clock.FrameAt(now);
            Assert.True(reached >= last);
            last = reached;
            // The device takes its samples 3 ms late on average
            if (frame > 60) Assert.Equal((now - Start - 0.003) * DeviceRate, reached, 0.0015 * Mixer.Rate);
        }
    }

    [Fact]
    public void It_stands_still_soon_after_the_device_and_goes_on_with_it()
    {
        var clock = new OutputClock();
        for (var i = 0; i < 1000; i++) clock.Pulled(i * 441, 441, i * 0.01);
        Assert.Equal(441000, clock.FrameAt(12), 0.05 * Mixer.Rate + 1);
        for (var i = 0; i < 100; i++) clock.Pulled(441000 + i * 441, 441, 15 + i * 0.01);
        Assert.Equal(441000 + 44100, clock.FrameAt(16), 100.0);
    }
}
