/*
 * Feeds BeatFinder with synthetic mono recordings whose beat times are known and compares the
 * beats it finds with them. The signals are short decaying tones: a steady drum with gaps, a bass
 * with louder offbeats and a change of tempo, and plain silence. Times are in seconds and become
 * sample positions by multiplying with Rate.
 */
namespace Hitline.Engine.Tests;

public class BeatFinderTests
{
    const int Rate = 44100;

    [Theory]
    [InlineData(100, 0.35)]
    [InlineData(128, 0.1)]
    [InlineData(92, 0.5)]
    public void Beats_are_found_at_drum_hits_and_also_where_the_drum_pauses(double bpm, double first)
    {
        var samples = new short[20 * Rate];
        // Stops at 19.5 s so that the last hit, 0.1 s long, still fits into the 20 s of samples.
        var struck = Enumerable.Range(0, 100).Select(beat => first + beat * 60 / bpm).Where(time => time < 19.5).ToList();
        // Leaves out beats 3, 11, 19 and so on. They stay in struck, so the count below requires
        // them to be found, while the check of exact times skips them.
        foreach (var time in struck.Where((_, beat) => beat % 8 != 3))
        {
            for (var i = 0; i < Rate / 10; i++)
                samples[(int)(time * Rate) + i] = (short)(20_000 * Math.Exp(-i / 800.0) * Math.Sin(i / 20.0));
        }

        var beats = BeatFinder.Find(new Sound("drum", samples, channels: 1, Rate));
        Assert.Equal((struck.Count, bpm), (beats.Count, Math.Round(BeatFinder.BpmOf(beats))));
        Assert.All(struck.Zip(beats).Where((_, beat) => beat % 8 != 3), pair => Assert.Equal(pair.First, pair.Second, 0.006));
    }

    [Fact]
    public void Beats_follow_the_bass_instead_of_louder_offbeats_and_adapt_to_a_new_tempo()
    {
        var samples = new short[60 * Rate];
        List<double> struck = [];
        // A beat lasts 0.625 s at first and about 0.455 s from 30 s on.
        for (var time = 0.3; time < 59; time += 60 / (time < 30 ? 96.0 : 132))
        {
            struck.Add(time);
            Strike(time, 12_000, 120);
            // The offbeat follows 0.6 of a beat later, louder but at 5000 Hz, so a finder that
            // goes by loudness alone would pick it.
            Strike(time + 0.6 * 60 / (time < 30 ? 96.0 : 132), 20_000, 5_000);
        }
        var beats = BeatFinder.Find(new Sound("swing", samples, channels: 1, Rate));
        // Up to three beats may be missing, extra or misplaced, which leaves room for adapting to
        // the new tempo.
        Assert.InRange(beats.Count, struck.Count - 3, struck.Count + 3);
        Assert.InRange(beats.Count(beat => struck.Exists(time => Math.Abs(time - beat) < 0.02)), beats.Count - 3, beats.Count);

        void Strike(double time, double loud, double pitch)
        {
            for (var i = 0; i < Rate / 10; i++)
            {
                var wave = Math.Sin(i * Math.Tau * pitch / Rate);
                samples[(int)(time * Rate) + i] += (short)(loud * Math.Exp(-i / 800.0) * wave);
            }
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    [InlineData(10 * Rate)]
    public void Silence_has_no_beats(int frames) =>
        Assert.Empty(BeatFinder.Find(new Sound("silence", new short[frames], channels: 1, Rate)));
}
