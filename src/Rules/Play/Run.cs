using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>
/// Simulates the play of one song without graphics: a run is advanced to a song time, receives touches with their
/// times, and reports what happens. It goes from event to event, so that the same touches give the same result at any
/// frame rate.
/// </summary>
/// <remarks>
/// The order at the same song time is: touches, as reported; actions set by <see cref="Schedule"/>, in the order in which
/// they were set; steps of the course; death; the end of the song.
/// </remarks>
public sealed class Run
{
    readonly ICourse course;
    readonly List<Effect> effects = new(8);
    readonly Effect grace = new(Buff.NoDamage);
    readonly PriorityQueue<Action, (double Time, int Number)> script = new();
    int scriptedCount;

    public Run(ICourse course, RunRules rules, Health health, PlayResult result, IRunOwner owner)
    {
        (this.course, Rules, Health, Owner) = (course, rules, health, owner);
        Tally = new Tally(rules, result);
        health.Attach(this);
        course.Attach(this);
        if (rules.TwoPlayers) Match = new(Lanes.CountNotes(Side.Player), Lanes.CountNotes(Side.Opponent), rules.FirstIsPlayer1);
    }

    public RunRules Rules { get; }
    public Tally Tally { get; }
    public Health Health { get; }
    internal IRunOwner Owner { get; }

    /// <summary>The scores of a match of two players; null for a single player.</summary>
    public RumblerMatchResult? Match { get; }

    /// <summary>What is played in this run, such as notes on lanes.</summary>
    public ICourse Course => course;

    /// <summary>The notes on lanes, and what hits them. Only for runs on lanes.</summary>
    public Lanes Lanes => (Lanes)course;
    public LaneInput Input => Lanes.Input;

    /// <summary>Speed of notes in world units per second. Without lanes this is always the start speed.</summary>
    public float Speed => (course as Lanes)?.Speed ?? Rules.StartSpeed;
    internal void ChangeScrollSpeed(float multiple, double seconds) => (course as Lanes)?.ChangeScrollSpeed(multiple, seconds);
    internal void AddScrollSpeed(float amount, double seconds) => (course as Lanes)?.AddScrollSpeed(amount, seconds);

    public GameSpeed GameSpeed { get; } = new();

    /// <summary>All notes of the chart, in its order, each with its current state.</summary>
    public IReadOnlyList<Note> Notes => course.All;

    /// <summary>Seconds for which a note is visible before its time.</summary>
    public double Lead => course.LeadSeconds;

    /// <summary>Song time at the hit line: a note's head is on the line when this equals its start.</summary>
    public double Now { get; private set; }

    /// <summary>Song time at which the music starts. Notes travel in silence until then.</summary>
    public double MusicFrom { get; private set; }

    /// <summary>Song times at which the played part starts and ends.</summary>
    public double Start { get; private set; }
    public double End { get; private set; } = double.PositiveInfinity;

    /// <summary>Song time after which no new notes appear.</summary>
    public double LastSpawn { get; private set; } = double.PositiveInfinity;

    /// <summary>Whether the run has ended, won or lost. Only a rewind continues it.</summary>
    public bool IsOver { get; private set; }
    public bool IsLost { get; private set; }

    /// <summary>Whether song time is stopped, for example during a hint. Touches still count.</summary>
    public bool IsWaiting { get; internal set; }

    /// <summary>Sets the part to play, once the song's length is known. The first notes travel the whole lane.</summary>
    public void Begin(double start, double end, double lastSpawn = double.PositiveInfinity)
    {
        Start = start;
        End = end;
        LastSpawn = lastSpawn;
        MusicFrom = start;
        MoveTo(start, JumpKind.Back);
    }

    /// <summary>Schedules an action for a song time, or for now if that has passed. A jump back doesn't repeat it.</summary>
    public void Schedule(double time, Action action) => script.Enqueue(action, (time, scriptedCount++));

    /// <summary>Applies an effect until a song time; <see cref="Now"/> ends the effect.</summary>
    public void Apply(Effect effect, double until = double.PositiveInfinity)
    {
        effect.Until = until;
        if (!effects.Contains(effect)) effects.Add(effect);
    }

    public bool Has(Buff buff) => Now < EndOf(buff);

    /// <summary>Returns the song time at which the last effect with a buff ends; a time in the past if there is none.</summary>
    internal double EndOf(Buff buff)
    {
        var end = double.NegativeInfinity;
        for (var i = 0; i < effects.Count; i++)
            if ((effects[i].Buffs & buff) != 0) end = Math.Max(end, effects[i].Until);
        return end;
    }

    /// <summary>Whether notes of a side are judged, counted and paid: the opponent's only with two players.</summary>
    public bool IsJudged(Side side) => side == Side.Player || Rules.TwoPlayers;

    public bool Shows(Note note)
    {
        if (!note.HasRoom && !Rules.HasSeparateLanes) return false;
        return IsJudged(note.Side) || (Rules.ShowOpponentNotes && !Rules.LessonHidesOpponent);
    }

