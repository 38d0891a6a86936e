using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Rules.Tests.Play;

[Collection("static state")]
public class RunClockTests
{
    const double Frame = 1 / 60.0;

    /// <summary>Music whose starts and pauses are heard after a short delay, like those of a real device.</summary>
    sealed class Music : IMusic
    {
        const double OutputDelay = 0.02;
        double silence, rest;
        public required double Length { get; init; }
        public bool Plays { get; private set; }
        public double Position { get; private set; }
        public float Speed { get; set; } = 1;

        public void Play(double heardIn) => (Plays, silence) = (true, Math.Max(OutputDelay, heardIn));
        public void Pause() => (Plays, rest) = (false, Plays ? OutputDelay : rest);
        public void Seek(double seconds) => (Position, rest) = (seconds, 0);

        public void Sound(double seconds)
        {
            if (!Plays) (Position, rest) = (Position + Math.Min(rest, seconds), Math.Max(0, rest - seconds));
            if (!Plays) return;
            Position = Math.Min(Length, Position + Math.Max(0, seconds - silence) * Speed);
            silence = Math.Max(0, silence - seconds);
        }
    }

    Music music = null!;
    /// <summary>Every note that has crossed the hit line, with the position of the music at that moment.</summary>
    readonly List<(double Start, double Heard)> crossings = [];
    TestRun test = null!;
    RunClock clock = null!;

    void Start(string notes, PlayRange range, double delay = 0, double latency = 0)
    {
        test = new TestRun(notes, health: new Health(1000));
        clock = new RunClock(test.Run, music = new() { Length = range.End });
        clock.Begin(range, delay, latency);
        clock.Start();
    }

    void Play(double seconds)
    {
        for (var time = 0.0; time < seconds; time += Frame)
        {
            var before = test.Events.Count;
            var heard = music.Position;
            music.Sound(Frame);
            var until = clock.Read(Frame);
            clock.FinishFrame();
            // Within a frame the music advances evenly
            foreach (var runEvent in test.Events.Skip(before))
                if (runEvent.Type == RunEventType.AtLine)
                    crossings.Add((runEvent.Note!.Start, music.Position - (until - runEvent.Time)));
            Assert.True(music.Position >= heard || clock.State != GameState.PLAYING);
        }
    }

    void AssertCrossed(params double[] starts)
    {
        Assert.Equal(starts, crossings.Select(crossing => crossing.Start));
        foreach (var (start, heard) in crossings) Assert.InRange(heard - start, -0.001, 0.001);
        crossings.Clear();
    }

    [Fact]
    public void Notes_stay_in_sync_with_the_music_through_speed_changes_pauses_and_rewinds()
    {
        Start("0.5:0 2:1 3:2 4:0 5:1 6:2 7:3 8:0 9:1 10:2", new PlayRange(0, 60));
        Play(2 + 1.1);
        AssertCrossed(0.5);

        test.Run.Lanes.ChangeScrollSpeed(2, 0);
        Play(1.5);
        test.Run.Lanes.AddScrollSpeed(-8, 1);
        Play(1);
        AssertCrossed(2, 3);

        clock.Pause();
        Play(1);
        AssertCrossed();
        test.Run.Lanes.SetField(Side.Player, Field.Portrait(-2));
        clock.Resume();
        Play(2 + 2);
        AssertCrossed(4, 5);

        // Two seconds back: notes that were already judged don't come again
        clock.Rewind(2);
        clock.Start();
        Play(8);
        AssertCrossed(6, 7, 8, 9);
    }

    [Fact]
    public void The_game_speed_applies_to_music_and_notes_and_presses()
    {
        Start("0.5:0 2:1 3:2 4:0 6:1", new PlayRange(0, 60));
        Play(2 + 1.1);
        test.Run.GameSpeed.ChangeTo(0.5f, 0, test.Run.Now);
        var (position, now) = (music.Position, test.Run.Now);
        Play(2);
        Assert.Equal(1, music.Position - position, 0.02);
        AssertCrossed(0.5, 2);
        Assert.Equal(test.Run.Now - 0.005, clock.TimeBefore(0.01), 1e-6);
        clock.Pause();
        clock.Resume();
        Play(2 + 2);
        AssertCrossed(3);
        clock.Rewind(3); // to a time when the song still had full speed
        clock.Start();
        Play(0.5);
        Assert.Equal((1f, 0.5f), (test.Run.GameSpeed.At(now - 0.01), test.Run.GameSpeed.At(now)));
    }

    [Theory]
    [InlineData(20, 0)]
    [InlineData(0, 0)]
    [InlineData(20, 0.4)]
    [InlineData(0, -0.3)]
    public void The_first_notes_travel_the_whole_lane_and_the_music_starts_in_sync(double start, double delay)
    {
        Start($"{start + 0.1:0.0}:0 {start + 1:0.0}:1", new PlayRange(start, 60), delay);
        Play(6);
        foreach (var appeared in test.Events.Where(runEvent => runEvent.Type == RunEventType.Appeared))
            Assert.Equal(9.6 / 6.25, appeared.Note!.Start - appeared.Time, 1e-5);
        Assert.Equal(60 - RunClock.TailSeconds - delay, test.Run.End, 1e-9);
        Assert.Equal(2, crossings.Count);
        // With a negative delay, notes can cross before the music starts
        foreach (var (note, heard) in crossings) Assert.Equal(Math.Max(start, note + delay), heard, 1e-3);
    }

