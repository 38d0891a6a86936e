using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Tests.Settings;

public sealed class TapDelayTests : FreshGame
{
    const double SpreadSeconds = 0.02;

    /// <summary>Returns a normally distributed error, the same in every run of the test.</summary>
    static double Wobble(Random random) =>
        SpreadSeconds * Math.Sqrt(-2 * Math.Log(1 - random.NextDouble())) * Math.Cos(2 * Math.PI * random.NextDouble());

    [Theory]
    [InlineData(0)]
    [InlineData(0.09)]
    [InlineData(0.25)]
    [InlineData(0.4)]
    public void The_delay_is_measured_correctly_from_inaccurate_taps(double delay)
    {
        foreach (var difficulty in Enum.GetValues<Difficulty>())
        {
            var level = new LevelData();
            level.Init("tutorial" + TextUtils.ContentSuffix(difficulty), new ChartSetup { Difficulty = difficulty });
            var taps = new TapDelay(level.boxesOriginal.Select(note => (double)note.start_time));
            var random = new Random(7);
            foreach (var note in taps.Notes)
            {
                if (random.Next(10) == 0) continue; // nobody gets every note
                taps.Tap(note + delay + Wobble(random));
                if (random.Next(20) == 0) taps.Tap(note + delay + 0.1); // a key that bounces
                if (note > 15) Assert.Equal(delay, taps.Average, 0.01);
            }
            Assert.Equal(delay, taps.Average, 0.005);
        }
    }

    [Theory]
    [InlineData(new[] { 2.12, 5.08 }, 0.1)]
    [InlineData(new[] { 3.0 }, 1.0)]
    [InlineData(new[] { 3.001 }, 0.0)]
    [InlineData(new[] { 5.5 }, 0.5)]
    [InlineData(new[] { 1.5, 4.5 }, -0.5)]
    public void Each_tap_is_matched_to_the_nearest_note_within_a_second(double[] at, double average)
    {
        var taps = new TapDelay([2, 5, 6]);
        foreach (var time in at) taps.Tap(time);
        Assert.Equal(average, taps.Average, 1e-9);
        taps.Clear();
        Assert.Equal((false, 0), (taps.IsKnown, taps.Average));
    }
}
