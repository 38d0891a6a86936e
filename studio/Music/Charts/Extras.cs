using Hitline.Rules.Chart;
using Hitline.Studio.Music.Band;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>
/// Finds the taps that the hardest chart adds to the tune. They use the second group of columns, so that a stage can tell them
/// apart.
/// </summary>
sealed class Extras(Song song, double laneGap)
{
    const int Lanes = BoxBaseData.Lanes;
    static readonly string[] BandRows = ["arp", "chop", "clap", "snare"];

    /// <summary>Returns taps for the free hand, in time with the band, while the other hand holds a long note.</summary>
    public IEnumerable<Tap> FreeHandTaps(Tap held)
    {
        const double LongEnough = 0.6, LastBeforeEnd = 0.15;
        if (held.Hold < LongEnough) yield break;
        var minGap = 0.46 - 0.02 * song.Grade;
        var last = held.Time;
        var taps = new List<Tap>();
        var strokes = Enumerable.Range(0, song.Bars.Count).SelectMany(bar => Strokes(bar, held));
        foreach (var tap in strokes.Where(tap => tap.Time <= held.Time + held.Hold - LastBeforeEnd))
        {
            if (tap.Time < last + minGap - 1e-6) continue;
            taps.Add(tap);
            last = tap.Time;
        }
        var hand = Lanes + (held.Lane < Lanes / 2 ? Lanes / 2 : 0);
        foreach (var tap in taps) yield return tap with { Column = hand + (tap.Key > taps.Average(other => other.Key) ? 1 : 0) };
    }

    /// <summary>Returns a tap for each note of the band in a bar, taken from the first of its rows that BandRows lists.</summary>
    IEnumerable<Tap> Strokes(int index, Tap held)
    {
        var bar = song.Bars[index];
        if (Array.Find(BandRows, bar.Rows.ContainsKey) is not { } row) return [];
        return bar.Read(bar.Rows[row]).Select(step => held with
        {
            Time = step.Start,
            Hold = 0,
            Bar = index,
            Key = row == "arp" ? BandPlayer.ArpKey(bar, step) : held.Key,
        });
    }

    /// <summary>
    /// Returns second taps that turn taps into double taps: first where both singers sing, then on accents of the band, and
    /// preferably late in the song.
    /// </summary>
    public List<Tap> DoubleTaps(List<Tap> playersTaps, int missing)
    {
        var minGap = 0.75 - 0.04 * song.Grade;
        var doubles = new List<Tap>();
        var candidates = playersTaps.Where((tap, i) => HasRoom(playersTaps, i))
            .Select(tap => (Tap: tap, Other: OpponentsNoteAt(tap.Time)))
            .Where(candidate => candidate.Other != null || BandStrikes(candidate.Tap))
            .OrderBy(candidate => candidate.Other == null)
            .ThenByDescending(candidate => candidate.Tap.Weight)
            .ThenByDescending(candidate => candidate.Tap.Time);
        foreach (var (tap, other) in candidates)
        {
            if (doubles.Count >= missing) break;
            var lane = LaneBeside(tap, other?.Key ?? ToneBelow(tap));
            var room = other == null ? 2 * minGap : minGap;
            var isApart = doubles.All(some => Math.Abs(some.Time - tap.Time) >= room);
            if (isApart && IsFree(lane, tap.Time, playersTaps)) doubles.Add(tap with { Column = Lanes + lane, Hold = 0 });
        }
        return doubles;
    }

    Note? OpponentsNoteAt(double time) =>
        song.NotesOf(Part.Opponent).FirstOrDefault(note => Math.Abs(note.Start - time) < 0.001);

    static bool HasRoom(List<Tap> taps, int i)
    {
        const double Room = 0.16;
        return taps[i].Column < Lanes
            && (i == 0 || taps[i].Time - taps[i - 1].Time > Room)
            && (i == taps.Count - 1 || taps[i + 1].Time - taps[i].Time > Math.Max(Room, taps[i].Hold));
    }

    bool BandStrikes(Tap tap)
    {
        var bar = song.Bars[tap.Bar];
        return bar.Rows.Values.Count(row => bar.Read(row).Any(step => Math.Abs(step.Start - tap.Time) < 0.001)) >= 2;
    }

    /// <summary>Returns the nearest tone of the chord that is at least a third below the sung note.</summary>
    int ToneBelow(Tap tap)
    {
        var bar = song.Bars[tap.Bar];
        var tones = bar.ChordAt((tap.Time - bar.Start) / bar.BeatLength).Tones;
        return Enumerable.Range(3, 12).Select(below => tap.Key - below).First(key => tones.Any(tone => (key - tone) % 12 == 0));
    }

    /// <summary>
    /// Returns a lane as far from the tap's lane as the interval between the two notes suggests, on the side of the other note if
    /// possible.
    /// </summary>
    static int LaneBeside(Tap tap, int key)
    {
        var side = key > tap.Key ? 1 : -1;
        var interval = (Math.Abs(key - tap.Key) - 1) % 12 + 1; // ignores octaves
        for (var reach = LanePath.Reach(interval); ; reach--)
            foreach (var lane in (int[])[tap.Lane + side * reach, tap.Lane - side * reach])
                if (lane is >= 0 and < Lanes) return lane;
    }

    /// <summary>Whether a lane has room for one more tap.</summary>
    public bool IsFree(int lane, double time, List<Tap> taps) =>
        taps.All(tap => tap.Lane != lane || tap.Time > time + laneGap || time > tap.Time + tap.Hold + laneGap);
}
