using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Play;

/// <summary>Tests stone hop, where a ball hops along the notes.</summary>
public class StoneHopCourseTests : FreshGame
{
    const int Mouse = -1;

    StoneHopCourse road = null!;
    TestRun test = null!;

    Run Run => test.Run;

    void Start(string notes, ulong seed = 1, Health? health = null)
    {
        road = new(TestRun.Level(notes), StoneHopCourse.DefaultSpeed, new Dice(seed));
        test = new TestRun("", health: health, course: road);
        Run.Begin(0, 60);
    }

    /// <summary>Moves the mouse without pressing it.</summary>
    static void Point(Run run, double time, double x) => run.Handle(new(time, Mouse, LaneTouchPhase.Up, Side.Player, (float)x));

    /// <summary>Lands on the next platforms, each at the given distance from its middle.</summary>
    void LandBeside(params double[] beside)
    {
        foreach (var far in beside)
        {
            var next = road.Platforms[road.At + 1];
            Point(Run, Run.Now, next.XAt(next.Time) + (next.Lane > Platform.Middle ? -far : far));
            Run.Advance(next.Time);
        }
    }

    [Fact]
    public void Each_player_note_becomes_a_platform_and_each_hold_a_row_of_platforms()
    {
        Start("1:0 op1.5:1 2:3~1 3.1:0 4:2~0.39 5:1~0.4");
        Assert.Equal([0, 1, 2, 2.2, 2.4, 2.6, 2.8, 3.1, 4, 5, 5.2, 35.2, 65.2],
            road.Platforms.Take(13).Select(platform => Math.Round(platform.Time, 4)));
        Assert.Single(road.Platforms.Skip(2).Take(5).Select(platform => platform.Lane).Distinct());
        Assert.Equal("First Middle Middle Middle Last",
            string.Join(' ', road.All.Where(note => note.Data.length == 1).Select(note => note.Part)));
        Assert.All(road.All.Where(note => note.Data.length < 0.5f), note => Assert.Equal(HoldPart.Whole, note.Part));
    }

    [Fact]
    public void Extremely_long_holds_create_a_limited_number_of_platforms()
    {
        Start(string.Join(' ', Enumerable.Range(1, 50).Select(second => $"{second}:0~80000")));
        Assert.Equal(20_000, road.All.Count);
    }

    [Fact]
    public void Missed_platforms_do_not_count_while_a_lucky_star_is_active()
    {
        Start("1:0 2:3 3:0");
        Run.Apply(new Effect(Buff.NoWrongTaps), until: 2.5);
        LandBeside(3, 3, 3);
        Assert.Equal(("Missed Missed Missed", 1), (test.Story, Run.Tally.Misses));
    }

    [Theory]
    [InlineData("1:0 1.149:1 1.15:2", "0 1 1.15")]
    [InlineData("0.1:0 1:0 1.1:1 1.2:1", "0 1 1.2")]
    [InlineData("", "0")]
    public void Notes_that_follow_too_quickly_for_a_hop_get_no_platform(string notes, string times)
    {
        Start(notes);
        Assert.Equal(times, string.Join(' ', road.Platforms.Where(platform => platform.Note is not null || platform.Time == 0)
            .Select(platform => FormattableString.Invariant($"{platform.Time}"))));
        Run.Advance(59); // the ball also lands on platforms without a note
        Assert.False(Run.IsOver);
    }

    [Theory]
    [InlineData("1.3:0", "2")]
    [InlineData("1.7:0", "1 2")]
    [InlineData("1.8:0", "0 1")]
    [InlineData("9:1", "4")]
    [InlineData("9:2", "4")]
    [InlineData("9:3", "4")]
    public void Longer_hops_lead_further_sideways_in_the_direction_of_the_notes(string next, string lanes)
    {
        var found = new SortedSet<int>();
        for (var seed = 1ul; seed < 40; seed++)
        {
            Start("1:1 " + next, seed); // the first platform leads to the right edge
            found.Add(road.Platforms[2].Lane);
        }
        Assert.Equal(lanes, string.Join(' ', found));
    }

