using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>Decides which notes fingers hit, hold and release, and plays automatic sides. Some modes use a subclass.</summary>
public class Hands
{
    /// <summary>A press within this many seconds after a hit belongs to the same chord, and is never a wrong one.</summary>
    const double Together = 1 / 60.0;

    /// <summary>Grace period after a pause in which a held note waits for its finger to come back, in seconds.</summary>
    const double Welcome = 0.15;

    /// <summary>Replaces the id of a finger that was lifted from a held note while the run stood still.</summary>
    const int Nobody = int.MinValue;

    /// <summary>A finger and a note that it holds. A finger that holds several notes has one entry for each.</summary>
    record struct Finger(int Id, Note Holds, float AcrossAtPress);

    readonly List<Finger> fingers = new(16);

    /// <summary>For each side, the song time until which a press that hits nothing is excused by the note just hit.</summary>
    readonly double[] excusedUntil = [double.NegativeInfinity, double.NegativeInfinity];

    protected Run Run { get; private set; } = null!;
    protected Lanes Lanes { get; private set; } = null!;

    internal void Join(Run run, Lanes lanes) => (Run, Lanes) = (run, lanes);

    public bool PlaysItself(Side side) => !Run.Counts(side) || Run.Rules.IsBotPlay || Run.Has(Favour.PlaysItself);

    internal bool TakesItself(Note note) => !note.Hurts && PlaysItself(note.Side);

    /// <summary>
    /// Whether a note will be hit automatically at its exact time, which is better than by an early press. False
    /// while the run waits for a touch, because song time stands still then.
    /// </summary>
    bool WillTakeItself(Note note) => !Run.IsWaiting && TakesItself(note) && note.Start < Run.EndOf(Favour.PlaysItself);

    public virtual void Handle(in LaneTouch touch)
    {
        switch (touch.Phase)
        {
            case LaneTouchPhase.Down:
                LetGo(touch.Finger);
                if (!HoldsAgain(touch) && touch.Presses) Press(touch);
                break;
            case LaneTouchPhase.Moved:
                for (var i = fingers.Count - 1; i >= 0; i--)
                    if (fingers[i].Id == touch.Finger && !Judge.StaysOnLane(Across(fingers[i].Holds, touch.X), fingers[i].AcrossAtPress)) LetGoAt(i);
                break;
            case LaneTouchPhase.Up:
                LetGo(touch.Finger);
                break;
        }
    }

    /// <summary>Handles a touch while the run stands still: fingers can leave held notes and take them up again.</summary>
    protected internal virtual void Rest(in LaneTouch touch)
    {
        if (touch.Phase == LaneTouchPhase.Moved) return;
        while (Find(touch.Finger) is >= 0 and var at) fingers[at] = fingers[at] with { Id = Nobody };
        if (touch.Phase == LaneTouchPhase.Down) HoldsAgain(touch);
    }

    /// <summary>Called when the run moves again: held notes whose finger doesn't come back soon are released.</summary>
    internal void GoOn()
    {
        if (Find(Nobody) >= 0) Run.At(Run.Now + Welcome, LetGoAbandoned);
    }

    void LetGoAbandoned() => LetGo(Nobody);

    bool HoldsAgain(in LaneTouch touch)
    {
        var holds = false;
        for (var i = 0; i < fingers.Count; i++)
        {
            var note = fingers[i].Holds;
            if (fingers[i].Id != Nobody || note.Side != touch.Side || !Judge.StaysOnLane(Across(note, touch.X), Reach)) continue;
            fingers[i] = Holding(touch, note);
            holds = true;
        }
        return holds;
    }

    Finger Holding(in LaneTouch touch, Note note) => new(touch.Finger, note, Math.Max(Reach, Across(note, touch.X)));

    void Press(in LaneTouch touch)
    {
        var note = NoteUnder(touch);
        if (note is not null && !WillTakeItself(note)) Take(note, touch);
        if (!Run.Owner.Catches(touch) && note is null) TapBeside(touch);
    }

    /// <summary>Returns the note that a press hits: one under the finger, otherwise one near it, or null.</summary>
    protected virtual Note? NoteUnder(in LaneTouch touch) => Pick(touch, exactly: true) ?? Pick(touch, exactly: false);

    /// <summary>Called when a note that nobody has touched reaches the hit line.</summary>
    protected internal virtual void Meet(Note note)
    {
        if (TakesItself(note)) TakeItself(note);
    }

    /// <summary>
    /// Handles a press that hit no note. If a note is near the hit line, and always in a match of two players, this
    /// is a wrong press, unless a missed note is still on the lanes.
    /// </summary>
    protected virtual void TapBeside(in LaneTouch touch)
    {
        if (IsExcused(touch.Side)) return;
        var lane = Lanes[touch.Side].LaneAt(touch.X);
        if (!IsNoteAbout(touch.Side) && !Run.Rules.TwoPlayers) Run.Tell(What.FreeTap, touch.Side, lane);
        else if (lane >= 0 && !IsMissedNoteAbout(touch.Side)) TapWrong(touch.Side, lane);
    }

    void TapWrong(Side side, int lane)
    {
        Run.Tally.Result.AddPressedLane(lane);
        if (Run.Has(Favour.WrongTapsAreFree))
        {
            Run.Tell(What.FreeTap, side, lane);
            return;
        }
        Run.Health.Hurt((int)Run.Health.WrongTapDamage);
        Run.Tally.Miss();
        Run.Tell(What.WrongTap, side, lane);
    }

