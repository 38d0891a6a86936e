using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>
/// A road of platforms, one for each of the player's notes. The ball hops along it by itself and comes down on each
/// note's moment; the player steers it to the side. Where it is follows from the clock alone. The opponent's notes are
/// only sung.
/// </summary>
public sealed class StoneHopCourse(LevelData level, float speed, Dice dice) : ICourse
{
    /// <summary>Road units a second in a song that changes nothing about it.</summary>
    public const float UsualSpeed = 15;

    /// <summary>So far from the middle the ball can be steered.</summary>
    public const double Edge = 5;

    /// <summary>A ball that comes down further beside the middle of a platform misses it.</summary>
    const double Reach = 0.9 + 0.5;

    /// <summary>The ball is measured from a point a little above the platform.</summary>
    const double Thickness = 0.3;
    const double PerfectDistance = 0.6, GoodDistance = 0.8, CoolDistance = 1.2;

    const double HighestHop = 4, HopHeight = 0.5;

    /// <summary>Share of its way to where it is steered that the ball still has to go after a 60th of a second.</summary>
    const double Drag = 0.6;

    /// <summary>Before the first note the ball hops on the beat.</summary>
    const int BeatsOfHop = 2;
    const double LeastBeat = 0.3;

    /// <summary>A held key pushes again after this many seconds, and then every so many. A tap is shorter.</summary>
    const double FirstPause = 0.15, NextPause = 0.1;

    const int Nobody = int.MinValue;

    readonly Note[] notes = StoneHopPlan.Notes(level);
    readonly List<Platform> platforms = [];
    Run run = null!;
    Note[] sung = [];
    int at, nextSung;
    double aim, from, since;
    /// <summary>From where keys push: what the ball has done by itself since it took off doesn't count.</summary>
    double hand;
    /// <summary>The ball finds its way by itself; keys have pushed it in this hop all the same.</summary>
    bool isLed, isPushed;
    int finger = Nobody;
    double fingerOffset;
    LaneTouch push;
    double nextPush = double.PositiveInfinity;

    /// <summary>Road units a second.</summary>
    public float Speed => speed;

    public IReadOnlyList<Note> All => notes;

    /// <summary>Those of the whole song, in order of time; none before its length is known.</summary>
    public IReadOnlyList<Platform> Platforms => platforms;

    /// <summary>Place among <see cref="Platforms"/> of the one that the ball left last.</summary>
    public int At => at;

    /// <summary>Of either side, the next one to sound.</summary>
    public Note? Coming => NextSung < platforms[at + 1].Time ? sung[nextSung] : platforms[at + 1].Note;

    double ICourse.Lead => 0;

    void ICourse.Join(Run to)
    {
        run = to;
        foreach (var note in notes)
        {
            note.Side = note.Data.mustHitSection != to.Rules.SwapSides ? Side.Player : Side.Opponent;
            note.Lane = note.Data.Lane;
            note.Start = note.End = Note.Written(note.Data.start_time);
        }
        sung = Array.FindAll(notes, note => note.Side == Side.Opponent);
    }

    // Where the ball is

    /// <summary>Share of the present hop that lies behind the ball.</summary>
    public double Hop => Math.Clamp((run.Now - platforms[at].Time) / (platforms[at + 1].Time - platforms[at].Time), 0, 1);

    /// <summary>Road units from the middle.</summary>
    public double BallX
    {
        get
        {
            if (!isLed) return aim + (from - aim) * Math.Pow(Drag, 60 * (run.Now - since));
            var next = platforms[at + 1];
            var share = next.Time > since ? Math.Clamp((run.Now - since) / (next.Time - since), 0, 1) : 1;
            return from + (next.XAt(next.Time) - from) * share * share * (3 - 2 * share);
        }
    }

    /// <summary>Road units above the road.</summary>
    public double BallHeight
    {
        get
        {
            var (start, end) = (platforms[at], platforms[at + 1]);
            var length = double.Hypot((end.Time - start.Time) * speed, end.XAt(run.Now) - start.XAt(run.Now));
            return Math.Min(HighestHop, length * HopHeight) * Math.Sin(Math.PI * Hop);
        }
    }

    double LedUntil => run.Rules.IsBotPlay ? double.PositiveInfinity : run.EndOf(Favour.PlaysItself);

    // Steering

    /// <summary>
    /// The ball follows a pointer that is up and yet there, as a mouse is. A finger takes the ball along from where it is,
    /// and only lets go when it leaves.
    /// </summary>
    void ICourse.Handle(in LaneTouch touch) => Steer(touch);

    void ICourse.Rest(in LaneTouch touch) => Steer(touch);

    void Steer(in LaneTouch touch)
    {
        if (touch.Pushes) TakeKey(touch);
        else if (touch is { Phase: LaneTouchPhase.Up, Presses: true }) SteerTo(touch.X);
        else if (touch.Phase == LaneTouchPhase.Up) finger = touch.Finger == finger ? Nobody : finger;
        else if (touch.Phase == LaneTouchPhase.Down || finger == Nobody) (finger, fingerOffset) = (touch.Finger, aim - touch.X);
        else if (touch.Finger == finger) SteerTo(touch.X + fingerOffset);
    }

