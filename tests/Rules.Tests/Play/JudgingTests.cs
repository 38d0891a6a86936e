using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Tests.Play;

[Collection("static state")]
public class JudgingTests
{
    [Theory]
    [InlineData(6.25f, 0, "PERFECT", 0)]
    [InlineData(6.25f, 80, "PERFECT", 80)]
    [InlineData(6.25f, -80, "PERFECT", -80)]
    [InlineData(6.25f, 80.1, "GOOD", 80.1)]
    [InlineData(6.25f, -120, "GOOD", -120)]
    [InlineData(6.25f, 120.1, "COOL", 120.1)]
    [InlineData(6.25f, 144, "COOL", 144)]
    [InlineData(6.25f, -144.1, "BAD", -144.1)]
    [InlineData(6.25f, 240, "BAD", 240)]
    [InlineData(6.25f, -240, "BAD", -240)]
    [InlineData(6.25f, 368, "BAD", 368)]
    [InlineData(12.5f, 80, "PERFECT", 80)]
    [InlineData(18.75f, 53.3, "PERFECT", 53.3)]
    [InlineData(18.75f, -53.4, "GOOD", -53.4)]
    [InlineData(18.75f, -80, "GOOD", -80)]
    [InlineData(18.75f, 96, "COOL", 96)]
    [InlineData(6.25f, 15.625, "PERFECT", 15.62)]
    [InlineData(6.25f, -15.625, "PERFECT", -15.62)]
    public void A_press_is_judged_by_the_distance_of_the_note_from_the_hit_line(
        float speed, double ms, string judgement, double shown)
    {
        foreach (var start in (double[])[5.1, 133.337])
        {
            var test = new TestRun($"{start:R}:2", new RunRules { StartSpeed = speed });
            test.Tap(start + ms / 1000, 2);
            var note = test.Run.Lanes.All[0];
            Assert.Equal((NoteState.Played, judgement, shown), (note.State, note.Judgement.ToString(), note.LateMs));
        }
    }

    [Theory]
    [InlineData(5.2, false, 10, "thorn")]
    [InlineData(5.2, true, 10, "note")]
    [InlineData(5.2, false, 20, "note")]
    [InlineData(5.02, true, 20, "thorn")]
    public void A_stage_can_set_which_of_two_notes_in_reach_is_hit(double press, bool exactly, int priority, string taken)
    {
        var mapping = new NoteMappingData
        {
            listNotePrefab = [new() { tag = "thorn", isMustTouchExactly = exactly, priorityCheckTouch = priority }],
        };
        var test = new TestRun("5:1 5.4:1", new RunRules { NoteMapping = mapping });
        test.Run.Lanes.All[0].Data.note_tag = "thorn";
        test.Tap(press, 1);
        var notes = test.Run.Lanes.All;
        var hit = notes[0].IsTouched ? "thorn"
            : notes[1].IsTouched ? "note"
            : "nothing";
        Assert.Equal(taken, hit);
    }

    [Fact]
    public void A_press_beside_a_trap_is_not_counted_as_wrong()
    {
        var test = new TestRun("5:1");
        test.Run.Lanes.All[0].IsTrap = true;
        test.Tap(5, 3);
        Assert.Equal("FreeTap", test.Story);
    }

    [Theory]
    // Out of reach, a press counts as one that hits no note
    [InlineData("5:1", 4.759, 1, "WrongTap")]
    [InlineData("5:1", 4.58, 1, "FreeTap")]
    [InlineData("5:1", 5.3685, 1, "Missed")]
    // In another lane, a press is wrong while a note is near, and free otherwise
    [InlineData("5:1", 5, 3, "WrongTap")]
    [InlineData("5:1", 4.584, 3, "WrongTap")]
    [InlineData("5:1", 4.58, 3, "FreeTap")]
    [InlineData("5:1 5.3:2", 5.369, 3, "Missed")]
    [InlineData("op5:1", 5, 1, "FreeTap Hit")]
    // A long note can still be caught while it passes
    [InlineData("5:1~1", 5.8, 1, "Hit HoldEnded")]
    public void A_press_hits_a_note_in_reach_and_is_otherwise_wrong_or_free(string notes, double time, int lane, string story)
    {
        var test = new TestRun(notes);
        test.Tap(time, lane);
        test.Run.Advance(time);
        Assert.Equal(story, test.Story);
    }

    [Fact]
    public void Of_two_notes_within_reach_the_earlier_is_hit_and_each_only_once()
    {
        var test = new TestRun("5:1 5.1:1");
        test.Tap(5.05, 1);
        test.Tap(5.1, 1);
        Assert.Equal([50, 0], test.Run.Lanes.All.Select(note => note.LateMs));
        test.Tap(5.15, 1);
        Assert.Equal("Hit Hit WrongTap", test.Story);
    }

    [Fact]
    public void A_wrong_press_is_ignored_while_another_finger_hits_or_holds_a_note()
    {
        var test = new TestRun("5:1 6:1~1 7.2:1");
        test.Tap(5, 1);
        test.Tap(5.015, 3, finger: 1);
        test.Tap(5.018, 3, finger: 1);
        test.Down(6, 1);
        test.Tap(6.5, 3, finger: 1);
        test.Up(6.9);
        test.Tap(6.95, 3, finger: 1);
        Assert.Equal("Hit WrongTap Hit HoldEnded WrongTap", test.Story);
        Assert.Equal(2, test.Run.Tally.Result.pressedLaneCount);
    }

