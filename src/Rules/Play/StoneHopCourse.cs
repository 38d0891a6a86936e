using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>
/// The course of the stone hop: a road with a platform for each of the player's notes. The ball hops along automatically
/// and lands at the time of each note, while the player steers it sideways. Its position along the road depends on
/// the clock alone. The opponent's notes are only sung.
/// </summary>
public sealed class StoneHopCourse(LevelData level, float speed, Dice dice) : ICourse
{
    /// <summary>Speed along the road in an ordinary song, in road units per second.</summary>
    public const float DefaultSpeed = 15;

    /// <summary>How far the ball can be steered from the middle, in road units.</summary>
    public const double MaxSteerX = 5;

    /// <summary>How far from the centre of a platform the ball can land without missing it.</summary>
    const double Reach = 0.9 + 0.5;

    /// <summary>The distance between ball and platform is measured from a point this far above the platform.</summary>
    const double Thickness = 0.3;
    const double PerfectDistance = 0.6, GoodDistance = 0.8, CoolDistance = 1.2;

    const double MaxHopHeight = 4, HopHeightRatio = 0.5;

    /// <summary>Fraction of the distance to its target that the ball has left after 1/60 of a second.</summary>
    const double Drag = 0.6;

    /// <summary>Length of a hop before the first note, in beats, and the least seconds for a beat.</summary>
    const int BeatsPerHop = 2;
    const double MinBeatSeconds = 0.3;

    /// <summary>Seconds until a held key steers again, longer than a tap lasts; and seconds between further repeats.</summary>
    const double FirstRepeatSeconds = 0.15, RepeatSeconds = 0.1;

    const int NoFinger = int.MinValue;

    readonly Note[] notes = StoneHopPlan.Notes(level);
    readonly List<Platform> platforms = [];
    Run run = null!;
    Note[] sung = [];
    int at, nextSung;
    double aim, from, since;
    /// <summary>Position from which keys steer. How the ball has steered itself since the last platform doesn't count.</summary>
    double hand;
    /// <summary>Whether the ball steers itself, and whether keys have nevertheless steered it during this hop.</summary>
    bool isAutoSteered, isPushed;
    int finger = NoFinger;
    double fingerOffset;
    LaneTouch push;
    double nextPush = double.PositiveInfinity;

    /// <summary>Speed along the road, in road units per second.</summary>
    public float Speed => speed;

    public IReadOnlyList<Note> All => notes;

    /// <summary>All platforms of the song, in order of time; empty until the length of the song is known.</summary>
    public IReadOnlyList<Platform> Platforms => platforms;

    /// <summary>Index in <see cref="Platforms"/> of the one that the ball left last.</summary>
    public int At => at;

    /// <summary>The next note that is heard, of either side; null if the next platform has no note.</summary>
    public Note? NextNote => NextSung < platforms[at + 1].Time ? sung[nextSung] : platforms[at + 1].Note;

    double ICourse.LeadSeconds => 0;

    void ICourse.Attach(Run to)
    {
        run = to;
        foreach (var note in notes)
        {
            note.Side = note.Data.mustHitSection != to.Rules.SwapSides ? Side.Player : Side.Opponent;
            note.Lane = note.Data.Lane;
            note.Start = note.End = Note.RoundChartTime(note.Data.start_time);
        }
        sung = Array.FindAll(notes, note => note.Side == Side.Opponent);
    }

    // Position of the ball

    /// <summary>Progress of the current hop, 0 to 1.</summary>
    public double HopProgress
    {
        get
        {
            var (start, end) = (platforms[at].Time, platforms[at + 1].Time);
            return Math.Clamp((run.Now - start) / (end - start), 0, 1);
        }
    }

    /// <summary>Sideways position of the ball, in road units from the middle.</summary>
    public double BallX
    {
        get
        {
            if (!isAutoSteered) return aim + (from - aim) * Math.Pow(Drag, 60 * (run.Now - since));
            var next = platforms[at + 1];
            var progress = next.Time > since ? Math.Clamp((run.Now - since) / (next.Time - since), 0, 1) : 1;
            return from + (next.XAt(next.Time) - from) * progress * progress * (3 - 2 * progress);
        }
    }

    /// <summary>Height of the ball, in road units above the road.</summary>
    public double BallHeight
    {
        get
        {
            var (start, end) = (platforms[at], platforms[at + 1]);
            var length = double.Hypot((end.Time - start.Time) * speed, end.XAt(run.Now) - start.XAt(run.Now));
            return Math.Min(MaxHopHeight, length * HopHeightRatio) * Math.Sin(Math.PI * HopProgress);
        }
    }

    double AutoSteerEnd => run.Rules.IsBotPlay ? double.PositiveInfinity : run.EndOf(Buff.AutoPlay);

    // Steering

    /// <summary>
    /// Steers the ball. It goes where a hovering mouse points. A finger moves the ball from where it is, by as much
    /// as the finger itself moves, until it is lifted.
    /// </summary>
    void ICourse.Handle(in LaneTouch touch) => Steer(touch);

    void ICourse.HandlePaused(in LaneTouch touch) => Steer(touch);

    void Steer(in LaneTouch touch)
    {
        if (touch.IsSteering) TakeKey(touch);
        else if (touch.Phase == LaneTouchPhase.Up)
        {
            if (touch.CanPress) SteerTo(touch.X);
            else if (touch.Finger == finger) finger = NoFinger;
        }
        else if (touch.Phase == LaneTouchPhase.Down || finger == NoFinger)
        {
            finger = touch.Finger;
            fingerOffset = aim - touch.X;
        }
        else if (touch.Finger == finger) SteerTo(touch.X + fingerOffset);
    }

