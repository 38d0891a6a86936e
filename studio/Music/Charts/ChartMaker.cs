using Hitline.Rules.Chart;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Makes the chart of a song for one difficulty from what is sung.</summary>
public sealed class ChartMaker
{
    const double PhraseBreak = 1.1;

    readonly Song song;
    readonly Level level;
    readonly int wanted; // number of taps for the player
    readonly NoteChoice choice;
    readonly Dictionary<Note, int> lanes = []; // lanes of the sung notes
    readonly Extras extras;

    public static List<Tap> Make(Song song, Level level) => new ChartMaker(song, level).Make();

    ChartMaker(Song song, Level level)
    {
        this.song = song;
        this.level = level;
        var sungBars = song.NotesOf(Part.Player).Select(note => note.Bar).Distinct().Select(index => song.Bars[index]);
        var singing = sungBars.Sum(bar => bar.Beats * bar.BeatLength);
        wanted = (int)(level.Density.At(song.Grade) * singing);
        choice = new(song, level, wanted);
        extras = new(song, level.LaneGap.At(song.Grade));
        FindLanes();
    }

    /// <summary>
    /// Chooses the lanes phrase by phrase, in order of time: a singer who repeats a phrase gets the lanes of the first one.
    /// </summary>
    void FindLanes()
    {
        var model = level == Level.Hardest ? [] : new ChartMaker(song, Level.Hardest).lanes;
        var path = new LanePath(level.LaneGap.At(song.Grade), model);
        var phrases = Phrases(choice.Of(Part.Opponent)).Concat(Phrases(choice.Of(Part.Player)));
        foreach (var phrase in phrases.OrderBy(phrase => phrase[0].Start))
        {
            var found = path.Find(phrase, HoldsOf(phrase));
            foreach (var (note, lane) in phrase.Zip(found)) lanes.Add(note, lane);
        }
    }

    static IEnumerable<List<Note>> Phrases(List<Note> notes)
    {
        var from = 0;
        while (from < notes.Count)
        {
            var to = from + 1;
            while (to < notes.Count && notes[to].Start - notes[to - 1].End < PhraseBreak) to++;
            yield return notes[from..to];
            from = to;
        }
    }

    List<Tap> Make()
    {
        var playersTaps = TapsOf(Part.Player);
        if (level.HasExtras)
        {
            var free = playersTaps.SelectMany(extras.FreeHandTaps).ToList();
            playersTaps = [.. playersTaps.Concat(free).OrderBy(tap => tap.Time)];
            playersTaps.AddRange(extras.DoubleTaps(playersTaps, wanted - playersTaps.Count));
        }
        List<Tap> taps = [.. TapsOf(Part.Opponent), .. playersTaps];
        if (level.IsThinned) ThinOutRows(taps);
        taps.AddRange(SpecialTaps([.. taps.Where(tap => tap.IsPlayers)]));
        return [.. taps.OrderBy(tap => tap.Time).ThenBy(tap => tap.Column)];
    }

    List<Tap> TapsOf(Part part)
    {
        var notes = choice.Of(part);
        return [.. notes.Zip(HoldsOf(notes), (note, hold) => Tap.Of(note, hold, lanes[note]))];
    }

    double[] HoldsOf(List<Note> notes) => [.. notes.Select((note, i) => choice.HoldOf(note, notes.ElementAtOrDefault(i + 1)))];

    /// <summary>
    /// Removes the opponent's weakest notes wherever more than two notes fall together around one of the player's. The game would
    /// otherwise drop some of them at random.
    /// </summary>
    void ThinOutRows(List<Tap> taps)
    {
        const double Window = 0.36; // beats
        var window = Window * song.Bars[0].BeatLength + 0.001;
        foreach (var playersTap in taps.Where(tap => tap.IsPlayers).ToList())
        {
            while (true)
            {
                var row = taps.Where(tap => Math.Abs(tap.Time - playersTap.Time) <= window).ToList();
                if (row.Count <= 2) break;
                taps.Remove(row.Where(tap => tap != playersTap).MinBy(tap => (tap.IsPlayers ? 10 : 0) + tap.Weight)!);
            }
        }
    }

    /// <summary>Returns the score's special taps whose lanes are free at this difficulty.</summary>
    IEnumerable<Tap> SpecialTaps(List<Tap> playersTaps)
    {
        foreach (var special in song.SpecialTaps)
        {
            if (!extras.IsFree(special.Column % BoxBaseData.Lanes, special.Start, playersTaps)) continue;
            var hold = special.Length >= level.MinHoldSeconds(song.Grade) ? special.Length : 0;
            yield return new(special.Start, hold, special.Column, special.Bar, IsPlayers: true, Key: 0, special.Tag);
        }
    }
}