    [Fact]
    public void Touches_outside_the_press_area_hit_no_note_and_record_no_lane()
    {
        var test = new TestRun("5:1");
        test.Down(5, 1, presses: false);
        test.Run.Advance(6);
        Assert.Equal("Missed", test.Story);
        Assert.Equal(0, test.Run.Tally.Result.pressedLaneCount);
    }

    [Theory]
    // Taps: bonus + difficulty + 1; for a perfect tap, the bonus is the combo + 2
    [InlineData("5:1", 5, 5, 6)]
    [InlineData("5:1", 5.1, 5.1, 5)]
    [InlineData("5:1", 5.13, 5.13, 4)]
    [InlineData("5:1", 5.2, 5.2, 3)]
    // Holds: bonus + difficulty + held length in units
    [InlineData("5:1~0.64", 5, 6, 8)]
    [InlineData("5:1~0.64", 5, 5.512, 7)]
    [InlineData("5:1~0.64", 5, 5.2561, 7)]
    [InlineData("5:1~0.64", 5, 5.2559, 6)]
    [InlineData("5:1~0.64", 5.05, 5.05, 5)]
    [InlineData("5:1~0.64", 4.95, 4.99, 5)]
    // Too short on the screen for a hold
    [InlineData("5:1~0.44", 5, 5, 6)]
    public void Points_depend_on_judgement_difficulty_and_hold_length(string notes, double down, double up, int score)
    {
        var test = new TestRun(notes, new RunRules { Difficulty = Difficulty.hard });
        test.Down(down, 1);
        test.Up(up);
        Assert.Equal(score, test.Run.Tally.Score);
        Assert.Equal(score, test.Run.Tally.Result.score);
    }

    [Fact]
    public void A_hold_ends_when_its_finger_leaves_the_lane_or_its_end_passes_the_hit_line()
    {
        var test = new TestRun("5:1~1 7:1~1 9:1~1");
        // Pressed early, while the finger moves within the lane
        test.Down(4.85, 1);
        test.Move(5.9, -0.1f);
        test.Run.Advance(6.5);
        var held = test.Events.Single(runEvent => runEvent.Type == RunEventType.HoldEnded);
        Assert.Equal((6, 6.25f), (held.Time, held.Note!.HeldLength));

        test.Up(6.9);
        test.Down(7, 1);
        test.Move(7.5, 0.5f);
        test.Run.Advance(8);
        Assert.Equal(3.125f, test.Run.Lanes.All[1].HeldLength);

        // Another finger in the lane doesn't release the note
        test.Down(9, 1, finger: 2);
        test.Down(9.2, 1, finger: 3);
        test.Up(9.3, finger: 3);
        test.Run.Advance(12);
        Assert.Equal(6.25f, test.Run.Lanes.All[2].HeldLength);
    }

    [Theory]
    [InlineData("5:0 5.01:0", -1, 1)]
    [InlineData("9.918:0 9.928:0 9.94:0", -1, 2)]
    [InlineData("5.4:0 5.6:1 5.8:2 5.99:3", 0.2f, 3)]
    [InlineData("5:0~1 5.5:0~0.5 5.6:0~0.3", -1, 2)]
    public void Notes_exactly_at_the_minimum_gap_are_treated_the_same_at_any_song_time(string notes, float gap, int played)
    {
        var test = new TestRun(notes, new RunRules { MinTimeBetweenTwoNote = gap });
        test.Run.Advance(20);
        Assert.Equal(played, test.Run.Lanes.All.Count(note => note.State != NoteState.Unplayed));
    }

    [Fact]
    public void Player_notes_that_are_too_close_together_are_left_out()
    {
        var test = new TestRun("1:0 1.01:0 1.2:1~1 1.5:1 2.1:1~0.6 op2.65:2 3:3", new RunRules { MinTimeBetweenTwoNote = 0.15f });
        test.Run.Advance(20);
        Assert.Equal([false, true, false, true, false, false, false],
            test.Run.Lanes.All.Select(note => note.State == NoteState.Unplayed));
        // The long note ends where the next one of its lane begins
        Assert.Equal(2.1, test.Run.Lanes.All[2].End);
        Assert.False(test.Run.Shows(test.Run.Lanes.All[5]));
    }

    [Fact]
    public void Scripted_events_can_replace_the_usual_effect_of_a_note()
    {
        var test = new TestRun("2:0 3:1 4:2");
        test.ShouldTakeOver = (question, note) => (question, note.Lane) is
            (EventTriggerType.GENERATE_NOTE, 0) or (EventTriggerType.TOUCHED_NOTE, 1) or (EventTriggerType.MISS_NOTE, 2);
        test.Tap(3, 1);
        test.Run.Advance(5);
        Assert.Equal("Hit", test.Story);
        Assert.Equal((15, 0, 1), (test.Run.Health.Current, test.Run.Tally.Misses, test.Run.Tally.Combo));
    }
}
