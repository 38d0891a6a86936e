using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>Decides which notes fingers hit, hold and release, and plays automatic sides. Some modes use a subclass.</summary>
public class LaneInput
{
    /// <summary>A press within this many seconds after a hit belongs to the same chord, and is never a wrong one.</summary>
    const double PressGraceSeconds = 1 / 60.0;

    /// <summary>Grace period after a pause in which a held note waits for its finger to come back, in seconds.</summary>
    const double ResumeGraceSeconds = 0.15;

    /// <summary>Replaces the id of a finger that was lifted from a held note while the run stood still.</summary>
    const int Lifted = int.MinValue;

    /// <summary>A finger and a note that it holds. A finger that holds several notes has one entry for each.</summary>
    record struct Finger(int Id, Note Holds, float OffsetAtPress);

    readonly List<Finger> fingers = new(16);

    /// <summary>For each side, the song time until which a press that hits nothing is excused by the note just hit.</summary>
    readonly double[] graceUntil = [double.NegativeInfinity, double.NegativeInfinity];

    protected Run Run { get; private set; } = null!;
    protected Lanes Lanes { get; private set; } = null!;

    internal void Attach(Run run, Lanes lanes) => (Run, Lanes) = (run, lanes);

    public bool IsAutoPlayed(Side side) => !Run.IsJudged(side) || Run.Rules.IsBotPlay || Run.Has(Buff.AutoPlay);

    internal bool IsAutoHit(Note note) => !note.IsTrap && IsAutoPlayed(note.Side);

    /// <summary>
    /// Whether a note will be hit automatically at its exact time, which is better than by an early press. False
    /// while the run waits for a touch, because song time stands still then.
    /// </summary>
    bool WillBeAutoHit(Note note) => !Run.IsWaiting && IsAutoHit(note) && note.Start < Run.EndOf(Buff.AutoPlay);

    public virtual void Handle(in LaneTouch touch)
    {
        switch (touch.Phase)
        {
            case LaneTouchPhase.Down:
                Release(touch.Finger);
                if (!TryResumeHold(touch) && touch.CanPress) Press(touch);
                break;
            case LaneTouchPhase.Moved:
                for (var i = fingers.Count - 1; i >= 0; i--)
                {
                    var finger = fingers[i];
                    if (finger.Id != touch.Finger) continue;
                    if (!Judge.StaysOnLane(OffsetX(finger.Holds, touch.X), finger.OffsetAtPress)) ReleaseAt(i);
                }
                break;
            case LaneTouchPhase.Up:
                Release(touch.Finger);
                break;
        }
    }

