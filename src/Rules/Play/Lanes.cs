using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>What comes next on the lanes, in the order in which it happens at one moment.</summary>
enum LaneStep { Speed, Appear, Cross, HoldEnds, Miss, Leave, None }

/// <summary>
/// The notes on their way. Where one stands follows from the clock alone: its distance to the hit line is the time
/// to go times the speed.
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

    /// <param name="hands">Those of another kind of play.</param>
    public Lanes(LevelData level, Field player, Field opponent, Hands? hands = null)
    {
        (this.level, fields, Hands) = (level, [player, opponent], hands ?? new());
        notes = [.. level.boxes.Select(box => new Note { Data = box })];
        inPlay = new List<Note>(notes.Length);
    }

    void ICourse.Join(Run to)
    {
        run = to;
        filters[0] = new(to.Rules);
        filters[1] = to.Rules.TwoPlayers ? new(to.Rules) : filters[0];
        Scroll = new(to.Rules.StartSpeed);
        foreach (var note in notes) Read(note);
        Hands.Join(to, this);
    }

    /// <summary>What takes the notes, and lets them go.</summary>
    public Hands Hands { get; }

    public ScrollSpeed Scroll { get; private set; } = null!;

    /// <summary>World units a second.</summary>
    public float Speed => Scroll.Speed;

    /// <summary>Seconds a note needs from where it appears to the hit line.</summary>
    public double TravelTime => Math.Max(fields[0].Travel, fields[1].Travel) / (double)Speed;

    /// <summary>Notes of the chart, in its order; what became of each stands in them.</summary>
    public IReadOnlyList<Note> All => notes;

    /// <summary>Notes that have appeared and not yet left, in the chart's order.</summary>
    public IReadOnlyList<Note> InPlay => inPlay;

    double ICourse.Lead => TravelTime;

    public Field this[Side side] => fields[(int)side];

    /// <summary>The hit line, the screen or a banner has moved. Notes keep their times.</summary>
    public void SetField(Side side, Field field) => fields[(int)side] = field;

    /// <summary>World units from a note's head to the hit line; below 0 past it.</summary>
    public double Distance(Note note, double now) => (note.Start - now) * Speed;

    /// <summary>World units that a note covers along its lane.</summary>
    public double Body(Note note) => note.IsLong ? (note.End - note.Start) * Speed : note.Size;

    double ICourse.Next()
    {
        next = Next(out var time, out nextNote);
        return time;
    }

    // A whole run takes 15 % longer when the loop writes the fields
    LaneStep Next(out double time, out Note? note)
    {
        var step = LaneStep.None;
        (time, note) = (double.PositiveInfinity, null);
        if (Scroll.NextStep is var change && change < time) (time, step) = (change, LaneStep.Speed);
        if (level.Upcoming is { } due)
        {
            var appears = Math.Max(run.Now, due.start_time - TravelTime);
            if (appears <= run.LastFeed && appears < time) (time, step) = (appears, LaneStep.Appear);
        }
        var scale = Judge.Scale(Speed);
        foreach (var candidate in inPlay)
        {
            var its = StepOf(candidate, scale, out var at);
            if (at > time || (at == time && its >= step)) continue;
            (time, step, note) = (at, its, candidate);
        }
        return step;
    }

    LaneStep StepOf(Note note, float scale, out double time)
    {
        time = note.Start;
        if (!note.Crossed) return LaneStep.Cross;
        if (note.State == NoteState.Held)
        {
            time = note.End;
            return LaneStep.HoldEnds;
        }
        if (note.State == NoteState.Coming)
        {
            if (Hands.TakesItself(note)) return LaneStep.Cross; // has begun to only now
            time += Judge.MissDistance(Body(note), scale) / Speed;
            return LaneStep.Miss;
        }
        time += (this[note.Side].Exit + Body(note)) / Speed;
        return LaneStep.Leave;
    }

    void ICourse.Do()
    {
        var note = nextNote!;
        switch (next)
        {
            case LaneStep.Speed:
                Scroll.Step(run.Now);
                break;
            case LaneStep.Appear:
                if (Feed() is { } fed) run.Tell(What.Appeared, fed.Side, fed.Lane, fed);
                break;
            case LaneStep.Cross when note.Crossed:
                Hands.TakeItself(note);
                break;
            case LaneStep.Cross:
                note.Crossed = true;
                run.Tell(What.AtLine, note.Side, note.Lane, note);
                if (note.State == NoteState.Coming) Hands.Meet(note);
                break;
            case LaneStep.HoldEnds:
                Hands.EndHold(note);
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

    void ICourse.Handle(in LaneTouch touch) => Hands.Handle(touch);

    void ICourse.Rest(in LaneTouch touch) => Hands.Rest(touch);

    void ICourse.GoOn() => Hands.GoOn();

    void Miss(Note note)
    {
        note.State = NoteState.Missed;
        if (run.Owner.TakesOver(EventTriggerType.MISS_NOTE, note) || note.Hurts) return;
        run.Health.NoteMissed(note);
        run.Tally.MissNote();
        run.Tell(What.Missed, note.Side, note.Lane, note);
    }

    void Pass(Note note)
    {
        if (run.Counts(note.Side) && !note.Hurts) run.Tally.Pass();
        Leave(note);
    }

    void Leave(Note note)
    {
        inPlay.Remove(note);
        run.Tell(What.Gone, note.Side, note.Lane, note);
    }

    /// <summary>Takes the next note out of the chart. None when it isn't played.</summary>
    Note? Feed()
    {
        var note = notes[level.Next];
        var data = level.GetNextNote(double.PositiveInfinity)!;
        Read(note);
        if (data.isSkip || run.Owner.TakesOver(EventTriggerType.GENERATE_NOTE, note) || !IsPlayed(note, filters[(int)note.Side])) return null;

        note.End = note.IsLong ? Note.Written(data.start_time + (double)data.length) : note.Start;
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

    /// <summary>How many notes a side will have, if no event changes them. Only before the first of them comes.</summary>
    public int CountNotes(Side side)
    {
        var (filter, count) = (new NoteFilter(run.Rules), 0);
        foreach (var note in notes)
            if (note.Side == side && !note.Data.isSkip && IsPlayed(note, filter)) count++;
        return count;
    }

    /// <summary>Events in mid-song rewrite notes ahead, so each is read again when its time comes.</summary>
    void Read(Note note)
    {
        var data = note.Data;
        note.Side = data.mustHitSection != run.Rules.SwapSides ? Side.Player : Side.Opponent;
        note.Lane = data.Lane;
        note.Start = note.End = Note.Written(data.start_time);
        (note.State, note.Crossed, note.HeldLength) = (NoteState.Unplayed, false, 0);
    }

    double ICourse.Go(double to, Leap leap)
    {
        Hands.LetGoAll();
        Withdraw(onlyJudged: leap == Leap.Back);
        switch (leap)
        {
            case Leap.Back: // notes travel the whole lane, also those that come before the music
                to = Math.Min(to, level.Upcoming?.start_time ?? to) - TravelTime;
                break;
            case Leap.Skip:
                while (level.GetNextNote(to) is not null) { }
                break;
            case Leap.Seek:
                foreach (var filter in filters) filter.Forget();
                level.JumpTo(to);
                break;
        }
        Scroll.Shift(to - run.Now);
        return to;
    }

    /// <summary>Takes notes off the lanes before they have passed.</summary>
    void Withdraw(bool onlyJudged)
    {
        for (var i = inPlay.Count - 1; i >= 0; i--)
        {
            var note = inPlay[i];
            if (!onlyJudged)
            {
                if (note.State == NoteState.Coming) note.State = NoteState.Unplayed;
                Leave(note);
            }
            else if (note.State == NoteState.Coming) note.Crossed = false;
            else Pass(note);
        }
    }
}