    public void Advance(double until)
    {
        MoveTo(until, inclusive: true);
        if (!IsOver && !IsWaiting) Now = Math.Max(Now, until);
    }

    /// <summary>Handles a touch at the time when it happened, or now if the run has already passed that time.</summary>
    public void Handle(in LaneTouch touch)
    {
        MoveTo(touch.Time, inclusive: false);
        if (IsOver) return;
        if (!IsWaiting) Now = Math.Max(Now, touch.Time);
        if (!Rules.IsBotPlay) course.Handle(touch);
        if (IsWaiting && IsDead) Finish(lost: true); // song time is stopped, so no later step would end the run
    }

    /// <summary>Handles a touch while the run stands still. It can't hit a note, but can take up a held note again.</summary>
    internal void HandlePaused(in LaneTouch touch)
    {
        if (!IsOver && !Rules.IsBotPlay) course.HandlePaused(touch);
    }

    /// <summary>Called when the run moves again after standing still.</summary>
    internal void Resume() => course.Resume();

    /// <summary>Ends the run, unless it has ended. Notes still held at the end of the song pay for the held part.</summary>
    public void Finish(bool lost)
    {
        if (!IsOver && !lost) (course as Lanes)?.Input.ReleaseAll();
        if (IsOver) return; // releasing the notes may have ended the run
        IsOver = true;
        IsLost = lost;
        IsWaiting = false;
        Raise(lost ? RunEventType.Died : RunEventType.Over, Side.Player);
    }

    void MoveTo(double until, bool inclusive)
    {
        while (!IsOver && !IsWaiting)
        {
            var time = course.Next();
            var isSet = script.TryPeek(out _, out var set) && set.Time <= time;
            if (isSet) time = set.Time;
            var ends = End < time;
            time = Math.Max(Now, ends ? End : time);

            // Everything else at the same time as the death still counts
            if (IsDead && (ends || time > Now) && (inclusive || until > Now)) Finish(lost: true);
            if (IsOver || time > until || (time == until && !inclusive)) return;
            Now = time;
            if (ends) Finish(lost: false);
            else if (isSet) script.Dequeue()();
            else course.ProcessNext();
        }
        if (IsWaiting && IsDead && inclusive && !IsOver) Finish(lost: true);
    }

    bool IsDead => Health.IsDepleted && Rules.CanDie;

    /// <summary>Moves the music against the notes by some seconds. Notes on their way stay where they are.</summary>
    internal void Shift(double by)
    {
        Start += by;
        End += by;
        LastSpawn += by;
        MusicFrom += by;
    }

    /// <summary>
    /// Goes back by some seconds, but never to before the start. Notes travel in again before the music starts, and
    /// those already judged stay judged.
    /// </summary>
    /// <param name="withGrace">Whether the player can't be hurt for a while afterwards.</param>
    internal void Rewind(double seconds, bool withGrace)
    {
        IsOver = IsLost = IsWaiting = false;
        MusicFrom = Math.Max(Start, course.ResumePoint(Now - seconds));
        MoveTo(MusicFrom, JumpKind.Back);
        if (withGrace) Apply(grace, MusicFrom + GameConfig.TIME_UNDYING_AFTER_REVIVAL);
    }

    /// <summary>Goes back to the last time from which the run can resume after a pause.</summary>
    internal void RewindToResumePoint()
    {
        if (course.ResumePoint(Now) < Now) Rewind(0, withGrace: false);
    }

    /// <summary>Skips some seconds of the song, and the notes on their way.</summary>
    internal void Skip(double seconds) => Leave(Now + seconds, JumpKind.Skip);

    /// <summary>Jumps to any time of the song. All notes after it come, even those already played.</summary>
    internal void Jump(double to) => Leave(Math.Clamp(to, Start, End), JumpKind.Seek);

    void Leave(double to, JumpKind kind)
    {
        MoveTo(to, kind);
        MusicFrom = Math.Clamp(Now, Start, MusicFrom);
    }

    void MoveTo(double to, JumpKind kind)
    {
        var from = Now;
        Now = course.MoveTo(to, kind);
        // Effects keep their remaining time
        for (var i = 0; i < effects.Count; i++) effects[i].Until += Now - from;
    }

    /// <summary>Adds points, multiplied by the factor of the active effects.</summary>
    internal void AddScore(int points)
    {
        var factor = 1f;
        for (var i = 0; i < effects.Count; i++)
            if (Now < effects[i].Until) factor += effects[i].Score;
        Tally.SetScore(Tally.Score + (long)(factor * points));
    }

    /// <summary>Sets the score on behalf of a stage event.</summary>
    internal void SetScore(long score)
    {
        Tally.SetScore(score);
        Raise(RunEventType.Score, Side.Player);
    }

    internal void Raise(RunEventType type, Side side, int lane = -1, Note? note = null, JudgementKind kind = default)
    {
        var runEvent = new RunEvent(type, Now, side, lane, note, kind);
        Match?.Record(runEvent);
        Owner.OnRunEvent(runEvent);
    }
}
