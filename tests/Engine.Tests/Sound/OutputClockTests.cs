/*
 * Simulates an audio device that fetches samples in blocks and checks which frame OutputClock
 * believes is being heard. OnPull reports each block with its first frame, its size and the time
 * of the call, and FrameAt then estimates the frame for a given time. Times are made up, so no
 * real device or waiting is involved.
 */
using Hitline.Base;

namespace Hitline.Engine.Tests;

public class OutputClockTests
{
    [Fact]
    public void The_clock_smoothly_follows_an_irregular_device_that_runs_slightly_fast()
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
            // Stopping 6 ms short of the present matches the largest random delay, so no pull is
            // reported with a time later than now.
            for (; pulled / DeviceRate < frame / 60.0 - 0.006; pulled += Gulp)
                clock.OnPull(pulled, Gulp, Start + pulled / DeviceRate + dice.Float(0, 0.006f));
            var reached = clock.FrameAt(now);
            Assert.True(reached >= last);
            last = reached;
            // The device takes its samples 3 ms late on average
            if (frame > 60) Assert.Equal((now - Start - 0.003) * DeviceRate, reached, 0.0015 * Mixer.Rate);
        }
    }

    [Fact]
    public void The_clock_stops_and_resumes_with_the_device()
    {
        var clock = new OutputClock();
        for (var i = 0; i < 1000; i++) clock.OnPull(i * 441, 441, i * 0.01);
        // The device has fetched 10 s of sound and then stopped. At 12 s the clock must stand near
        // the end of that, not 2 s further on.
        Assert.Equal(441000, clock.FrameAt(12), 0.05 * Mixer.Rate + 1);
        // After a break the device fetches one more second of sound, and the break itself must not
        // be counted as played.
        for (var i = 0; i < 100; i++) clock.OnPull(441000 + i * 441, 441, 15 + i * 0.01);
        Assert.Equal(441000 + 44100, clock.FrameAt(16), 100.0);
    }
}
