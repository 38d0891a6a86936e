using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>The steps of the notes on the lanes. Steps at the same time are carried out in this order.</summary>
enum LaneStep { Speed, Appear, Cross, HoldEnds, Miss, Leave, None }

/// <summary>
/// The notes on their way down the lanes. A note's position depends on the clock alone: its distance from the hit
/// line is the time left times the speed.
/// </summary>
public sealed class Lanes : ICourse
{
    readonly LevelData level;
    readonly Note[] notes;
    readonly Field[] fields;
    readonly List<Note> inPlay;
    readonly NoteFilter[] filters = new NoteFilter[2];
    Run run = null!;
    Note? last, nextNote;
    LaneStep next;

    /// <param name="input">How touches act on the notes, for modes with their own rules; null for the usual ones.</param>
    public Lanes(LevelData level, Field player, Field opponent, LaneInput? input = null)
    {
        (this.level, fields, Input) = (level, [player, opponent], input ?? new());
        notes = [.. level.boxes.Select(box => new Note { Data = box })];
        inPlay = new List<Note>(notes.Length);
    }

    void ICourse.Attach(Run to)
    {
        run = to;
        filters[0] = new(to.Rules);
        filters[1] = to.Rules.TwoPlayers ? new(to.Rules) : filters[0];
        Scroll = new(to.Rules.StartSpeed);
        foreach (var note in notes) ResetNote(note);
        Input.Attach(to, this);
    }

    /// <summary>What hits, holds and releases the notes.</summary>
    public LaneInput Input { get; }

    public ScrollSpeed Scroll { get; private set; } = null!;

    /// <summary>Speed of the notes, in world units per second.</summary>
    public float Speed => Scroll.Speed;

    /// <summary>Seconds a note needs from where it appears to the hit line.</summary>
    public double TravelTime => Math.Max(fields[0].Travel, fields[1].Travel) / (double)Speed;

    /// <summary>All notes of the chart, in its order, each with its current state.</summary>
    public IReadOnlyList<Note> All => notes;

    /// <summary>Notes that have appeared and not yet left, in the chart's order.</summary>
    public IReadOnlyList<Note> InPlay => inPlay;

    double ICourse.LeadSeconds => TravelTime;

    public Field this[Side side] => fields[(int)side];

    /// <summary>Replaces a side's field when the hit line, the screen or a banner has moved. Notes keep their times.</summary>
    public void SetField(Side side, Field field) => fields[(int)side] = field;

    /// <summary>Returns the distance from a note's head to the hit line, in world units; below 0 past the line.</summary>
    public double Distance(Note note, double now) => (note.Start - now) * Speed;

    /// <summary>Returns the length of a note along its lane, in world units.</summary>
    public double BodyLength(Note note) => note.IsLong ? (note.End - note.Start) * Speed : note.Size;

    double ICourse.Next()
    {
        next = Next(out var time, out nextNote);
        return time;
    }

    // Returns its results through parameters, because a whole run takes 15 % longer if the loop writes to the fields
    LaneStep Next(out double time, out Note? note)
    {
        var step = LaneStep.None;
        time = double.PositiveInfinity;
        note = null;
        if (Scroll.NextStep < time)
        {
            time = Scroll.NextStep;
            step = LaneStep.Speed;
        }
        if (level.Upcoming is { } due)
        {
            var appears = Math.Max(run.Now, due.start_time - TravelTime);
            if (appears <= run.LastSpawn && appears < time)
            {
                time = appears;
                step = LaneStep.Appear;
            }
        }
        var scale = Judge.Scale(Speed);
        foreach (var candidate in inPlay)
        {
            var its = StepOf(candidate, scale, out var at);
            if (at > time || (at == time && its >= step)) continue;
            time = at;
            step = its;
            note = candidate;
        }
        return step;
    }

    LaneStep StepOf(Note note, float scale, out double time)
    {
        time = note.Start;
        if (!note.HasReachedLine) return LaneStep.Cross;
        if (note.State == NoteState.Held)
        {
            time = note.End;
            return LaneStep.HoldEnds;
        }
        if (note.State == NoteState.Coming)
        {
            if (Input.IsAutoHit(note)) return LaneStep.Cross; // the side became automatic after the note had crossed the line
            time += Judge.MissDistance(BodyLength(note), scale) / Speed;
            return LaneStep.Miss;
        }
        time += (this[note.Side].Exit + BodyLength(note)) / Speed;
        return LaneStep.Leave;
    }

