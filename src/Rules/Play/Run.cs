using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>
/// The play of one song as a machine without pictures: it is advanced to a moment, given touches with the time of
/// each, and tells what happened. It goes from happening to happening, so the same touches come to the same result
/// however often it is advanced.
/// </summary>
/// <remarks>
/// At one moment come first the touches, as reported; then what <see cref="At"/> has set, in the order it was set; then
/// what the course holds; then death, and the end of the song.
/// </remarks>
public sealed class Run
{
    readonly ICourse course;
    readonly List<Effect> effects = new(8);
    readonly Effect grace = new(Favour.NothingHurts);
    readonly PriorityQueue<Action, (double Time, int Number)> script = new();
    int scripted;

    public Run(ICourse course, RunRules rules, Health health, PlayResult result, IRunOwner owner)
    {
        (this.course, Rules, Health, Owner) = (course, rules, health, owner);
        Tally = new Tally(rules, result);
        health.Attach(this);
        course.Join(this);
        if (rules.TwoPlayers) Match = new(Lanes.CountNotes(Side.Player), Lanes.CountNotes(Side.Opponent), rules.FirstIsPlayer1);
    }

    public RunRules Rules { get; }
    public Tally Tally { get; }
    public Health Health { get; }
    internal IRunOwner Owner { get; }

    /// <summary>Counts for two players.</summary>
    public RumblerMatchResult? Match { get; }

    /// <summary>What it leads over.</summary>
    public ICourse Course => course;

    /// <summary>For runs on lanes.</summary>
    public Lanes Lanes => (Lanes)course;
    public Hands Hands => Lanes.Hands;

    /// <summary>World units a second at which notes come. Without lanes it stays what song and chart make it.</summary>
    public float Speed => (course as Lanes)?.Speed ?? Rules.StartSpeed;
    internal void ChangeScrollSpeed(float multiple, double seconds) => (course as Lanes)?.ChangeScrollSpeed(multiple, seconds);
    internal void AddScrollSpeed(float amount, double seconds) => (course as Lanes)?.AddScrollSpeed(amount, seconds);

    public GameSpeed GameSpeed { get; } = new();

    /// <summary>Notes of the chart, in its order; what became of each stands in them.</summary>
    public IReadOnlyList<Note> Notes => course.All;

    /// <summary>Seconds for which one sees coming what comes.</summary>
    public double Lead => course.Lead;

    /// <summary>Song time at the hit line: a note's head is on the line when this equals its start.</summary>
    public double Now { get; private set; }

    /// <summary>Notes travel in silence until then; the music joins at this time.</summary>
    public double MusicFrom { get; private set; }

    /// <summary>First and last moment of the song that is played.</summary>
    public double Start { get; private set; }
    public double End { get; private set; } = double.PositiveInfinity;

    /// <summary>After this nothing new appears.</summary>
    public double LastFeed { get; private set; } = double.PositiveInfinity;

    /// <summary>The song has ended, or health is gone; only a rewind goes on from there.</summary>
    public bool IsOver { get; private set; }
    public bool IsLost { get; private set; }

    /// <summary>The run is held where it is; touches still count.</summary>
    public bool IsWaiting { get; internal set; }

    /// <summary>Sets the part of the song to play, once its length is known. The first notes travel the whole lane.</summary>
    public void Begin(double start, double end, double lastFeed = double.PositiveInfinity)
    {
        (Start, End, LastFeed, MusicFrom) = (start, end, lastFeed, start);
        Go(start, Leap.Back);
    }

    /// <summary>Does something at a time of the song, or at once if that has passed. No leap brings it twice.</summary>
    public void At(double time, Action what) => script.Enqueue(what, (time, scripted++));

    /// <summary>Lets an effect last until a song time; <see cref="Now"/> ends it.</summary>
    public void Apply(Effect effect, double until = double.PositiveInfinity)
    {
        effect.Until = until;
        if (!effects.Contains(effect)) effects.Add(effect);
    }

    public bool Has(Favour favour) => Now < EndOf(favour);

    /// <summary>When the last effect that gives a favour is over; a time that has passed when there is none.</summary>
    internal double EndOf(Favour favour)
    {
        var end = double.NegativeInfinity;
        for (var i = 0; i < effects.Count; i++)
            if ((effects[i].Favours & favour) != 0) end = Math.Max(end, effects[i].Until);
        return end;
    }

    /// <summary>Notes of this side are the player's business: they are judged, counted and paid.</summary>
    public bool Counts(Side side) => side == Side.Player || Rules.TwoPlayers;

    /// <summary>Whether a note is to be seen.</summary>
    public bool Shows(Note note) =>
        (note.HasRoom || Rules.SidesStandApart) && (Counts(note.Side) || Rules is { ShowOpponentNotes: true, LessonHidesOpponent: false });

