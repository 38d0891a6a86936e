using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>
/// The play of one song as a machine without pictures: it is advanced to a moment, given touches with the time of
/// each, and tells what happened. It goes from happening to happening, so the same touches come to the same result
/// however often it is advanced.
/// </summary>
public sealed class Run
{
    public Run(LevelData level, RunRules rules, Field player, Field opponent, Health health, PlayResult result, IRunOwner owner)
    {
        (Rules, Owner, Health) = (rules, owner, health);
        Lanes = new Lanes(level, rules, player, opponent);
        Tally = new Tally(rules, result);
        Hands = new Hands(this);
        health.Attach(this);
    }

    public RunRules Rules { get; }
    public Lanes Lanes { get; }
    public Hands Hands { get; }
    public Tally Tally { get; }
    public Health Health { get; }
    internal IRunOwner Owner { get; }

    /// <summary>Song time at the hit line: a note's head is on the line when this equals its start.</summary>
    public double Now { get; private set; }

    /// <summary>Notes travel in silence until then; the music joins at this time.</summary>
    public double MusicFrom { get; private set; }

    /// <summary>First and last moment of the song that is played.</summary>
    public double Start { get; private set; }
    public double End { get; private set; } = double.PositiveInfinity;

    /// <summary>The song has ended, or health is gone; only a rewind goes on from there.</summary>
    public bool IsOver { get; private set; }
    public bool IsLost { get; private set; }

    /// <summary>The run is held where it is; touches still count.</summary>
    public bool IsWaiting { get; internal set; }

    /// <summary>Presses beside the notes cost nothing.</summary>
    public bool WrongTapsAreFree { get; set; }

    /// <summary>Sets the part of the song to play, once its length is known. The first notes travel the whole lane.</summary>
    /// <param name="lastFeed">After this no more notes appear.</param>
    public void Begin(double start, double end, double lastFeed = double.PositiveInfinity)
    {
        (Start, End, Lanes.LastFeed) = (start, end, lastFeed);
        MusicFrom = start;
        Now = Math.Min(start, Lanes.FirstStart) - Lanes.TravelTime;
    }

    /// <summary>Notes come earlier or later against the music from now on.</summary>
    internal void Shift(double by)
    {
        (Start, End, MusicFrom, Lanes.LastFeed) = (Start + by, End + by, MusicFrom + by, Lanes.LastFeed + by);
        Health.SafeUntil += by;
        MoveTo(Now + by);
    }

    /// <summary>Whether a note is to be seen.</summary>
    public bool Shows(Note note) =>
        note.HasRoom && (note.Side == Side.Player || Rules is { ShowOpponentNotes: true, LessonHidesOpponent: false });

    public void Advance(double until)
    {
        Go(until, inclusive: true);
        if (!IsOver && !IsWaiting) Now = Math.Max(Now, until);
    }

    /// <summary>Judges a touch at the moment it happened, or now if the run has already gone further.</summary>
    public void Handle(in Touch touch)
    {
        Go(touch.Time, inclusive: false);
        if (IsOver) return;
        if (!IsWaiting) Now = Math.Max(Now, touch.Time);
        Hands.Handle(touch);
        if (IsWaiting && IsDead) Finish(lost: true); // no other moment comes
    }

    void Go(double until, bool inclusive)
    {
        while (!IsOver && !IsWaiting)
        {
            var step = Lanes.Next(Now, out var time, out var note);
            var ends = End < time;
            if (ends) time = Math.Max(Now, End);

            // Whatever else happens at the moment of death still counts
            if (IsDead && (ends || time > Now) && (inclusive || until > Now)) Finish(lost: true);
            if (IsOver || time > until || (time == until && !inclusive)) return;
            Now = time;
            if (ends) Finish(lost: false);
            else Do(step, note);
        }
        if (IsWaiting && IsDead && inclusive && !IsOver) Finish(lost: true);
    }

    bool IsDead => Health.IsGone && Rules.CanDie;

