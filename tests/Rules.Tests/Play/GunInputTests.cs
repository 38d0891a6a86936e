using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Play;

/// <summary>Tests the shooting mode, where one sight serves all lanes.</summary>
[Collection("static state")]
public class GunInputTests
{
    const int Mouse = -1;

    /// <summary>
    /// Plays with the mouse: "0.5:0" presses at 0.5 s in lane 0, "1:2" then drags to lane 2, "1.2:-" lets go, and "2:h3" moves to
    /// lane 3 without pressing.
    /// </summary>
    static TestRun Play(string notes, string mouse)
    {
        var test = New(notes);
        foreach (var touch in Touches(mouse)) test.Run.Handle(touch);
        test.Run.Advance(20);
        return test;
    }

    static TestRun New(string notes)
    {
        var field = Field.Portrait(-2.2f);
        return new(notes, course: new Lanes(TestRun.Level(notes), field, field, new GunInput()));
    }

    static IEnumerable<LaneTouch> Touches(string mouse)
    {
        var (isPressed, x) = (false, 0f);
        foreach (var part in mouse.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var (time, where) = (TestRun.Number(part.Split(':')[0]), part.Split(':')[1]);
            if (where != "-") x = 1.4f * (TestRun.Number(where.TrimStart('h')) - 1.5f);
            var whenDown = isPressed ? LaneTouchPhase.Moved : LaneTouchPhase.Down;
            var phase = where[0] is '-' or 'h' ? LaneTouchPhase.Up : whenDown;
            isPressed = phase != LaneTouchPhase.Up;
            yield return new(time, Mouse, phase, Side.Player, x);
        }
    }

    [Theory]
    // While pressed, the sight takes notes that reach the hit line under it
    [InlineData("1:0 2:0 3:1", "0.5:0 2.5:1", "0 0 0")]
    // The sight takes a late note once it has stopped there
    [InlineData("3:2", "0.5:0 3.08:2", "100")]
    [InlineData("2.8:0 3:2", "2:0 3.08:2", "0 100")]
    [InlineData("3:2", "0.5:0 3.5:2", "miss")]
    // The sight takes two simultaneous notes one after the other, even if a press has taken the first
    [InlineData("3:0 3:2", "2:0 3.05:2", "0 70")]
    [InlineData("3:0 3:2", "2.5:3 2.6:- 2.95:0 3.05:2", "-50 70")]
    // The sight doesn't take notes that it only passes, or that it finds by trying one lane after the other
    [InlineData("3:2", "0.5:0 3.03:2 3.04:3", "miss")]
    [InlineData("3:2", "0.5:0 3.03:1 3.08:2", "miss")]
    // A new press counts at its own time
    [InlineData("1:2", "0.9:2", "-100")]
    [InlineData("1:2 2:1", "0.7:2 1.8:-", "0 miss")]
    // A sight that isn't pressed takes nothing, but still follows the mouse
    [InlineData("1:2 2:2", "0.5:h2 1.5:2", "miss 0")]
    // Between two lanes, the sight covers both
    [InlineData("1:1 1:2 1:3", "0.5:1.5", "0 0 miss")]
    public void The_crosshair_hits_the_notes_it_covers_while_it_is_pressed(string notes, string mouse, string late)
    {
        var test = Play(notes, mouse);
        Assert.Equal(late, string.Join(' ', test.Run.Notes.Select(note => note.IsTouched ? $"{note.LateMs:0}" : "miss")));
    }

    [Fact]
    public void A_shot_beside_a_note_is_a_wrong_press_and_free_if_no_note_is_near()
    {
        var test = Play("1:0 op4:0", "0.9:3 1:- 3:3");
        Assert.Equal("WrongTap Missed FreeTap Hit", test.Story);
        Assert.Equal(2, test.Run.Tally.Misses);
    }

    [Fact]
    public void Hold_notes_are_held_as_long_as_the_crosshair_covers_them()
    {
        var test = Play("1:1~2 1:2~2 5:0~2", "0.5:1.5 2:2 4:0 6.5:-");
        var fractions = test.Run.Notes.Select(note => Math.Round(note.HeldLength / note.Size, 2));
        Assert.Equal([0.5, 1, 0.75], fractions);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.35f)] // nearer to one of them
    public void After_a_pause_one_press_resumes_all_hold_notes_under_the_crosshair(float x)
    {
        var (test, music) = (New("1:1~4 1:2~4"), new SilentMusic());
        var clock = new RunClock(test.Run, music);
        clock.Begin(new(0, 9), delay: 0);
        clock.Start();
        Touch(LaneTouchPhase.Down);
        Play(2 + 2);
        clock.Pause();
        Touch(LaneTouchPhase.Up);
        clock.Resume();
        Touch(LaneTouchPhase.Down);
        Play(2 + 4);
        Assert.All(test.Run.Notes, note => Assert.Equal(note.Size, note.HeldLength));

        void Touch(LaneTouchPhase phase) => clock.Handle(new(0, Mouse, phase, Side.Player, x), 0);

        void Play(double seconds)
        {
            for (; seconds > 0; seconds -= 1 / 60.0)
            {
                music.Advance(1 / 60.0);
                clock.Read(1 / 60.0);
                clock.FinishFrame();
            }
        }
    }

    [Fact]
    public void Only_the_first_finger_aims_but_after_a_loss_another_one_can_take_over()
    {
        var test = New("1:0 2:0 6:3");
        test.Down(0.5, 0, finger: 1);
        test.Down(0.6, 3, finger: 2);
        test.Run.Advance(3);
        Assert.Equal("FreeTap Hit Hit", test.Story);
        test.Run.Finish(lost: true);
        test.Up(3.1, finger: 1); // has no effect after the loss
        new RunClock(test.Run, new SilentMusic()).Rewind(0.5);
        test.Down(5, 3, finger: 3);
        test.Run.Advance(7);
        Assert.Equal("FreeTap Hit Hit Died FreeTap Hit", test.Story);
    }

    [Fact]
    public void The_same_movements_give_the_same_result_at_any_frame_rate()
    {
        const string notes = "1:0 1.3:1 1.6:3 2:2~1 3.2:0 3.4:3 4:1~1 4:2~1 5.5:0";
        const string mouse =
            "0.8:0 1.28:1 1.7:3 2.1:2 2.8:1 3.25:0 3.3:- 3.35:3 4.2:1.5 4.9:2 5.4:0 5.6:-";
        string? expected = null;
        foreach (var rate in (double[])[7, 30, 60, 144])
        {
            var test = New(notes);
            RunSimulator.Play(test.Run, new PlayRange(0, 8), [.. Touches(mouse)], rate);
            var played = test.Run.Notes.Select(note => $"{note.State} {note.LateMs} {note.HeldLength}");
            var result = string.Join(' ', played) + test.Run.Tally.Score;
            Assert.Equal(expected ??= result, result);
        }
    }
}
