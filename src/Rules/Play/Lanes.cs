using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

/// <summary>What comes next on the lanes, in the order in which it happens at one moment.</summary>
enum LaneStep { Speed, Appear, Cross, HoldEnds, Miss, Leave, None }

/// <summary>
/// The notes on their way. Where one stands follows from the clock alone: its distance to the hit line is the time
/// to go times the speed.
/// </summary>
public sealed class Lanes
{
    readonly LevelData level;
    readonly Note[] notes;
    readonly Field[] fields;
    readonly List<Note> inPlay;
    readonly NoteFilter filter;
    readonly bool swapSides;
    Note? last;

    internal Lanes(LevelData level, RunRules rules, Field player, Field opponent)
    {
        this.level = level;
        fields = [player, opponent];
        swapSides = rules.SwapSides;
        filter = new NoteFilter(rules);
        Scroll = new ScrollSpeed(rules.StartSpeed);
        notes = [.. level.boxes.Select(box => new Note { Data = box })];
        foreach (var note in notes) Read(note);
        inPlay = new List<Note>(notes.Length);
    }

    public ScrollSpeed Scroll { get; }

    /// <summary>World units a second.</summary>
    public float Speed => Scroll.Speed;

    /// <summary>Seconds a note needs from where it appears to the hit line.</summary>
    public double TravelTime => Math.Max(fields[0].Travel, fields[1].Travel) / (double)Speed;

    /// <summary>Notes of the chart, in its order; what became of each stands in them.</summary>
    public IReadOnlyList<Note> All => notes;

    /// <summary>Notes that have appeared and not yet left, in the chart's order.</summary>
    public IReadOnlyList<Note> InPlay => inPlay;

    internal double FirstStart => level.Upcoming?.start_time ?? double.PositiveInfinity;

    /// <summary>From this time on no more notes appear.</summary>
    internal double LastFeed { get; set; } = double.PositiveInfinity;

    public Field this[Side side] => fields[(int)side];

    /// <summary>The hit line, the screen or a banner has moved. Notes keep their times.</summary>
    public void SetField(Side side, Field field) => fields[(int)side] = field;

    /// <summary>World units from a note's head to the hit line; below 0 past it.</summary>
    public double Distance(Note note, double now) => (note.Start - now) * Speed;

    /// <summary>World units that a note covers along its lane.</summary>
    public double Body(Note note) => note.IsLong ? (note.End - note.Start) * Speed : note.Size;

    internal LaneStep Next(double now, out double time, out Note? note)
    {
        var step = LaneStep.None;
        (time, note) = (double.PositiveInfinity, null);
        if (Scroll.NextStep is var change && change < time) (time, step) = (change, LaneStep.Speed);
        if (level.Upcoming is { } due)
        {
            var appears = Math.Max(now, due.start_time - TravelTime);
            if (appears <= LastFeed && appears < time) (time, step) = (appears, LaneStep.Appear);
        }
        var scale = Judge.Scale(Speed);
        foreach (var candidate in inPlay)
        {
            var its = StepOf(candidate, scale, out var at);
            if (at > time || (at == time && its >= step)) continue;
            (time, step, note) = (at, its, candidate);
        }
        if (time < now) time = now;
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
            time += Judge.MissDistance(Body(note), scale) / Speed;
            return LaneStep.Miss;
        }
        time += (this[note.Side].Exit + Body(note)) / Speed;
        return LaneStep.Leave;
    }

    /// <summary>Takes the next note out of the chart. None when it isn't played.</summary>
    internal Note? Feed(IRunOwner owner)
    {
        var note = notes[level.Next];
        var data = level.GetNextNote(double.PositiveInfinity)!;
        Read(note);
        if (data.isSkip || owner.TakesOver(EventTriggerType.GENERATE_NOTE, note) || data.note_id < 0) return null;
        note.Size = MathF.Max(GameConfig.DEFAULT_BOX_SIZE, data.length * Speed);
        if (!filter.Admits(note, Speed)) return null;

        note.End = note.IsLong ? Written(data.start_time + (double)data.length) : note.Start;
        note.State = NoteState.Coming;
        note.Previous = last;
        last = note;
        inPlay.Add(note);
        return note;
    }

    /// <summary>Events in mid-song rewrite notes ahead, so each is read again when its time comes.</summary>
    void Read(Note note)
    {
        var data = note.Data;
        note.Side = data.mustHitSection != swapSides ? Side.Player : Side.Opponent;
        note.Lane = Math.Max(0, data.note_id % 4);
        note.Start = note.End = Written(data.start_time);
        (note.State, note.Crossed, note.HeldLength) = (NoteState.Unplayed, false, 0);
    }

    /// <summary>The time that the chart's author wrote, which 32 bits keep only nearly: 5.434 and not 5.43400002.</summary>
    static double Written(double time) => Math.Round(time, time < 128 ? 5 : 4);

    internal void Remove(Note note) => inPlay.Remove(note);

    /// <summary>Leaves out the notes up to a time.</summary>
    internal void Skip(double to)
    {
        while (level.GetNextNote(to) is not null) { }
    }

    /// <summary>Starts anew from a time: all later notes come, also those played before.</summary>
    internal void Seek(double to)
    {
        filter.Forget();
        level.JumpTo(to);
    }
}
