using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Play;

public class BeatCounterTests
{
    [Fact]
    public void Several_beats_at_once_count_as_one_and_counting_continues_after_a_jump_back()
    {
        var beats = new BeatCounter(60);
        Assert.Equal([true, false, true, true, false, true, true],
            new[] { 0, 0.9, 1.01, 4.7, 4.9, 2.5, 3 }.Select(time => beats.HasNewBeat(time)));
        Assert.Equal(4, beats.Next);
        Assert.False(new BeatCounter(0).HasNewBeat(5));
    }

    [Fact]
    public void Beats_follow_the_tempo_of_the_song()
    {
        var tempo = TempoTimeline.FromSections(100, [new(4, null), new(4, 150)]);
        var beats = new BeatCounter(100, tempo);
        var times = Enumerable.Range(0, 400).Where(centisecond => beats.HasNewBeat(centisecond / 100.0 + 0.001)).ToList();
        Assert.Equal([0, 60, 120, 180, 240, 280, 320, 360], times);
        Assert.Equal(150, beats.Bpm);

        // Three beats at 100 bpm aren't a whole number of beats at 150, so the new beats are counted from the change
        var odd = new BeatCounter(100, TempoTimeline.FromSections(100, [new(3, null), new(2, 150), new(2, 150)]));
        times = Enumerable.Range(0, 310).Where(centisecond => odd.HasNewBeat(centisecond / 100.0 + 0.001)).ToList();
        Assert.Equal([0, 60, 120, 180, 220, 260, 300], times);

        // A new count-in near the start uses the tempo there, even after a long time at a later position
        beats.HasNewBeat(30, 1);
        Assert.Equal(100, beats.Bpm);
    }
}