    void TakeKey(in LaneTouch key)
    {
        if (key.Phase == LaneTouchPhase.Down)
        {
            push = key;
            Push(FirstRepeatSeconds);
        }
        else if (key.Finger == push.Finger) nextPush = double.PositiveInfinity;
    }

    /// <summary>Steers the ball from lane to lane. Nobody could hold a key just long enough to stop anywhere else.</summary>
    void Push(double pause)
    {
        var (first, last) = (Platform.LaneX[0], Platform.LaneX[^1]);
        var lane = Math.Round(Math.Clamp(hand, first, last) / Platform.LaneWidth);
        lane += Math.Round(push.X / Platform.LaneWidth);
        SteerTo(Math.Clamp(lane * Platform.LaneWidth, first, last));
        nextPush = run.Now + pause;
        isPushed = true;
    }

    void SteerTo(double x)
    {
        if (!isAutoSteered) (from, since) = (BallX, run.Now);
        hand = aim = Math.Clamp(x, -MaxSteerX, MaxSteerX);
    }

    void PlaceBall(double x, double time)
    {
        from = aim = hand = x;
        since = time;
        isPushed = false;
    }

    /// <summary>
    /// Switches between steering by the player and by the ball itself. The ball still completes a movement that it
    /// has begun automatically, unless keys have steered it during this hop.
    /// </summary>
    void ToggleAutoSteer()
    {
        (from, since) = (BallX, run.Now);
        // A finger that still touches the screen takes hold of the ball again
        if (isAutoSteered && !isPushed)
        {
            aim = platforms[at + 1].XAt(platforms[at + 1].Time);
            finger = NoFinger;
        }
        isAutoSteered = !isAutoSteered;
        isPushed = false;
    }

    // Steps

    double ICourse.Next()
    {
        if (platforms.Count == 0) return double.PositiveInfinity;
        var nextNote = Math.Min(platforms[at + 1].Time, NextSung);
        return Math.Min(NextAutoSteerChange, Math.Min(nextPush, nextNote));
    }

    double NextAutoSteerChange
    {
        get
        {
            if (isAutoSteered) return AutoSteerEnd;
            return run.Now < AutoSteerEnd ? run.Now : double.PositiveInfinity;
        }
    }

    double NextSung => nextSung < sung.Length ? sung[nextSung].Start : double.PositiveInfinity;

    void ICourse.ProcessNext()
    {
        if (NextAutoSteerChange <= run.Now) ToggleAutoSteer();
        else if (nextPush <= run.Now) Push(RepeatSeconds);
        else if (NextSung < platforms[at + 1].Time) Sing(sung[nextSung++]);
        else Land();
    }

    void Sing(Note note)
    {
        note.State = NoteState.Played;
        run.Raise(RunEventType.AtLine, note.Side, note.Lane, note);
        run.Raise(RunEventType.Hit, note.Side, note.Lane, note);
    }

    void Land()
    {
        var platform = platforms[at + 1];
        var x = BallX;
        if (isAutoSteered) PlaceBall(x, run.Now);
        else hand = aim;
        at++;
        if (platform.Note is not { } note) return;
        run.Raise(RunEventType.AtLine, note.Side, note.Lane, note);
        run.Tally.CountPassed();
        var distance = Math.Abs(x - platform.XAt(run.Now));
        if (distance > Reach) Miss(note);
        else Hit(note, Judge(distance));
    }

    void Hit(Note note, JudgementKind kind)
    {
        note.State = NoteState.Played;
        note.TouchedAt = run.Now;
        note.Judgement = kind;
        run.AddScore((int)(run.Tally.TapFactor * run.Tally.Bonus(kind)));
        run.Tally.Count(kind);
        run.Health.Increase(1);
        run.Raise(RunEventType.Hit, note.Side, note.Lane, note, kind);
    }

    void Miss(Note note)
    {
        note.State = NoteState.Missed;
        if (!run.Has(Buff.NoWrongTaps)) // missing a platform is the only wrong press in this mode
        {
            run.Health.NoteMissed(note);
            run.Tally.MissNote();
        }
        run.Raise(RunEventType.Missed, note.Side, note.Lane, note);
    }

    static JudgementKind Judge(double distance) => double.Hypot(distance, Thickness) switch
    {
        <= PerfectDistance => JudgementKind.PERFECT,
        <= GoodDistance => JudgementKind.GOOD,
        <= CoolDistance => JudgementKind.COOL,
        _ => JudgementKind.BAD,
    };

    // Moving to another time

    /// <summary>Returns the start of the current hop, which the ball repeats after a stop.</summary>
    double ICourse.ResumePoint(double time) => platforms.Count == 0 ? time : platforms[at].Time;

    double ICourse.MoveTo(double to, JumpKind kind)
    {
        if (platforms.Count == 0)
        {
            if (kind != JumpKind.Back) return to;
            var playersNotes = notes.Where(note => note.Side == Side.Player);
            var pace = BeatsPerHop * Math.Max(MinBeatSeconds, level.TimePerBeat);
            StoneHopPlan.BuildRoad(platforms, playersNotes, run.Start, run.End, pace, dice);
        }
        at = Math.Clamp(platforms.FindLastIndex(platform => platform.Time <= to), 0, platforms.Count - 2);
        nextSung = 0;
        while (NextSung < to) nextSung++;
        if (kind == JumpKind.Seek)
            foreach (var note in notes)
                if (note.Start >= to) note.State = NoteState.Unplayed;
        finger = NoFinger;
        nextPush = double.PositiveInfinity;
        PlaceBall(platforms[at].XAt(platforms[at].Time), to);
        return to;
    }
}
