using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Chart;

namespace Hitline.Game.Tests;

public class BeatClockTests : RunTest
{
    sealed class Counter : Component, ITickable
    {
        public List<int> Beats { get; } = [];

        public void Tick(int bpm) => Beats.Add(bpm);
    }

    [Fact]
    public void Whoever_is_registered_and_visible_hears_every_beat_once()
    {
        var clock = Place().Add(new BPMTick { bpm = 120 });
        var counter = Place().Add(new Counter());
        clock.AddRange([counter.Node, counter.Node, null, Place("deaf")]);
        Run(1.1);
        Assert.Equal([120, 120, 120], counter.Beats);

        counter.Node.Active = false;
        Run(1);
        counter.Node.Active = true;
        clock.bpm = 0;
        Run(1);
        Assert.Equal(3, counter.Beats.Count);

        clock.bpm = 60;
        Run(1);
        clock.Remove(counter.Node);
        Run(2);
        Assert.InRange(counter.Beats.Count, 4, 5);
    }

    [Fact]
    public void After_a_pause_everyone_moves_on_the_beat_at_once_and_in_it_nobody_does()
    {
        Play();
        RunUntil(() => Game.CurrentRun.Now > 5);
        var counter = Place().Add(new Counter());
        Game.musicController.Add(counter.Node);
        Game.PauseGame();
        Run(2);
        Assert.Empty(counter.Beats);

        Game.ResumeGame();
        var beat = Game.musicController.timePerBeat;
        while (!Game.isPlaying)
        {
            var before = counter.Beats.Count;
            Run();
            var sinceBeat = (Game.CurrentRun.Now - Game.Clock.Wait) % beat;
            if (counter.Beats.Count > Math.Max(1, before)) Assert.InRange(sinceBeat, 0, 0.04);
        }
        Assert.InRange(counter.Beats.Count, 3, 5);
    }

    [Fact]
    public void A_song_leads_the_beat_until_its_run_ends()
    {
        var (time, clock) = (0.0, Place().Add(new BPMTick()));
        clock.Follow(60, TempoTimeline.None, () => time);
        var counter = Place().Add(new Counter());
        clock.Add(counter.Node);
        foreach (var moment in new[] { 0.2, 0.9, 1.1, 4.5 })
        {
            time = moment;
            Run();
        }
        Assert.Equal((3, 4, 0.25f), (counter.Beats.Count, clock.beatIndex, clock.stepCrochet));
        Assert.Equal(clock, BPMTick.OfRun);
        clock.Node.DestroyNow();
        Assert.Null(BPMTick.OfRun);
    }
}