    [Fact]
    public void Some_platforms_move_where_there_is_enough_time()
    {
        Start(string.Join(' ', Enumerable.Range(1, 50).Select(i => $"{i}:{i % 4}")) + " 50.4:0 50.8:0 51.2:0");
        Assert.DoesNotContain(road.Platforms.Take(7), platform => platform.IsMoving);
        Assert.DoesNotContain(road.Platforms.Skip(50), platform => platform.IsMoving);
        Assert.InRange(road.Platforms.Count(platform => platform.IsMoving), 10, 35);
        Assert.All(road.Platforms, platform => Assert.InRange(platform.XAt(7.7), -4, 4));
    }

    [Fact]
    public void A_landing_is_judged_by_its_distance_from_the_middle_of_the_platform()
    {
        Start("1:0 2:0 3:0 4:0 5:0 6:0");
        LandBeside(0.51, 0.74, 1.16, 1.39, 1.41, 0);
        Assert.Equal("Hit Hit Hit Hit Missed Hit", test.Story);
        Assert.Equal([JudgementKind.PERFECT, JudgementKind.GOOD, JudgementKind.COOL, JudgementKind.BAD],
            road.All.Take(4).Select(note => note.Judgement));
        Assert.Equal((2 + 2 + 1 + 0 + 2, 15 + 4 - 1 + 1, 1), (Run.Tally.Score, Run.Health.Current, Run.Tally.Misses));
        Assert.All(test.Events.Where(runEvent => runEvent.Type is RunEventType.Hit or RunEventType.Missed),
            runEvent => Assert.Equal(runEvent.Note!.Start, runEvent.Time));
    }

    [Fact]
    public void The_score_factor_for_faster_notes_applies_to_landings()
    {
        Start("1:0 2:0");
        Run.Tally.TapFactor = 2;
        LandBeside(0.7, 0); // a GOOD, then a PERFECT with a combo of 2
        Assert.Equal(2 * 2 + 2 * 3, Run.Tally.Score);
    }

    [Theory]
    [InlineData(3.5, 4.5)]
    [InlineData(4.01, 4.2)]
    [InlineData(4.1, 4.5)] // within one hop
    [InlineData(3.5, 4)] // over just as the ball comes down
    public void An_auto_steered_ball_moves_smoothly_and_completes_its_hop(double from, double until)
    {
        Start("2:0 3:1 4:2 5:0 6:3");
        Point(Run, 3, 4.5); // next to the platforms
        Run.Schedule(from, () => Run.Apply(new Effect(Buff.AutoPlay), until));
        for (var (time, x) = (3.4, 4.5); time < 4.999; time += 0.001)
        {
            Run.Advance(time);
            Assert.InRange(road.BallX, x - 0.3, x + 0.3);
            x = road.BallX;
        }
        Run.Advance(5);
        Assert.Equal(until > 4 ? JudgementKind.PERFECT : default, road.All[3].Judgement);
        Assert.Equal(until > 4, road.All[3].State == NoteState.Played);
    }

    [Fact]
    public void The_ball_follows_the_position_of_the_mouse_and_the_movement_of_a_finger()
    {
        Start("1:0 9:0");
        Point(Run, 2, 3);
        Run.Advance(2 + 1 / 60.0);
        Assert.Equal(3 * 0.4, road.BallX, 1e-6);
        Run.Advance(3);
        test.Touch(3, -2, finger: 4, LaneTouchPhase.Down);
        test.Touch(3.1, -4, finger: 4, LaneTouchPhase.Moved);
        test.Touch(3.2, 9, finger: 5, LaneTouchPhase.Moved); // a second finger has no effect
        test.Touch(3.5, -4, finger: 4, LaneTouchPhase.Up, presses: false);
        Run.Advance(4);
        Assert.Equal(1, road.BallX, 1e-6);
        Point(Run, 4, -30);
        Run.Advance(5);
        Assert.Equal(-StoneHopCourse.MaxSteerX, road.BallX, 1e-6);
    }