    void Do(LaneStep step, Note? note)
    {
        switch (step)
        {
            case LaneStep.Speed:
                Lanes.Scroll.Step(Now);
                break;
            case LaneStep.Appear:
                if (Lanes.Feed(Owner) is { } next) Tell(What.Appeared, next.Side, next.Lane, next);
                break;
            case LaneStep.Cross:
                note!.Crossed = true;
                Tell(What.AtLine, note.Side, note.Lane, note);
                if (note.State == NoteState.Coming && Hands.PlaysItself(note.Side)) Hands.Press(note);
                break;
            case LaneStep.HoldEnds:
                Hands.EndHold(note!);
                break;
            case LaneStep.Miss:
                Miss(note!);
                break;
            case LaneStep.Leave:
                Pass(note!);
                break;
        }
    }

    void Miss(Note note)
    {
        note.State = NoteState.Missed;
        if (Owner.TakesOver(EventTriggerType.MISS_NOTE, note)) return;
        Health.NoteMissed(note);
        Tally.Miss();
        Tell(What.Missed, note.Side, note.Lane, note);
    }

    void Finish(bool lost)
    {
        (IsOver, IsLost, IsWaiting) = (true, lost, false);
        Tell(lost ? What.Died : What.Over, Side.Player);
    }

    /// <summary>Changes the speed of notes to a multiple of the start speed, at once or over some seconds.</summary>
    public bool ChangeScrollSpeed(float multiple, double seconds) => Lanes.Scroll.ChangeTo(multiple, seconds, Now);

    public bool AddScrollSpeed(float amount, double seconds) => Lanes.Scroll.Add(amount, seconds, Now);

    /// <summary>
    /// Goes back, music and notes alike, never before the start. The notes travel in again before the music joins;
    /// what was judged stays judged. For a while nothing hurts.
    /// </summary>
    internal void Rewind(double seconds)
    {
        Hands.LetGoAll();
        (IsOver, IsLost, IsWaiting) = (false, false, false);
        Withdraw(onlyJudged: true);
        MusicFrom = Math.Max(Start, Now - seconds);
        Health.SafeUntil = MusicFrom + GameConfig.TIME_UNDYING_AFTER_REVIVAL;
        MoveTo(MusicFrom - Lanes.TravelTime);
    }

    /// <summary>Leaves out so many seconds of the song, and the notes on their way.</summary>
    internal void Skip(double seconds)
    {
        LeapTo(Now + seconds);
        Lanes.Skip(Now);
    }

    /// <summary>Goes to any time of the song; the notes after it come, also those already played.</summary>
    internal void Jump(double to)
    {
        LeapTo(Math.Clamp(to, Start, End));
        Lanes.Seek(Now);
    }

    void LeapTo(double time)
    {
        Hands.LetGoAll();
        Withdraw(onlyJudged: false);
        MoveTo(time);
        MusicFrom = Math.Clamp(time, Start, MusicFrom);
    }

    /// <summary>Takes notes off the lanes before they have passed.</summary>
    void Withdraw(bool onlyJudged)
    {
        for (var i = Lanes.InPlay.Count - 1; i >= 0; i--)
        {
            var note = Lanes.InPlay[i];
            if (!onlyJudged) Leave(note);
            else if (note.State == NoteState.Coming) note.Crossed = false;
            else Pass(note);
        }
    }

    void Pass(Note note)
    {
        if (note.Side == Side.Player) Tally.Pass();
        Leave(note);
    }

    void Leave(Note note)
    {
        Lanes.Remove(note);
        Tell(What.Gone, note.Side, note.Lane, note);
    }

    void MoveTo(double time)
    {
        Lanes.Scroll.Shift(time - Now);
        Now = time;
    }

    internal void Tell(What what, Side side, int lane = -1, Note? note = null, JudgementKind kind = default) =>
        Owner.Tell(new Happening(what, Now, side, lane, note, kind));
}