    public void Advance(double until)
    {
        Go(until, inclusive: true);
        if (!IsOver && !IsWaiting) Now = Math.Max(Now, until);
    }

    /// <summary>Judges a touch at the moment it happened, or now if the run has already gone further.</summary>
    public void Handle(in LaneTouch touch)
    {
        Go(touch.Time, inclusive: false);
        if (IsOver) return;
        if (!IsWaiting) Now = Math.Max(Now, touch.Time);
        if (!Rules.IsBotPlay) course.Handle(touch);
        if (IsWaiting && IsDead) Finish(lost: true); // no other moment comes
    }

    /// <summary>A touch while the run stands still: it presses nothing, but who held something can hold it again.</summary>
    internal void Rest(in LaneTouch touch)
    {
        if (!IsOver && !Rules.IsBotPlay) course.Rest(touch);
    }

    /// <summary>The run moves again after a rest.</summary>
    internal void GoOn() => course.GoOn();

    /// <summary>Ends the run here. Only the first end counts. What is held at the end of the song is paid as far as it was held.</summary>
    public void Finish(bool lost)
    {
        if (!IsOver && !lost) (course as Lanes)?.Hands.LetGoAll();
        if (IsOver) return; // letting go may have ended it, too
        (IsOver, IsLost, IsWaiting) = (true, lost, false);
        Tell(lost ? What.Died : What.Over, Side.Player);
    }

    void Go(double until, bool inclusive)
    {
        while (!IsOver && !IsWaiting)
        {
            var time = course.Next();
            var isSet = script.TryPeek(out _, out var set) && set.Time <= time;
            if (isSet) time = set.Time;
            var ends = End < time;
            time = Math.Max(Now, ends ? End : time);

            // Whatever else happens at the moment of death still counts
            if (IsDead && (ends || time > Now) && (inclusive || until > Now)) Finish(lost: true);
            if (IsOver || time > until || (time == until && !inclusive)) return;
            Now = time;
            if (ends) Finish(lost: false);
            else if (isSet) script.Dequeue()();
            else course.Do();
        }
        if (IsWaiting && IsDead && inclusive && !IsOver) Finish(lost: true);
    }

    bool IsDead => Health.IsGone && Rules.CanDie;

    /// <summary>Notes come earlier or later against the music from now on. Those on their way stay where they are.</summary>
    internal void Shift(double by) => (Start, End, LastFeed, MusicFrom) = (Start + by, End + by, LastFeed + by, MusicFrom + by);

    /// <summary>
    /// Goes back, music and notes alike, never before the start. The notes travel in again before the music joins;
    /// what was judged stays judged.
    /// </summary>
    /// <param name="spares">For a while nothing hurts.</param>
    internal void Rewind(double seconds, bool spares)
    {
        (IsOver, IsLost, IsWaiting) = (false, false, false);
        MusicFrom = Math.Max(Start, course.Foothold(Now - seconds));
        Go(MusicFrom, Leap.Back);
        if (spares) Apply(grace, MusicFrom + GameConfig.TIME_UNDYING_AFTER_REVIVAL);
    }

    /// <summary>Goes back as far as it must to go on from a pause.</summary>
    internal void StepBack()
    {
        if (course.Foothold(Now) < Now) Rewind(0, spares: false);
    }

    /// <summary>Leaves out so many seconds of the song, and the notes on their way.</summary>
    internal void Skip(double seconds) => Leave(Now + seconds, Leap.Skip);

    /// <summary>Goes to any time of the song; the notes after it come, also those already played.</summary>
    internal void Jump(double to) => Leave(Math.Clamp(to, Start, End), Leap.Seek);

    void Leave(double to, Leap leap)
    {
        Go(to, leap);
        MusicFrom = Math.Clamp(Now, Start, MusicFrom);
    }

    void Go(double to, Leap leap)
    {
        var from = Now;
        Now = course.Go(to, leap);
        // Effects keep the time they have left
        for (var i = 0; i < effects.Count; i++) effects[i].Until += Now - from;
    }

    /// <summary>Adds points, with what effects put on them.</summary>
    internal void Pay(int points)
    {
        var factor = 1f;
        for (var i = 0; i < effects.Count; i++)
            if (Now < effects[i].Until) factor += effects[i].Score;
        Tally.SetScore(Tally.Score + (long)(factor * points));
    }

    /// <summary>Sets the points, by an event and not by a note.</summary>
    internal void SetScore(long score)
    {
        Tally.SetScore(score);
        Tell(What.Score, Side.Player);
    }

    internal void Tell(What what, Side side, int lane = -1, Note? note = null, JudgementKind kind = default)
    {
        var happening = new Happening(what, Now, side, lane, note, kind);
        Match?.Record(happening);
        Owner.Tell(happening);
    }
}