    [Fact]
    public void A_resting_finger_does_not_pull_the_ball_back_after_auto_steering()
    {
        Start("2:0 3:1 4:2 5:0 6:3");
        test.Touch(1, 0, finger: 4, LaneTouchPhase.Down);
        test.Touch(1.1, 4.9f, finger: 4, LaneTouchPhase.Moved);
        Run.Schedule(2.5, () => Run.Apply(new Effect(Buff.AutoPlay), 5.3));
        // A resting finger never lies completely still
        for (var time = 5.31; time < 6; time += 0.02) test.Touch(time, 4.91f, finger: 4, LaneTouchPhase.Moved);
        Run.Advance(6);
        Assert.Equal(NoteState.Played, road.All[4].State);
    }

    [Theory]
    [InlineData(null, 2, 0.1, 2)] // a tap
    [InlineData(null, -4, 0.1, -4)]
    [InlineData(null, 2, 0.2, 4)]
    [InlineData(null, -2, 3, -4)] // no further than the outermost lane
    [InlineData(0.9, 2, 0.1, 2)] // starts where the mouse has left the ball
    [InlineData(-5.0, 2, 0.1, -2)]
    public void Keys_move_the_ball_from_lane_to_lane(double? mouse, float push, double held, double expected)
    {
        Start("1:0 9:0");
        if (mouse is { } x) Point(Run, 2, x);
        PressKey(Run, 3, push, held);
        Run.Advance(8);
        Assert.Equal(expected, road.BallX, 1e-6);
    }

    static void PressKey(Run run, double time, float push, double held)
    {
        foreach (var (at, phase) in ((double, LaneTouchPhase)[])[(time, LaneTouchPhase.Down), (time + held, LaneTouchPhase.Up)])
            run.Handle(new(at, 1, phase, Side.Player, push, IsSteering: true));
    }

    [Theory]
    [InlineData(Difficulty.normal, Platform.LaneWidth)] // the arrows do
    [InlineData(Difficulty.hell, 2 * Platform.LaneWidth)] // takes the outer letters, too
    public void Every_song_can_be_won_with_keys(Difficulty difficulty, float furthest)
    {
        LevelController.ins.Load();
        foreach (var song in LevelController.ins.songData.listSong)
        {
            var run = PlayByKeys(song, difficulty, furthest);
            Assert.True(!run.IsLost && run.Tally.Accuracy > 90, $"{song.id}: {run.Tally.Accuracy} %, lost: {run.IsLost}");
        }
    }

    /// <summary>Taps towards the next platform once the ball has left the last one, no faster than a single finger can.</summary>
    static Run PlayByKeys(Song song, Difficulty difficulty, float furthest)
    {
        const double reaction = 0.05, hold = 0.07, between = 0.12;
        var run = NewRun(song, difficulty);
        var road = (StoneHopCourse)run.Course;
        for (var free = 0.0; !run.IsOver && road.Platforms[road.At + 1] is var next; run.Advance(next.Time))
        {
            var time = Math.Max(free, run.Now + reaction);
            var way = Math.Round((next.XAt(next.Time) - road.BallX) / Platform.LaneWidth) * Platform.LaneWidth;
            for (; way != 0; time += between)
            {
                var push = (float)Math.Clamp(way, -furthest, furthest);
                PressKey(run, time, push, hold);
                way -= push;
            }
            free = time;
        }
        return run;
    }