    void ICourse.ProcessNext()
    {
        var note = nextNote!;
        switch (next)
        {
            case LaneStep.Speed:
                Scroll.Step(run.Now);
                break;
            case LaneStep.Appear:
                if (SpawnNext() is { } spawned) run.Raise(RunEventType.Appeared, spawned.Side, spawned.Lane, spawned);
                break;
            case LaneStep.Cross when note.HasReachedLine:
                Input.AutoHit(note);
                break;
            case LaneStep.Cross:
                note.HasReachedLine = true;
                run.Raise(RunEventType.AtLine, note.Side, note.Lane, note);
                if (note.State == NoteState.Coming) Input.OnNoteAtLine(note);
                break;
            case LaneStep.HoldEnds:
                Input.EndHold(note);
                break;
            case LaneStep.Miss:
                Miss(note);
                break;
            case LaneStep.Leave:
                Pass(note);
                break;
        }
    }

    /// <summary>Changes the speed of notes to a multiple of the start speed, at once or over some seconds.</summary>
    public bool ChangeScrollSpeed(float multiple, double seconds) => Scroll.ChangeTo(multiple, seconds, run.Now);

    public bool AddScrollSpeed(float amount, double seconds) => Scroll.Add(amount, seconds, run.Now);

    void ICourse.Handle(in LaneTouch touch) => Input.Handle(touch);

    void ICourse.HandlePaused(in LaneTouch touch) => Input.HandlePaused(touch);

    void ICourse.Resume() => Input.Resume();

    void Miss(Note note)
    {
        note.State = NoteState.Missed;
        if (run.Owner.TakesOver(EventTriggerType.MISS_NOTE, note) || note.IsTrap) return;
        run.Health.NoteMissed(note);
        run.Tally.MissNote();
        run.Raise(RunEventType.Missed, note.Side, note.Lane, note);
    }

    void Pass(Note note)
    {
        if (run.IsJudged(note.Side) && !note.IsTrap) run.Tally.CountPassed();
        Leave(note);
    }

    void Leave(Note note)
    {
        inPlay.Remove(note);
        run.Raise(RunEventType.LeftLane, note.Side, note.Lane, note);
    }

    /// <summary>Takes the next note out of the chart. Returns null if the run leaves this note out.</summary>
    Note? SpawnNext()
    {
        var note = notes[level.Next];
        var data = level.GetNextNote(double.PositiveInfinity)!;
        ResetNote(note);
        if (data.isSkip || run.Owner.TakesOver(EventTriggerType.GENERATE_NOTE, note)) return null;
        if (!IsPlayed(note, filters[(int)note.Side])) return null;

        note.End = note.IsLong ? Note.RoundChartTime(data.start_time + (double)data.length) : note.Start;
        note.State = NoteState.Coming;
        note.Previous = last;
        last = note;
        inPlay.Add(note);
        return note;
    }

    bool IsPlayed(Note note, NoteFilter filter)
    {
        if (note.Data.note_id < 0) return false;
        note.Size = MathF.Max(GameConfig.DEFAULT_BOX_SIZE, note.Data.length * Speed);
        return filter.Admits(note, Speed);
    }

    /// <summary>Returns how many notes a side will have, unless events change them. Call before the first note appears.</summary>
    public int CountNotes(Side side)
    {
        var filter = new NoteFilter(run.Rules);
        var count = 0;
        foreach (var note in notes)
            if (note.Side == side && !note.Data.isSkip && IsPlayed(note, filter)) count++;
        return count;
    }

    /// <summary>Copies a note's data from the chart. Repeated when the note appears, as events may have changed them.</summary>
    void ResetNote(Note note)
    {
        var data = note.Data;
        note.Side = data.mustHitSection != run.Rules.SwapSides ? Side.Player : Side.Opponent;
        note.Lane = data.Lane;
        note.Start = note.End = Note.RoundChartTime(data.start_time);
        note.State = NoteState.Unplayed;
        note.HasReachedLine = false;
        note.HeldLength = 0;
    }

    double ICourse.MoveTo(double to, JumpKind kind)
    {
        Input.ReleaseAll();
        RemoveNotes(onlyJudged: kind == JumpKind.Back);
        switch (kind)
        {
            case JumpKind.Back: // early enough for the next note to travel the whole lane, even if it comes before the music
                to = Math.Min(to, level.Upcoming?.start_time ?? to) - TravelTime;
                break;
            case JumpKind.Skip:
                while (level.GetNextNote(to) is not null) { }
                break;
            case JumpKind.Seek:
                foreach (var filter in filters) filter.Reset();
                level.JumpTo(to);
                break;
        }
        Scroll.Shift(to - run.Now);
        return to;
    }

    /// <summary>Takes notes off the lanes before they have passed: all of them, or only those already judged.</summary>
    void RemoveNotes(bool onlyJudged)
    {
        for (var i = inPlay.Count - 1; i >= 0; i--)
        {
            var note = inPlay[i];
            if (!onlyJudged)
            {
                if (note.State == NoteState.Coming) note.State = NoteState.Unplayed;
                Leave(note);
            }
            else if (note.State == NoteState.Coming) note.HasReachedLine = false;
            else Pass(note);
        }
    }
}