    Note? Pick(in LaneTouch touch, bool exactly)
    {
        Note? best = null;
        var scale = Judge.Scale(Lanes.Speed);
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            if (note.Side != touch.Side || note.State != NoteState.Coming) continue;
            var distance = Lanes.Distance(note, Run.Now);
            var body = Lanes.Body(note);
            var across = Across(note, touch.X);
            var reached = exactly
                ? Judge.Covers(distance, body, across)
                : !note.MustTouchExactly && Judge.IsNear(distance, body, note.IsLong, across, scale);
            if (reached && (best is null || GoesBefore(note, best, touch.X))) best = note;
        }
        return best;
    }

    bool GoesBefore(Note note, Note other, float x) =>
        note.Priority != other.Priority ? note.Priority < other.Priority
        : note.Start != other.Start ? note.Start < other.Start
        : Across(note, x) < Across(other, x);

    /// <summary>Hits a note with a finger, which goes on to hold a long note.</summary>
    protected virtual void Take(Note note, in LaneTouch touch)
    {
        Run.Tally.Result.AddPressedLane(note.Lane);
        Excuse(touch.Side, Together);
        Take(note);
        if (note.State == NoteState.Held) fingers.Add(Holding(touch, note));
    }

    /// <summary>How far a finger may always stray from a note that it holds; 0 for the usual tolerance.</summary>
    protected virtual float Reach => 0;

    /// <summary>Hits a note automatically. A press within the note's hit window then isn't a wrong one.</summary>
    internal void TakeItself(Note note)
    {
        Excuse(note.Side, Judge.MissDistance(Lanes.Body(note), Judge.Scale(Lanes.Speed)) / Lanes.Speed);
        Take(note);
    }

    void Take(Note note)
    {
        if (!Run.Owner.TakesOver(EventTriggerType.TOUCHED_NOTE, note)) Run.Health.NoteHit(note.Side);
        else if (note.Hurts)
        {
            (note.State, note.TouchedAt) = (NoteState.Played, Run.Now);
            Run.Tell(What.Hurt, note.Side, note.Lane, note);
            return;
        }
        note.State = note.IsLong ? NoteState.Held : NoteState.Played;
        note.TouchedAt = Run.Now;
        note.Judgement = Judge.Kind(Lanes.Distance(note, Run.Now), Judge.Scale(Lanes.Speed));
        if (Run.Counts(note.Side)) Run.Tally.Count(note.Judgement);
        Run.Tell(What.Hit, note.Side, note.Lane, note, note.Judgement);
        if (!note.IsLong) Pay(note);
    }

    internal void EndHold(Note note)
    {
        note.State = NoteState.Played;
        // Only the part that has passed the hit line counts as held, and never more than the whole note
        var share = Math.Clamp((Run.Now - note.Start) / (note.End - note.Start), 0, 1);
        note.HeldLength = Run.Now > note.TouchedAt ? note.Size * (float)share : 0;
        Pay(note);
        if (note.Side == Side.Player) Run.Health.HoldEnded(note);
        Run.Tell(What.HoldEnded, note.Side, note.Lane, note, note.Judgement);
        for (var i = fingers.Count - 1; i >= 0; i--)
            if (fingers[i].Holds == note) fingers.RemoveAt(i);
    }

    void Pay(Note note)
    {
        if (!Run.Counts(note.Side)) return;
        Run.Pay(Run.Tally.Points(note));
        Run.Tell(What.Score, note.Side, note.Lane, note, note.Judgement);
    }

    void LetGo(int finger)
    {
        while (Find(finger) is >= 0 and var at) LetGoAt(at);
    }

    /// <summary>Takes a finger off its note. This ends the hold, unless the side plays automatically.</summary>
    void LetGoAt(int place)
    {
        if (PlaysItself(fingers[place].Holds.Side)) fingers.RemoveAt(place);
        else EndHold(fingers[place].Holds);
    }

    /// <summary>Ends all holds, even on an automatic side. Called at the end of the song and before each jump.</summary>
    protected internal virtual void LetGoAll()
    {
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].State == NoteState.Held) EndHold(notes[i]);
        excusedUntil.AsSpan().Fill(double.NegativeInfinity);
    }

    int Find(int finger)
    {
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i].Id == finger) return i;
        return -1;
    }

    void Excuse(Side side, double seconds) => excusedUntil[(int)side] = Math.Max(excusedUntil[(int)side], Run.Now + seconds);

    /// <summary>Whether to ignore a press that hits nothing: the side is automatic, holds a note or has just hit one.</summary>
    bool IsExcused(Side side)
    {
        if (PlaysItself(side) || Run.Now <= excusedUntil[(int)side]) return true;
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].Side == side && notes[i].State == NoteState.Held) return true;
        return false;
    }

    bool IsNoteAbout(Side side)
    {
        var field = Lanes[side];
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            if (notes[i].Side != side || notes[i].Hurts) continue; // players avoid these, so no press is meant for them
            var distance = Lanes.Distance(notes[i], Run.Now);
            if (distance <= field.Zone + Judge.Rounding && distance >= -field.Exit - Judge.Rounding) return true;
        }
        return false;
    }

    bool IsMissedNoteAbout(Side side)
    {
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].Side == side && notes[i].State == NoteState.Missed) return true;
        return false;
    }

    /// <summary>Returns the horizontal distance from a note's lane to a point, scaled to lanes of the usual width.</summary>
    protected float Across(Note note, float x)
    {
        var field = Lanes[note.Side];
        return Math.Abs(field.LaneX[note.Lane] - x) * (Field.PortraitLaneWidth / field.LaneWidth);
    }
}