    [Theory]
    [InlineData(0, 0.5f, 0.2)]
    [InlineData(10, 0.5f, 0.2)]
    [InlineData(10, 2, 0.2)]
    [InlineData(10, 0.5f, -0.3)]
    public void A_song_at_another_speed_starts_smoothly_and_ends_despite_sound_latency(double start, float speed, double latency)
    {
        Start("11:0 12:1", new PlayRange(start, 14), latency, latency);
        test.Run.Schedule(-9, () => test.Run.GameSpeed.ChangeTo(speed, 0, test.Run.Now));
        for (var (frame, before) = (0, test.Run.Now); test.Run.Now < 12; before = test.Run.Now)
        {
            Play(Frame / 2);
            Assert.InRange(test.Run.Now - before, 0, 2.1 * Frame * speed);
            Assert.True(++frame < 2000);
        }
        Play(8);
        Assert.Equal(GameState.PRE_GAME_OVER, clock.State);
    }

    [Fact]
    public void Music_and_notes_stay_in_sync_after_a_jump()
    {
        Start("1:0 2:1 3:2 12:3 14:0", new PlayRange(0, 60));
        Play(2 + 1.5);
        AssertCrossed(1);
        clock.Skip(10);
        Play(1);
        AssertCrossed(12);
        clock.Jump(0.5);
        Play(3);
        AssertCrossed(1, 2, 3);
        clock.Pause();
        clock.Jump(13);
        clock.Resume();
        Play(4);
        AssertCrossed(14);
        clock.Jump(0.5);
        clock.PauseTutorial();
        clock.Jump(11.5); // leaves a tutorial hint
        Play(1);
        AssertCrossed(12);
    }

    [Fact]
    public void Jumps_and_hints_before_the_music_starts_do_not_move_the_music()
    {
        Start("11:0 12:1", new PlayRange(10, 60));
        Play(0.5);
        clock.Skip(0.5);
        Play(0.1);
        clock.PauseTutorial();
        Assert.Equal(10, music.Position);
        clock.ResumeTutorial();
        Play(4);
        AssertCrossed(11, 12);
    }

    [Fact]
    public void A_rewind_ends_the_holds_of_both_sides()
    {
        Start("op1:0~3 1:1~3 5:2", new PlayRange(0, 60));
        Play(2 + 1.1);
        clock.Handle(new LaneTouch(0, 0, LaneTouchPhase.Down, Side.Player, test.Field.LaneX[1]), 0);
        Play(1);
        clock.Rewind(1);
        Assert.Equal([Side.Opponent, Side.Player],
            test.Events.Where(runEvent => runEvent.Type == RunEventType.HoldEnded).Select(runEvent => runEvent.Side));
    }

    [Theory]
    [InlineData(0, 0.1)]
    [InlineData(0.4, 0)]
    public void A_delay_changed_during_a_pause_applies_to_all_later_notes(double before, double after)
    {
        Start("1:0 2:1 3:2", new PlayRange(0, 60), before);
        Play(2 + before + 1.8);
        Assert.Equal(1, Assert.Single(crossings).Start);
        crossings.Clear();
        clock.Pause();
        clock.SetDelay(after);
        clock.Resume();
        Play(5);
        Assert.Equal([2, 3], crossings.Select(crossing => crossing.Start));
        foreach (var (start, heard) in crossings) Assert.Equal(start + after, heard, 1e-3);
    }

    [Fact]
    public void A_revived_run_rewinds_no_further_than_its_start_and_takes_no_damage_for_a_while()
    {
        Start("1:0 1.5:1 2:2 9:0", new PlayRange(0, 60));
        test.Run.Health.Set(1);
        Play(4);
        Assert.Equal((GameState.GAME_OVER, false), (clock.State, music.Plays));
        Assert.Equal(1.368, test.Run.Now, 1e-3);

        clock.Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
        test.Run.Health.Set(15);
        Assert.Equal(0, music.Position);
        clock.Start();
        Play(4.9);
        Assert.True(test.Run.Has(Buff.NoDamage));
        Play(1.1);
        Assert.False(test.Run.Has(Buff.NoDamage));
        AssertCrossed(1, 1.5, 2);
        Assert.Equal((15, 3), (test.Run.Health.Current, test.Run.Tally.Misses));
    }

    [Fact]
    public void Only_a_run_that_is_playing_can_be_paused()
    {
        Start("1:0", new PlayRange(0, 5));
        Play(3);
        clock.PauseTutorial();
        clock.Pause();
        clock.Resume();
        Assert.Equal(GameState.PAUSE_TUTORIAL, clock.State);
        var now = test.Run.Now;
        Play(1);
        Assert.Equal(now, test.Run.Now);
        clock.ResumeTutorial();
        Play(6);

        Assert.Equal(GameState.PRE_GAME_OVER, clock.State);
        clock.Pause();
        clock.Resume();
        Assert.False(clock.ChangeDevice());
        Assert.Equal(GameState.PRE_GAME_OVER, clock.State);
        Assert.Single(test.Events, runEvent => runEvent.Type == RunEventType.Over);
    }