    void TakeKey(in LaneTouch key)
    {
        if (key.Phase == LaneTouchPhase.Down)
        {
            push = key;
            Push(FirstPause);
        }
        else if (key.Finger == push.Finger) nextPush = double.PositiveInfinity;
    }

    /// <summary>Keys lead from lane to lane: nobody could hold one just long enough for any other place.</summary>
    void Push(double pause)
    {
        var (first, last) = (Platform.LaneX[0], Platform.LaneX[^1]);
        var lane = Math.Round(Math.Clamp(hand, first, last) / Platform.LaneWidth) + Math.Round(push.X / Platform.LaneWidth);
        SteerTo(Math.Clamp(lane * Platform.LaneWidth, first, last));
        (nextPush, isPushed) = (run.Now + pause, true);
    }

    void SteerTo(double x)
    {
        if (!isLed) (from, since) = (BallX, run.Now);
        hand = aim = Math.Clamp(x, -Edge, Edge);
    }

    void Place(double x, double time) => (from, since, aim, hand, isPushed) = (x, time, x, x, false);

    /// <summary>The way that the ball has begun by itself it also ends. Whoever has pushed it pushes on from there.</summary>
    void ChangeLead()
    {
        (from, since) = (BallX, run.Now);
        if (isLed && !isPushed) (aim, finger) = (platforms[at + 1].XAt(platforms[at + 1].Time), Nobody); // one that rests there takes hold anew
        (isLed, isPushed) = (!isLed, false);
    }

    // What happens

    double ICourse.Next() => platforms.Count == 0 ? double.PositiveInfinity : Math.Min(NextLead, Math.Min(nextPush, Math.Min(platforms[at + 1].Time, NextSung)));

    double NextLead => isLed ? LedUntil : run.Now < LedUntil ? run.Now : double.PositiveInfinity;

    double NextSung => nextSung < sung.Length ? sung[nextSung].Start : double.PositiveInfinity;

    void ICourse.Do()
    {
        if (NextLead <= run.Now) ChangeLead();
        else if (nextPush <= run.Now) Push(NextPause);
        else if (NextSung < platforms[at + 1].Time) Sing(sung[nextSung++]);
        else Land();
    }

    void Sing(Note note)
    {
        note.State = NoteState.Played;
        run.Tell(What.AtLine, note.Side, note.Lane, note);
        run.Tell(What.Hit, note.Side, note.Lane, note);
    }

    void Land()
    {
        var (platform, x) = (platforms[at + 1], BallX);
        if (isLed) Place(x, run.Now);
        else hand = aim;
        at++;
        if (platform.Note is not { } note) return;
        run.Tell(What.AtLine, note.Side, note.Lane, note);
        run.Tally.Pass();
        var beside = Math.Abs(x - platform.XAt(run.Now));
        if (beside > Reach) Miss(note);
        else Hit(note, Judge(beside));
    }

    void Hit(Note note, JudgementKind kind)
    {
        (note.State, note.TouchedAt, note.Judgement) = (NoteState.Played, run.Now, kind);
        run.Pay((int)(run.Tally.TapFactor * run.Tally.Bonus(kind)));
        run.Tally.Count(kind);
        run.Health.Increase(1);
        run.Tell(What.Hit, note.Side, note.Lane, note, kind);
    }

    void Miss(Note note)
    {
        note.State = NoteState.Missed;
        if (!run.Has(Favour.WrongTapsAreFree)) // there are no other misses on the road
        {
            run.Health.NoteMissed(note);
            run.Tally.MissNote();
        }
        run.Tell(What.Missed, note.Side, note.Lane, note);
    }

    static JudgementKind Judge(double beside) => double.Hypot(beside, Thickness) switch
    {
        <= PerfectDistance => JudgementKind.PERFECT,
        <= GoodDistance => JudgementKind.GOOD,
        <= CoolDistance => JudgementKind.COOL,
        _ => JudgementKind.BAD,
    };

    // Other times

    /// <summary>After a stop the ball begins its hop anew.</summary>
    double ICourse.Foothold(double time) => platforms.Count == 0 ? time : platforms[at].Time;

    double ICourse.Go(double to, Leap leap)
    {
        if (platforms.Count == 0 && leap != Leap.Back) return to;
        if (platforms.Count == 0) StoneHopPlan.Lay(platforms, notes.Where(note => note.Side == Side.Player), run.Start, run.End, BeatsOfHop * Math.Max(LeastBeat, level.TimePerBeat), dice);
        at = Math.Clamp(platforms.FindLastIndex(platform => platform.Time <= to), 0, platforms.Count - 2);
        nextSung = 0;
        while (NextSung < to) nextSung++;
        if (leap == Leap.Seek)
            foreach (var note in notes)
                if (note.Start >= to) note.State = NoteState.Unplayed;
        (finger, nextPush) = (Nobody, double.PositiveInfinity);
        Place(platforms[at].XAt(platforms[at].Time), to);
        return to;
    }
}
