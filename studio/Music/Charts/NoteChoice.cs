using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Chooses which sung notes become taps: the strongest, as many as the difficulty asks for.</summary>
sealed class NoteChoice
{
    const double LongEnough = 0.45, LongBeats = 1.4, HandsFree = 0.08;

    readonly Song song;
    readonly Level level;
    readonly double minHoldSeconds;
    readonly Gaps gaps;

    /// <param name="wanted">Number of taps for the player.</param>
    public NoteChoice(Song song, Level level, int wanted)
    {
        this.song = song;
        this.level = level;
        minHoldSeconds = level.MinHoldSeconds(song.Grade);
        gaps = FindGaps(wanted);
    }

    public List<Note> Of(Part part) => Choose(Singable(part), gaps);

    /// <summary>Returns how long a note is held, in seconds; 0 for a tap.</summary>
    public double HoldOf(Note note, Note? next)
    {
        if (!IsLong(note) || (next != null && IsHeldInto(note, next))) return 0;
        var hold = Math.Max(note.Length, minHoldSeconds);
        return next == null ? hold : Math.Min(hold, next.Start - note.Start - HandsFree);
    }

    bool IsLong(Note note) =>
        note.Length >= LongEnough && (note.EndsPhrase || note.Length > LongBeats * song.Bars[note.Bar].BeatLength);

    /// <summary>
    /// Shortest time between two taps, in seconds. It is smaller from a certain bar on, as songs get denser towards the end.
    /// </summary>
    readonly record struct Gaps(double First, double Later, int LaterFrom)
    {
        public double At(int bar) => bar >= LaterFrom ? Later : First;
    }

    /// <summary>Returns the widest gaps that still leave enough taps.</summary>
    Gaps FindGaps(int wanted)
    {
        const double Step = 0.01;
        var notes = Singable(Part.Player);
        bool IsEnough(Gaps gaps) => Choose(notes, gaps).Count >= wanted;

        var gap = level.Gap.Last;
        while (gap > level.Gap.First && !IsEnough(new(gap, gap, 0))) gap -= Step;
        var late = Lines().Reverse().Select(bar => new Gaps(level.Gap.Last, gap, bar));
        return late.Where(IsEnough).DefaultIfEmpty(new(gap, gap, 0)).First();
    }

    /// <summary>Returns the first bar of every line, which is two bars long.</summary>
    IEnumerable<int> Lines()
    {
        var section = 0;
        for (var bar = 0; bar < song.Bars.Count; bar++)
        {
            if (song.Bars[bar].OpensSection) section = bar;
            if ((bar - section) % 2 == 0) yield return bar;
        }
    }

    /// <summary>
    /// Returns the notes that can become taps: on the easiest difficulty only those on the beat, on the hardest also the lead
    /// instrument's fills around the player's own lines.
    /// </summary>
    List<Note> Singable(Part part)
    {
        var notes = song.NotesOf(part).Where(note => !level.IsOnBeat || note.Beat % 1 == 0).ToList();
        if (!level.HasExtras || part != Part.Player) return notes;
        var bars = notes.Select(note => note.Bar).ToHashSet();
        notes.AddRange(song.NotesOf(Part.Lead).Where(fill => bars.Any(bar => Math.Abs(bar - fill.Bar) <= 1)));
        return notes;
    }

    /// <summary>Returns the strongest notes, without those between the beats whose beat isn't tapped.</summary>
    List<Note> Choose(List<Note> notes, Gaps gaps)
    {
        var left = notes.OrderByDescending(Tap.WeightOf).ThenBy(note => note.Start).ToList();
        while (true)
        {
            var kept = Strongest(left, gaps);
            var hanging = kept.Where(note => notes.Any(beat => IsBeatOf(note, beat) && !kept.Contains(beat))).ToList();
            if (hanging.Count == 0) return [.. kept.OrderBy(note => note.Start)];
            left.RemoveAll(hanging.Contains);
        }
    }

    /// <summary>Whether a note lies on the beat or half beat before another.</summary>
    static bool IsBeatOf(Note note, Note beat) =>
        beat.Bar == note.Bar && beat.Part == note.Part && beat.Beat < note.Beat
        && (beat.Beat == Math.Floor(note.Beat) || beat.Beat == Math.Floor(2 * note.Beat) / 2);

    /// <summary>
    /// Picks notes in the given order, the strongest first, as long as they keep their distance from those already picked.
    /// </summary>
    HashSet<Note> Strongest(List<Note> notes, Gaps gaps)
    {
        var kept = new HashSet<Note>();
        foreach (var note in notes)
        {
            var gap = gaps.At(note.Bar) - 1e-6;
            if (kept.All(other => Math.Abs(other.Start - note.Start) >= gap && !IsHeldInto(other, note))) kept.Add(note);
        }
        return kept;
    }

    /// <summary>Whether a long note leaves the hand no time for one that follows.</summary>
    bool IsHeldInto(Note held, Note note) =>
        held.Start < note.Start && note.Start < held.Start + minHoldSeconds + HandsFree - 1e-6 && IsLong(held);
}