    /// <summary>Handles a touch while the run stands still: fingers can leave held notes and take them up again.</summary>
    protected internal virtual void HandlePaused(in LaneTouch touch)
    {
        if (touch.Phase == LaneTouchPhase.Moved) return;
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i].Id == touch.Finger) fingers[i] = fingers[i] with { Id = Lifted };
        if (touch.Phase == LaneTouchPhase.Down) TryResumeHold(touch);
    }

    /// <summary>Called when the run moves again: held notes whose finger doesn't come back soon are released.</summary>
    internal void Resume()
    {
        if (FindFinger(Lifted) >= 0) Run.Schedule(Run.Now + ResumeGraceSeconds, ReleaseAbandoned);
    }

    void ReleaseAbandoned() => Release(Lifted);

    bool TryResumeHold(in LaneTouch touch)
    {
        var holds = false;
        for (var i = 0; i < fingers.Count; i++)
        {
            var note = fingers[i].Holds;
            if (fingers[i].Id != Lifted || note.Side != touch.Side) continue;
            if (!Judge.StaysOnLane(OffsetX(note, touch.X), Reach)) continue;
            fingers[i] = NewFinger(touch, note);
            holds = true;
        }
        return holds;
    }

    Finger NewFinger(in LaneTouch touch, Note note) => new(touch.Finger, note, Math.Max(Reach, OffsetX(note, touch.X)));

    void Press(in LaneTouch touch)
    {
        var note = NoteUnder(touch);
        if (note is not null && !WillBeAutoHit(note)) Take(note, touch);
        if (!Run.Owner.TryCollect(touch) && note is null) HandleStrayTap(touch);
    }

    /// <summary>Returns the note that a press hits: one under the finger, otherwise one near it, or null.</summary>
    protected virtual Note? NoteUnder(in LaneTouch touch) => Pick(touch, exactly: true) ?? Pick(touch, exactly: false);

    /// <summary>Called when a note that nobody has touched reaches the hit line.</summary>
    protected internal virtual void OnNoteAtLine(Note note)
    {
        if (IsAutoHit(note)) AutoHit(note);
    }

    /// <summary>
    /// Handles a press that hit no note. If a note is near the hit line, and always in a match of two players, this
    /// is a wrong press, unless a missed note is still on the lanes.
    /// </summary>
    protected virtual void HandleStrayTap(in LaneTouch touch)
    {
        if (IsInGrace(touch.Side)) return;
        var lane = Lanes[touch.Side].LaneAt(touch.X);
        if (!HasNoteNearby(touch.Side) && !Run.Rules.TwoPlayers) Run.Raise(RunEventType.FreeTap, touch.Side, lane);
        else if (lane >= 0 && !HasMissedNote(touch.Side)) CountWrongTap(touch.Side, lane);
    }

    void CountWrongTap(Side side, int lane)
    {
        Run.Tally.Result.AddPressedLane(lane);
        if (Run.Has(Buff.NoWrongTaps))
        {
            Run.Raise(RunEventType.FreeTap, side, lane);
            return;
        }
        Run.Health.TakeDamage((int)Run.Health.WrongTapDamage);
        Run.Tally.Miss();
        Run.Raise(RunEventType.WrongTap, side, lane);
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
            var body = Lanes.BodyLength(note);
            var offsetX = OffsetX(note, touch.X);
            var reached = exactly
                ? Judge.Covers(distance, body, offsetX)
                : !note.MustTouchExactly && Judge.IsNear(distance, body, note.IsLong, offsetX, scale);
            if (reached && (best is null || HasPriority(note, best, touch.X))) best = note;
        }
        return best;
    }

    bool HasPriority(Note note, Note other, float x)
    {
        if (note.Priority != other.Priority) return note.Priority < other.Priority;
        if (note.Start != other.Start) return note.Start < other.Start;
        return OffsetX(note, x) < OffsetX(other, x);
    }

    /// <summary>Hits a note with a finger, which goes on to hold a long note.</summary>
    protected virtual void Take(Note note, in LaneTouch touch)
    {
        Run.Tally.Result.AddPressedLane(note.Lane);
        StartGrace(touch.Side, PressGraceSeconds);
        Take(note);
        if (note.State == NoteState.Held) fingers.Add(NewFinger(touch, note));
    }

    /// <summary>How far a finger may always stray from a note that it holds; 0 for the usual tolerance.</summary>
    protected virtual float Reach => 0;

    /// <summary>Hits a note automatically. A press within the note's hit window then isn't a wrong one.</summary>
    internal void AutoHit(Note note)
    {
        var distance = Judge.MissDistance(Lanes.BodyLength(note), Judge.Scale(Lanes.Speed));
        StartGrace(note.Side, distance / Lanes.Speed);
        Take(note);
    }

    void Take(Note note)
    {
        if (!Run.Owner.TakesOver(EventTriggerType.TOUCHED_NOTE, note)) Run.Health.NoteHit(note.Side);
        else if (note.IsTrap)
        {
            note.State = NoteState.Played;
            note.TouchedAt = Run.Now;
            Run.Raise(RunEventType.TrapHit, note.Side, note.Lane, note);
            return;
        }
        note.State = note.IsLong ? NoteState.Held : NoteState.Played;
        note.TouchedAt = Run.Now;
        note.Judgement = Judge.GetJudgement(Lanes.Distance(note, Run.Now), Judge.Scale(Lanes.Speed));
        if (Run.IsJudged(note.Side)) Run.Tally.Count(note.Judgement);
        Run.Raise(RunEventType.Hit, note.Side, note.Lane, note, note.Judgement);
        if (!note.IsLong) AddScore(note);
    }

    internal void EndHold(Note note)
    {
        note.State = NoteState.Played;
        // Only the part that has passed the hit line counts as held, and never more than the whole note
        var heldFraction = Math.Clamp((Run.Now - note.Start) / (note.End - note.Start), 0, 1);
        note.HeldLength = Run.Now > note.TouchedAt ? note.Size * (float)heldFraction : 0;
        AddScore(note);
        if (note.Side == Side.Player) Run.Health.HoldEnded(note);
        Run.Raise(RunEventType.HoldEnded, note.Side, note.Lane, note, note.Judgement);
        for (var i = fingers.Count - 1; i >= 0; i--)
            if (fingers[i].Holds == note) fingers.RemoveAt(i);
    }

    void AddScore(Note note)
    {
        if (!Run.IsJudged(note.Side)) return;
        Run.AddScore(Run.Tally.Points(note));
        Run.Raise(RunEventType.Score, note.Side, note.Lane, note, note.Judgement);
    }

    void Release(int finger)
    {
        for (var at = FindFinger(finger); at >= 0; at = FindFinger(finger)) ReleaseAt(at);
    }

    /// <summary>Takes a finger off its note. This ends the hold, unless the side plays automatically.</summary>
    void ReleaseAt(int index)
    {
        if (IsAutoPlayed(fingers[index].Holds.Side)) fingers.RemoveAt(index);
        else EndHold(fingers[index].Holds);
    }

    /// <summary>Ends all holds, even on an automatic side. Called at the end of the song and before each jump.</summary>
    protected internal virtual void ReleaseAll()
    {
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].State == NoteState.Held) EndHold(notes[i]);
        graceUntil.AsSpan().Fill(double.NegativeInfinity);
    }

    int FindFinger(int finger)
    {
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i].Id == finger) return i;
        return -1;
    }

    void StartGrace(Side side, double seconds) => graceUntil[(int)side] = Math.Max(graceUntil[(int)side], Run.Now + seconds);

    /// <summary>Whether to ignore a press that hits nothing: the side is automatic, holds a note or has just hit one.</summary>
    bool IsInGrace(Side side)
    {
        if (IsAutoPlayed(side) || Run.Now <= graceUntil[(int)side]) return true;
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].Side == side && notes[i].State == NoteState.Held) return true;
        return false;
    }

    bool HasNoteNearby(Side side)
    {
        var field = Lanes[side];
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            if (notes[i].Side != side || notes[i].IsTrap) continue; // players avoid these, so no press is meant for them
            var distance = Lanes.Distance(notes[i], Run.Now);
            if (distance <= field.Zone + Judge.Tolerance && distance >= -field.Exit - Judge.Tolerance) return true;
        }
        return false;
    }

    bool HasMissedNote(Side side)
    {
        var notes = Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].Side == side && notes[i].State == NoteState.Missed) return true;
        return false;
    }

    /// <summary>Returns the horizontal distance from a note's lane to a point, scaled to lanes of the usual width.</summary>
    protected float OffsetX(Note note, float x)
    {
        var field = Lanes[note.Side];
        return Math.Abs(field.LaneX[note.Lane] - x) * (Field.PortraitLaneWidth / field.LaneWidth);
    }
}
