using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Play;

[Collection("static state")]
public class MomentTests
{
    [Fact]
    public void At_the_same_time_touches_come_first_then_scheduled_actions_then_notes_then_the_end()
    {
        var test = new TestRun("3:0 5:1~1 6:2");
        test.Run.Begin(0, 6);
        var recorded = new List<string>();
        test.React = runEvent =>
        {
            if (runEvent.Time == 6) recorded.Add(runEvent.Type.ToString());
        };
        test.Run.Schedule(6, () => recorded.Add("second"));
        test.Run.Schedule(2, () => test.Run.Schedule(6, () => recorded.Add("third")));
        test.Run.Schedule(5.5, () => test.Run.Schedule(1, () => recorded.Add($"late at {test.Run.Now}")));
        test.Down(5, 1);
        test.Tap(6, 2, finger: 1);
        test.Run.Advance(10);
        Assert.Equal("late at 5.5 Health Hit Score second third AtLine Score Health HoldEnded Over", string.Join(' ', recorded));
    }

    [Theory]
    [InlineData(false, "Hit HoldEnded Over", 12.5f)]
    [InlineData(true, "Hit Died", 0)]
    public void A_note_still_held_when_the_song_ends_earns_points_unless_the_run_is_lost(bool isLost, string story, float held)
    {
        var test = new TestRun("5:1~4");
        test.Run.Begin(0, 7);
        test.Down(5, 1);
        if (isLost) test.Run.Health.Decrease(100, 0);
        test.Run.Advance(10);
        Assert.Equal((story, held, held > 0), (test.Story, test.Run.Notes[0].HeldLength, test.Run.Tally.Score > 0));
    }

    [Fact]
    public void Scheduled_actions_run_only_once_despite_rewinds_skips_and_jumps()
    {
        var (test, recorded) = (new TestRun("1:0 9:1"), new List<double>());
        foreach (var time in (double[])[2, 4, 6]) test.Run.Schedule(time, () => recorded.Add(test.Run.Now));
        var clock = new RunClock(test.Run, new SilentMusic());
        test.Run.Advance(2.5);
        clock.Rewind(2);
        test.Run.Advance(3);
        clock.Skip(4);
        test.Run.Advance(7.5);
        clock.Jump(0);
        test.Run.Advance(20);
        Assert.Equal([2, 7, 7], recorded);
    }

    [Fact]
    public void A_buff_lasts_as_long_as_any_effect_that_gives_it()
    {
        var test = new TestRun("1:0 3:0 5:0 7:0 8:1 9:0~2 9.5:1");
        var (item, skill) = (new Effect(Buff.NoDamage), new Effect(Buff.NoDamage | Buff.AutoPlay));
        test.Run.Apply(item, 6);
        test.Run.Apply(skill, 4);
        test.Run.Advance(5.5);
        Assert.Equal((2, 1, 17f), (test.Run.Tally.Perfect, test.Run.Tally.Misses, test.Run.Health.Current));

        // An effect can be ended early, ending it again does no harm, and notes that it holds stay held
        test.Run.Apply(skill, 7);
        test.Run.Apply(skill, test.Run.Now);
        test.Run.Advance(7.5);
        test.Run.Apply(skill, 9.5);
        test.Run.Advance(12);
        Assert.Equal((4, 3), (test.Run.Tally.Perfect, test.Run.Tally.Misses));
        Assert.Equal(12.5f, test.Run.Notes[5].HeldLength);
    }

    [Fact]
    public void Autoplay_also_hits_a_note_that_is_just_passing_the_line_when_it_starts()
    {
        var test = new TestRun("1:0");
        test.Run.Advance(1.2);
        test.Run.Apply(new Effect(Buff.AutoPlay));
        test.Run.Advance(2);
        Assert.Equal("Hit", test.Story);
    }

    [Fact]
    public void Presses_during_autoplay_spoil_no_note_and_can_hit_the_note_after_it()
    {
        var test = new TestRun("2:0 2.5:1~1 4.05:1");
        test.Run.Apply(new Effect(Buff.AutoPlay), 4);
        test.Tap(1.86, 0);
        test.Tap(2.1, 0);
        test.Tap(2.55, 1);
        test.Tap(3.99, 1);
        test.Run.Advance(6);
        Assert.Equal("Hit Hit HoldEnded Hit", test.Story);
        Assert.Equal([0, 0, -60], test.Run.Notes.Select(note => Math.Round(note.LateMs)));
        Assert.Equal(test.Run.Notes[1].Size, test.Run.Notes[1].HeldLength);
    }

    [Fact]
    public void Score_bonuses_add_up_and_effects_can_make_wrong_presses_free()
    {
        var test = new TestRun("1:0 2:0 3:0");
        test.Run.Apply(new Effect(Buff.None, score: 1), 2.5);
        test.Run.Apply(new Effect(Buff.NoWrongTaps, score: 0.5f), 1.5);
        test.Tap(1, 0);
        test.Tap(1.4, 3);
        var first = test.Run.Tally.Score;
        test.Tap(2, 0);
        var second = test.Run.Tally.Score - first;
        test.Tap(3, 0);
        Assert.Equal((12, 12, 7), (first, second, test.Run.Tally.Score - first - second));
        Assert.Equal(0, test.Run.Tally.Misses);
    }

    [Fact]
    public void With_two_players_the_hits_and_misses_of_both_sides_are_counted()
    {
        var test = new TestRun("1:0 op1:0 op2:1 op2.005:1 3:2", new RunRules { TwoPlayers = true, CanDie = false });
        test.Tap(1, 0);
        test.Run.Handle(new LaneTouch(1.1, 5, LaneTouchPhase.Down, Side.Opponent, test.Field.LaneX[0]));
        test.Run.Advance(5);
        Assert.Equal("Hit Hit Missed Missed", test.Story);
        Assert.Equal([JudgementKind.PERFECT, JudgementKind.GOOD], test.Run.Notes.Take(2).Select(note => note.Judgement));
        Assert.Equal((1, 1, 2), (test.Run.Tally.Perfect, test.Run.Tally.Good, test.Run.Tally.Misses));
        Assert.All(test.Run.Notes.Where(note => note.State != NoteState.Unplayed), note => Assert.True(test.Run.Shows(note)));
    }
}
