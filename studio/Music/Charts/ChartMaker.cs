using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Turns what is sung into taps.</summary>
public sealed class ChartMaker
{
    const double PhraseBreak = 1.1, ShortestHold = .45, HandsFree = .12;

    readonly Song song;
    readonly Level level;
    readonly int wanted; // taps of the player
    readonly double laneGap;
    readonly Gaps gaps;

    public static List<Tap> Make(Song song, Level level) => new ChartMaker(song, level).Make();

    ChartMaker(Song song, Level level)
    {
        this.song = song;
        this.level = level;
        laneGap = level.LaneGap.At(song.Grade);
        double singing = song.NotesOf(Part.Player).Select(note => note.Bar).Distinct().Sum(bar => song.Bars[bar].Beats * song.Bars[bar].BeatLength);
        wanted = (int)(level.Density.At(song.Grade) * singing);
        gaps = FindGaps();
    }

    /// <summary>Least seconds between two taps: a song grows denser from one of its sections on.</summary>
    readonly record struct Gaps(double First, double Later, int LaterFrom)
    {
        public double At(int bar) => bar >= LaterFrom ? Later : First;
    }

    /// <summary>The widest gaps that still leave the wanted taps.</summary>
    Gaps FindGaps()
    {
        const double Step = .01;
        var notes = Singable(Part.Player);
        bool IsEnough(Gaps gaps) => Strongest(notes, gaps).Count >= wanted;

        double gap = level.Gap.Last;
        while (gap > level.Gap.First && !IsEnough(new(gap, gap, 0))) gap -= Step;
        if (gap >= level.Gap.Last || !IsEnough(new(gap, gap, 0))) return new(gap, gap, 0);
        for (int bar = song.Bars.Count - 1; bar > 0; bar--)
        {
            var gaps = new Gaps(gap + Step, gap, bar);
            if (song.Bars[bar].OpensSection && IsEnough(gaps)) return gaps;
        }
        return new(gap, gap, 0);
    }

    List<Tap> Make()
    {
        var taps = new List<Tap>();
        foreach (var part in (Part[])[Part.Opponent, Part.Player])
            foreach (var phrase in Phrases(Strongest(Singable(part), gaps))) taps.AddRange(Place(phrase));
        if (level.HasExtras) taps.AddRange(Doubles([.. taps.Where(tap => tap.IsPlayers).OrderBy(tap => tap.Time)]));
        if (level.IsThinned) SpreadRows(taps);
        taps.AddRange(SpecialTaps(taps));
        return [.. taps.OrderBy(tap => tap.Time).ThenBy(tap => tap.Column)];
    }

    /// <summary>The notes of a singer; on the hardest level the player also taps the lead's fills around their own lines.</summary>
    List<Note> Singable(Part part)
    {
        var notes = song.NotesOf(part).ToList();
        if (!level.HasExtras || part != Part.Player) return notes;
        var bars = notes.Select(note => note.Bar).ToHashSet();
        notes.AddRange(song.NotesOf(Part.Lead).Where(fill => bars.Any(bar => Math.Abs(bar - fill.Bar) <= 1)));
        return notes;
    }

    /// <summary>The strongest notes first, each with room around it.</summary>
    static List<Note> Strongest(List<Note> notes, Gaps gaps)
    {
        var kept = new List<Note>();
        foreach (var note in notes.OrderByDescending(Tap.WeightOf).ThenBy(note => note.Start))
            if (kept.All(other => Math.Abs(other.Start - note.Start) >= gaps.At(note.Bar) - 1e-6)) kept.Add(note);
        kept.Sort((a, b) => a.Start.CompareTo(b.Start));
        return kept;
    }

    static IEnumerable<List<Note>> Phrases(List<Note> notes)
    {
        for (int from = 0, to; from < notes.Count; from = to)
        {
            for (to = from + 1; to < notes.Count && notes[to].Start - notes[to - 1].End < PhraseBreak;) to++;
            yield return notes[from..to];
        }
    }

    IEnumerable<Tap> Place(List<Note> phrase)
    {
        var lanes = LanePath.Find(phrase, laneGap);
        for (int i = 0; i < phrase.Count; i++)
        {
            double hold = phrase[i].Length;
            if (i + 1 < phrase.Count) hold = Math.Min(hold, phrase[i + 1].Start - phrase[i].Start - HandsFree);
            yield return Tap.Of(phrase[i], hold >= ShortestHold ? hold : 0, lanes[i]);
        }
    }

    /// <summary>The strongest taps with room around them get a second one, until there are enough. It comes from the second group of columns, so that a stage can tell them apart.</summary>
    List<Tap> Doubles(List<Tap> own)
    {
        var doubles = new List<Tap>();
        foreach (var tap in own.Where((_, i) => HasRoom(own, i)).OrderByDescending(tap => tap.Weight).ThenBy(tap => tap.Time))
        {
            int lane = (tap.Lane + 2) % 4;
            if (own.Count + doubles.Count >= wanted) break;
            if (IsFree(lane, tap.Time, own) && IsFree(lane, tap.Time, doubles)) doubles.Add(tap with { Column = lane + 4, Hold = 0 });
        }
        return doubles;
    }

    static bool HasRoom(List<Tap> taps, int i)
    {
        const double Room = .16;
        return (i == 0 || taps[i].Time - taps[i - 1].Time > Room)
            && (i == taps.Count - 1 || taps[i + 1].Time - taps[i].Time > Room);
    }

    bool IsFree(int lane, double time, List<Tap> taps) =>
        taps.All(tap => tap.Lane != lane || tap.Time > time + laneGap || time > tap.Time + tap.Hold + laneGap);

    /// <summary>
    /// Where more than two notes of both sides fall together around one of the player's, the game would drop some at
    /// random. The opponent's weakest go here instead.
    /// </summary>
    void SpreadRows(List<Tap> taps)
    {
        const double Window = .36; // beats
        double window = Window * song.Bars[0].BeatLength + .001;
        foreach (var own in taps.Where(tap => tap.IsPlayers).ToList())
            while (taps.Where(tap => Math.Abs(tap.Time - own.Time) <= window).ToList() is { Count: > 2 } row)
                taps.Remove(row.Where(tap => tap != own).MinBy(tap => (tap.IsPlayers ? 10 : 0) + tap.Weight)!);
    }

    /// <summary>Those of the score whose lane is free on this level.</summary>
    IEnumerable<Tap> SpecialTaps(List<Tap> taps)
    {
        var own = taps.Where(tap => tap.IsPlayers).ToList();
        return song.SpecialTaps
            .Where(special => IsFree(special.Column % 4, special.Start, own))
            .Select(special => new Tap(special.Start, special.Length >= ShortestHold ? special.Length : 0, special.Column, special.Bar, true, 0, special.Tag))
            .ToList();
    }
}
