namespace Hitline.Rules.Play;

/// <summary>What fingers take, hold and let go, and the notes that a side plays by itself.</summary>
public sealed class Hands
{
    /// <summary>A press this soon after one that took a note came with it, and is never a wrong one.</summary>
    const double Together = 1 / 60.0;

    /// <summary>A finger that holds a note; others leave no trace.</summary>
    record struct Finger(int Id, Note Holds, float AcrossAtPress);

    readonly Run run;
    readonly List<Finger> fingers = new(16);
    readonly bool[] playsItself = [false, true];
    readonly double[] lastTaken = [double.NegativeInfinity, double.NegativeInfinity];

    internal Hands(Run run) => this.run = run;

    /// <summary>Nobody's touches count: the game plays for show.</summary>
    public bool IgnoresTouches { get; set; }

    public bool PlaysItself(Side side) => playsItself[(int)side];

    /// <summary>From now on the notes of that side are hit and held by themselves, or no longer.</summary>
    public void LetPlayItself(Side side, bool on)
    {
        if (playsItself[(int)side] == on) return;
        playsItself[(int)side] = on;
        var notes = run.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            if (note.Side != side) continue;
            if (on && note is { State: NoteState.Coming, Crossed: true }) Press(note);
            if (!on && note.State == NoteState.Held && !IsHeldByFinger(note)) EndHold(note);
        }
    }

    internal void Handle(in Touch touch)
    {
        if (IgnoresTouches) return;
        switch (touch.Phase)
        {
            case TouchPhase.Down:
                LetGo(touch.Finger);
                if (touch.Presses) Press(touch);
                break;
            case TouchPhase.Moved:
                if (Find(touch.Finger) is >= 0 and var at
                    && !Judge.StaysOnLane(Across(fingers[at].Holds, touch.X), fingers[at].AcrossAtPress)) EndHold(fingers[at].Holds);
                break;
            case TouchPhase.Up:
                LetGo(touch.Finger);
                break;
        }
    }

    void Press(in Touch touch)
    {
        var note = NoteUnder(touch);
        if (note is not null)
        {
            run.Tally.Result.AddPressedLane(note.Lane);
            lastTaken[(int)touch.Side] = run.Now;
            Press(note);
            if (note.State == NoteState.Held) fingers.Add(new Finger(touch.Finger, note, Across(note, touch.X)));
        }
        if (run.Owner.Catches(touch) || note is not null || IsExcused(touch.Side)) return;

        var lane = run.Lanes[touch.Side].LaneAt(touch.X);
        if (!IsNoteAbout(touch.Side)) run.Tell(What.FreeTap, touch.Side, lane);
        else if (lane >= 0 && !IsMissedNoteAbout(touch.Side)) TapWrong(touch.Side, lane);
    }

    void TapWrong(Side side, int lane)
    {
        run.Tally.Result.AddPressedLane(lane);
        if (run.WrongTapsAreFree)
        {
            run.Tell(What.FreeTap, side, lane);
            return;
        }
        run.Health.Hurt((int)run.Health.WrongTapDamage);
        run.Tally.Miss();
        run.Tell(What.WrongTap, side, lane);
    }

    /// <summary>The note that a press takes: one that the finger is on, else one that it is near; the first to come.</summary>
    Note? NoteUnder(in Touch touch) => Pick(touch, exactly: true) ?? Pick(touch, exactly: false);

    Note? Pick(in Touch touch, bool exactly)
    {
        Note? best = null;
        var scale = Judge.Scale(run.Lanes.Speed);
        var notes = run.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            if (note.Side != touch.Side || note.State != NoteState.Coming) continue;
            var distance = run.Lanes.Distance(note, run.Now);
            var body = run.Lanes.Body(note);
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

    /// <summary>A note is taken, by a finger or by itself.</summary>
    internal void Press(Note note)
    {
        if (!run.Owner.TakesOver(EventTriggerType.TOUCHED_NOTE, note)) run.Health.NoteHit(note.Side);
        note.State = note.IsLong ? NoteState.Held : NoteState.Played;
        note.TouchedAt = run.Now;
        if (note.Side == Side.Player)
        {
            note.Judgement = Judge.Kind(run.Lanes.Distance(note, run.Now), Judge.Scale(run.Lanes.Speed));
            run.Tally.Count(note.Judgement);
        }
        run.Tell(What.Hit, note.Side, note.Lane, note, note.Judgement);
        if (!note.IsLong) Pay(note);
    }

    internal void EndHold(Note note)
    {
        note.State = NoteState.Played;
        // Held as far as the head has come past the line, and never beyond the note's end
        var share = Math.Clamp((run.Now - note.Start) / (note.End - note.Start), 0, 1);
        note.HeldLength = run.Now > note.TouchedAt ? note.Size * (float)share : 0;
        Pay(note);
        if (note.Side == Side.Player) run.Health.HoldEnded(note);
        run.Tell(What.HoldEnded, note.Side, note.Lane, note, note.Judgement);
        for (var i = fingers.Count - 1; i >= 0; i--)
            if (fingers[i].Holds == note) fingers.RemoveAt(i);
    }

    void Pay(Note note)
    {
        if (note.Side != Side.Player) return;
        run.Tally.Pay(note);
        run.Tell(What.Score, note.Side, note.Lane, note, note.Judgement);
    }

    void LetGo(int finger)
    {
        if (Find(finger) is >= 0 and var at) EndHold(fingers[at].Holds);
    }

    /// <summary>After a loss or a jump nobody holds a note, neither fingers nor a side that plays itself.</summary>
    internal void LetGoAll()
    {
        var notes = run.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].State == NoteState.Held) EndHold(notes[i]);
        lastTaken.AsSpan().Fill(double.NegativeInfinity);
    }

    int Find(int finger)
    {
        for (var i = 0; i < fingers.Count; i++)
            if (fingers[i].Id == finger) return i;
        return -1;
    }

    bool IsHeldByFinger(Note note)
    {
        foreach (var finger in fingers)
            if (finger.Holds == note) return true;
        return false;
    }

    /// <summary>Another finger of this side holds a note, or has taken one at practically the same moment.</summary>
    bool IsExcused(Side side)
    {
        if (run.Now - lastTaken[(int)side] <= Together) return true;
        foreach (var finger in fingers)
            if (finger.Holds.Side == side) return true;
        return false;
    }

    bool IsNoteAbout(Side side)
    {
        var field = run.Lanes[side];
        var notes = run.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
        {
            if (notes[i].Side != side) continue;
            var distance = run.Lanes.Distance(notes[i], run.Now);
            if (distance <= field.Zone + Judge.Rounding && distance >= -field.Exit - Judge.Rounding) return true;
        }
        return false;
    }

    bool IsMissedNoteAbout(Side side)
    {
        var notes = run.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].Side == side && notes[i].State == NoteState.Missed) return true;
        return false;
    }

    float Across(Note note, float x) => Math.Abs(run.Lanes[note.Side].LaneX[note.Lane] - x);
}