    [Fact]
    public void A_run_lost_during_a_hint_ends_at_once_and_continues_after_a_revival()
    {
        Start("1:0 6:1", new PlayRange(0, 60));
        Play(5);
        clock.PauseTutorial();
        test.Run.Health.Decrease(1000, 0);
        Play(Frame);
        Assert.Equal(GameState.GAME_OVER, clock.State);
        var lostAt = test.Run.Now;
        clock.Rewind(1);
        test.Run.Health.Set(15);
        clock.Start();
        Play(6);
        Assert.True(test.Run.Now > lostAt);
    }

    [Fact]
    public void A_new_sound_device_rewinds_music_and_notes_together()
    {
        Start("4:0 5:1", new PlayRange(0, 60));
        Play(2 + 3.5);
        Assert.True(clock.ChangeDevice());
        Assert.Equal(GameState.PREPARING, clock.State);
        clock.Start();
        Play(8);
        AssertCrossed(4, 5);
    }

    [Fact]
    public void A_hint_stops_the_run_and_a_touch_counts_at_the_time_where_it_stopped()
    {
        Start("1:0 2:1~1", new PlayRange(0, 60));
        test.React = runEvent =>
        {
            if (runEvent is { Type: RunEventType.AtLine, Lane: 1 }) clock.PauseTutorial();
        };
        Play(4);
        Assert.Equal((2, 2), (test.Run.Now, music.Position));
        clock.Handle(new LaneTouch(0, 0, LaneTouchPhase.Down, Side.Player, test.Field.LaneX[1]), 0);
        Assert.Equal((NoteState.Held, 0.0), (test.Run.Lanes.All[1].State, test.Run.Lanes.All[1].LateMs));
        clock.ResumeTutorial();
        Play(0.5);

        Assert.Equal("Missed Hit", test.Story);
    }

    [Theory]
    [InlineData(0.5, 1, true)] // pressed again while the pause panel is open
    [InlineData(2, 1, true)]
    [InlineData(3.1, 1, true)] // a little late
    [InlineData(3.3, 1, false)]
    [InlineData(2, 2, false)] // another lane
    [InlineData(9, 1, false)]
    public void A_hold_continues_after_a_pause_if_its_lane_is_pressed_again_in_time(double pressed, int lane, bool goesOn)
    {
        Start("1:1~3 9:0", new PlayRange(0, 60));
        Play(2 + 1);
        var note = test.Run.Lanes.All[0];
        Touch(LaneTouchPhase.Down, 1);
        Play(1);
        clock.Pause();
        Touch(LaneTouchPhase.Up, 1);
        Touch(LaneTouchPhase.Down, 1); // the player hesitates
        Touch(LaneTouchPhase.Up, 1);
        for (var time = 0.0; time < 6; time += Frame)
        {
            if (Math.Abs(time - 1) < Frame / 2) clock.Resume();
            if (Math.Abs(time - pressed) < Frame / 2) Touch(LaneTouchPhase.Down, lane);
            Play(Frame / 2);
        }
        Assert.Equal(goesOn ? note.Size : note.Size * 1.15 / 3, note.HeldLength, 0.3);
        Assert.Equal((0, 1), (test.Run.Tally.Misses, test.Run.Tally.Combo));

        void Touch(LaneTouchPhase phase, int at) => clock.Handle(new(0, at, phase, Side.Player, test.Field.LaneX[at]), 0);
    }

    [Fact]
    public void After_a_pause_music_and_notes_resume_at_the_same_moment()
    {
        Start("1:0 1.55:1 2:2", new PlayRange(0, 60));
        Play(2 + 1.5);
        AssertCrossed(1);
        clock.Pause();
        var stopped = test.Run.Now;
        Play(1);
        clock.Resume();
        Play(1.9);
        Assert.Equal((stopped, stopped), (test.Run.Now, music.Position));
        clock.Pause(); // the music was already about to start
        clock.Resume();
        Play(2.1);
        Assert.Equal(stopped + 0.1, test.Run.Now, Frame);
        Assert.Equal(music.Position, test.Run.Now, 1e-6);
        Play(1);
        AssertCrossed(1.55, 2);
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 75)]
    [InlineData(10, 40, 0, 0, 10, 40)]
    [InlineData(10, 40, 20, 30, 20, 30)]
    [InlineData(40, 0, 0, 30, 40, 75)]
    [InlineData(0, 40, 50, 0, 50, 75)]
    [InlineData(80, 90, 0, 0, 0, 75)]
    public void The_part_to_play_lies_within_the_music(
        double songStart, double songEnd, int start, int end, double from, double to) =>
        Assert.Equal(new PlayRange(from, to), PlayRange.For(songStart, songEnd, start, end, 75));
}
