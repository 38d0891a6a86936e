using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Play;

[Collection("static state")]
public class AnyTapInputTests
{
    [Fact]
    public void Any_press_hits_the_next_note_perfectly_and_no_press_is_wrong()
    {
        var test = new TestRun("op1:0 3:1 3:2 op5:1 9:3 op10:0", input: new AnyTapInput());
        List<(int Lane, double Time, JudgementKind Kind)> sung = [];
        test.React = runEvent =>
        {
            if (runEvent is { Type: RunEventType.Hit, Side: Side.Player })
                sung.Add((runEvent.Lane, runEvent.Time, runEvent.Judgement));
        };
        for (var press = 0; press < 5; press++)
        {
            test.Down(0.5, lane: 0, presses: false);
            test.Up(0.5);
        }
        Assert.Equal([(1, 3, JudgementKind.PERFECT), (2, 3, JudgementKind.PERFECT), (3, 9, JudgementKind.PERFECT)], sung);
        Assert.Equal((0, 3), (test.Run.Tally.Misses, test.Run.Tally.Combo));
        Assert.DoesNotContain(test.Events, runEvent => runEvent.Type is RunEventType.WrongTap or RunEventType.FreeTap);
    }

    [Fact]
    public void A_press_hits_no_note_if_the_run_is_lost_before_that_note()
    {
        var test = new TestRun("op1:0 op2:0 9:1", health: new(30) { EnemyDamage = 100 }, input: new AnyTapInput());
        test.Down(0.5, lane: 0);
        Assert.Equal((true, 0), (test.Run.IsLost, test.Run.Tally.Combo));
    }

    [Fact]
    public void A_hold_note_lasts_until_the_finger_lifts_wherever_it_moves()
    {
        var test = new TestRun("2:0~2", input: new AnyTapInput());
        test.Down(0, lane: 3);
        test.Move(3, x: -100);
        Assert.Equal("Hit", test.Story);
        test.Up(3);
        Assert.Equal("Hit HoldEnded", test.Story);
        Assert.Equal(0.5, test.Run.Notes[0].HeldLength / test.Run.Notes[0].Size, 0.01);
    }

    [Theory]
    [InlineData(100)]
    [InlineData(30)] // shorter than the part
    [InlineData(300)] // the notes end long before
    public void A_random_part_of_a_song_starts_with_a_player_note(double length)
    {
        var level = TestRun.Level("op3:0 7:1 op20:0 27:1 op40:0 47:1 op60:0 67:1 op80:0");
        for (ulong seed = 0; seed < 20; seed++)
        {
            var part = PlayRange.RandomPart(level, swapSides: false, seconds: 45, length, new(seed));
            Assert.Contains(level.boxes, box => box.mustHitSection && box.start_time - part.Start is > 0 and < 0.02);
            Assert.InRange(part.End, Math.Min(length, part.Start + 45), length);
        }
    }
}
