using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>What fingers take, hold and let go, and the notes that a side plays by itself. Other kinds of play have other hands.</summary>
public class Hands
{
    /// <summary>A press this soon after one that took a note came with it, and is never a wrong one.</summary>
    const double Together = 1 / 60.0;

    /// <summary>Nobody presses at the very moment at which a run goes on: a hold waits so long for its finger.</summary>
    const double Welcome = 0.15;

    /// <summary>In place of a finger that has left its note while the run stood still.</summary>
    const int Nobody = int.MinValue;

    /// <summary>A finger that holds a note; others leave no trace. It can hold several.</summary>
    record struct Finger(int Id, Note Holds, float AcrossAtPress);

    readonly List<Finger> fingers = new(16);

    /// <summary>Up to then a press of a side that takes nothing was meant for what has just been taken.</summary>
    readonly double[] excusedUntil = [double.NegativeInfinity, double.NegativeInfinity];

    protected Run Run { get; private set; } = null!;
    protected Lanes Lanes { get; private set; } = null!;

    internal void Join(Run run, Lanes lanes) => (Run, Lanes) = (run, lanes);

    public bool PlaysItself(Side side) => !Run.Counts(side) || Run.Rules.IsBotPlay || Run.Has(Favour.PlaysItself);

    internal bool TakesItself(Note note) => !note.Hurts && PlaysItself(note.Side);

    /// <summary>On its moment, and so better than by a finger that comes before. While the run waits for a touch, no moment comes.</summary>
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

    /// <summary>While the run stands still, a finger may leave its note, and it or another may come back to it.</summary>
    protected internal virtual void Rest(in LaneTouch touch)
    {
        if (touch.Phase == LaneTouchPhase.Moved) return;
        while (Find(touch.Finger) is >= 0 and var at) fingers[at] = fingers[at] with { Id = Nobody };
        if (touch.Phase == LaneTouchPhase.Down) HoldsAgain(touch);
    }

    /// <summary>Notes that are not held again soon are let go.</summary>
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

    /// <summary>The note that a press takes: one that the finger is on, else one that it is near; the first to come.</summary>
    protected virtual Note? NoteUnder(in LaneTouch touch) => Pick(touch, exactly: true) ?? Pick(touch, exactly: false);

    /// <summary>A note is on the line and nobody has touched it.</summary>
    protected internal virtual void Meet(Note note)
    {
        if (TakesItself(note)) TakeItself(note);
    }

    /// <summary>A press that took nothing is a wrong one if it was meant for a note, and always where two people play against each other.</summary>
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

    /// <summary>A finger takes a note, and holds a long one.</summary>
    protected virtual void Take(Note note, in LaneTouch touch)
    {
        Run.Tally.Result.AddPressedLane(note.Lane);
        Excuse(touch.Side, Together);
        Take(note);
        if (note.State == NoteState.Held) fingers.Add(Holding(touch, note));
    }

    /// <summary>How far a finger may stray from what it holds, if that is more than usual.</summary>
    protected virtual float Reach => 0;

    /// <summary>A finger may come for it all the same, as late as it could have come otherwise.</summary>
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
        // Held as far as the head has come past the line, and never beyond the note's end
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

    /// <summary>A side that plays itself holds on to the note.</summary>
    void LetGoAt(int place)
    {
        if (PlaysItself(fingers[place].Holds.Side)) fingers.RemoveAt(place);
        else EndHold(fingers[place].Holds);
    }

    /// <summary>After a loss or a jump nobody holds a note, neither fingers nor a side that plays itself.</summary>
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

    /// <summary>Nobody has to press, or a note of this side is held, or the press was meant for one that has just been taken.</summary>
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
            if (notes[i].Side != side || notes[i].Hurts) continue; // nobody means those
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

    /// <summary>How far a point lies beside a note, in the units of the usual lane.</summary>
    protected float Across(Note note, float x)
    {
        var field = Lanes[note.Side];
        return Math.Abs(field.LaneX[note.Lane] - x) * (Field.PortraitLaneWidth / field.LaneWidth);
    }
}