    [Fact]
    public void Landings_stay_in_sync_with_the_notes_after_a_pause_a_loss_and_a_jump()
    {
        Start("1:0 op2:1 3:1 4:2 5:3 6:3", health: new Health(4));
        var music = new SilentMusic();
        var clock = new RunClock(Run, music);
        clock.Begin(new(0, 30), delay: 0);
        clock.Start();
        Play(until: 2.4);
        clock.Pause();
        Assert.Equal((1, 1, road.Platforms[1].XAt(1)), (Run.Now, music.Position, road.BallX));

        clock.Resume();
        Run.Health.Set(1);
        Point(Run, Run.Now, -5);
        Play(until: 3.5); // misses a platform and loses
        Assert.True(Run.IsLost);
        Run.Health.Set(4);
        clock.Rewind(2);
        Assert.Equal((3, 3), (Run.Now, music.Position));
        clock.Start();
        Play(until: 4.5);
        clock.Jump(0.5);
        Run.Apply(new Effect(Buff.AutoPlay));
        Play(until: 10);
        Assert.Equal((0, JudgementKind.PERFECT),
            (road.All.Count(note => note.State != NoteState.Played), road.All[^1].Judgement));
        Assert.Equal([2, 2, 2],
            test.Events
                .Where(runEvent => runEvent is { Type: RunEventType.Hit, Side: Side.Opponent })
                .Select(runEvent => runEvent.Time));
        Assert.All(test.Events.Where(runEvent => runEvent.Type == RunEventType.Hit),
            runEvent => Assert.Equal(runEvent.Note!.Start, runEvent.Time));

        void Play(double until)
        {
            while (!Run.IsOver && (clock.State != GameState.PLAYING || Run.Now < until))
            {
                music.Advance(1 / 60.0);
                clock.Read(1 / 60.0);
                clock.FinishFrame();
            }
        }
    }

    static Run NewRun(Song song, Difficulty difficulty)
    {
        var stage = StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty));
        var setup = new RunSetup(new(song, GameMode.SkywayFreePlay, difficulty), stage);
        var level = setup.LoadLevel();
        var run = setup.NewRun(level, new RunSimulator());
        run.Begin(0, level.boxes[^1].end_time + 2);
        return run;
    }

    /// <summary>Plays a shipped song as quickly and accurately as people do.</summary>
    /// <param name="misses">Tells for the number of a platform whether to miss it.</param>
    static Run PlaySong(Song song, Difficulty difficulty, Predicate<int> misses, double frame = 1 / 60.0)
    {
        const double quickest = 30, clumsiness = 0.5;
        var run = NewRun(song, difficulty);
        var road = (StoneHopCourse)run.Course;
        var (dice, hand, shown) = (new Dice(5), 0.0, 0.0);
        for (var time = 0.0; !run.IsOver; time += 1 / 120.0)
        {
            var next = road.Platforms[road.At + 1];
            var position = next.XAt(next.Time);
            var goal = misses(road.At + 1) ? position + (position > 0 ? -2 : 2) : position + dice.Float(-1, 1) * clumsiness;
            hand += Math.Clamp(goal - hand, -quickest / 120, quickest / 120);
            Point(run, time, hand);
            if (time < shown) continue;
            shown = time + frame;
            run.Advance(time);
        }
        return run;
    }

    [Fact]
    public void A_steady_player_wins_every_song_and_missing_a_quarter_of_the_notes_on_hell_loses_it()
    {
        const int shortSong = 100; // too few notes to lose
        LevelController.ins.Load();
        foreach (var song in LevelController.ins.songData.listSong)
        {
            var steady = PlaySong(song, Difficulty.normal, _ => false);
            Assert.True(!steady.IsLost && steady.Tally.Accuracy > 85,
                $"{song.id}: {steady.Tally.Accuracy} %, lost: {steady.IsLost}");
            var clumsy = PlaySong(song, Difficulty.hell, number => number % 4 == 0);
            Assert.True(clumsy.IsLost || clumsy.Notes.Count < shortSong, song.id);
        }
    }

    [Fact]
    public void The_result_is_the_same_at_any_frame_rate()
    {
        LevelController.ins.Load();
        var song = LevelController.ins.songData.listSong.Find(song => song.id == "pay-the-crow")!;
        var results = new[] { 0.001, 1 / 60.0, 0.3 }
            .Select(frame => PlaySong(song, Difficulty.hard, number => number % 7 == 0, frame)).ToList();
        Assert.Single(results.Select(run => (run.Tally.Score, run.Tally.Accuracy, run.Health.Current)).Distinct());
        Assert.True(results[0].Tally.Misses > 10);
    }
}
