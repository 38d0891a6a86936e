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
    public void Registered_visible_objects_receive_every_beat_once()
    {
        var clock = NewNode().Add(new BPMTick { bpm = 120 });
        var counter = NewNode().Add(new Counter());
        clock.AddRange([counter.Node, counter.Node, null, NewNode("deaf")]);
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
    public void Beats_stop_during_a_pause_and_continue_in_time_during_the_count_in()
    {
        Play();
        RunUntil(() => Game.CurrentRun.Now > 5);
        var counter = NewNode().Add(new Counter());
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
            var sinceBeat = (Game.CurrentRun.Now - Game.Clock.CountInLeft) % beat;
            if (counter.Beats.Count > Math.Max(1, before)) Assert.InRange(sinceBeat, 0, 0.04);
        }
        Assert.InRange(counter.Beats.Count, 3, 5);
    }

    [Fact]
    public void The_beat_follows_the_song_until_its_run_ends()
    {
        var (time, clock) = (0.0, NewNode().Add(new BPMTick()));
        clock.Follow(60, TempoTimeline.None, () => time);
        var counter = NewNode().Add(new Counter());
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
