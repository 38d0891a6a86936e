using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>
/// Turns the notes of a chart into a road: which notes get platforms, on which lanes, and which platforms swing.
/// </summary>
static class StoneHopPlan
{
    /// <summary>Seconds between the notes into which a long note is cut, if it lasts at least twice as long.</summary>
    const float HoldStep = 0.2f;

    /// <summary>Least seconds between two platforms. Notes that follow sooner are left out.</summary>
    const float MinGapSeconds = 0.15f;

    /// <summary>Seconds between the platforms after the last note.</summary>
    const double ExitGapSeconds = 30;

    /// <summary>
    /// How many platforms at the start never swing; and for the others, the free seconds that a swing needs on either
    /// side, and its speed in radians per second.
    /// </summary>
    const int StillPlatforms = 7;
    const double SwingGap = 0.5, SwingSpeed = 2;
    const int ChanceStep = 30;

    /// <summary>
    /// Returns the notes of both sides in order of time, with long notes cut into pieces. Their number is limited as
    /// in a chart, because a long note can last for hours.
    /// </summary>
    public static Note[] Notes(LevelData level) =>
    [
        .. level.boxesOriginal
            .Where(box => box.note_id >= 0)
            .SelectMany(Pieces)
            .Take(SongChart.MaxNotes)
            .OrderBy(note => note.Data.start_time),
    ];

    static IEnumerable<Note> Pieces(BoxBaseData box)
    {
        var count = box.length >= 2 * HoldStep ? (int)(box.length / HoldStep) : 1;
        for (var i = 0; i < count; i++)
        {
            var data = box.Copy();
            data.start_time += HoldStep * i;
            var isSungLong = box.length > 2 * HoldStep;
            yield return new Note { Data = data, Part = isSungLong ? PartAt(i, count) : HoldPart.Whole };
        }
    }

    static HoldPart PartAt(int index, int count)
    {
        if (index == 0) return HoldPart.First;
        return index == count - 1 ? HoldPart.Last : HoldPart.Middle;
    }

    /// <summary>
    /// Lays the road, from a platform without a note, on which the ball waits, to one that the ball never reaches. If
    /// the opponent begins the song, the ball hops on the spot until the player's first note.
    /// </summary>
    /// <param name="pace">Seconds for a hop on the spot.</param>
    public static void BuildRoad(List<Platform> road, IEnumerable<Note> notes, double start, double end, double pace, Dice dice)
    {
        var last = new Platform(start, null, Platform.Middle);
        var id = 0;
        var chance = 0;
        road.Add(last);
        Note? waiting = null; // until the time of the next note is known
        foreach (var note in notes)
        {
            var previous = waiting?.Start ?? last.Time;
            if (note.Start < start || (float)(note.Start - previous) < MinGapSeconds) continue;
            if (waiting is not null) Add(waiting, note.Start - waiting.Start);
            waiting = note;
        }
        if (waiting is not null) Add(waiting, double.PositiveInfinity);
        do
        {
            last = last with { Time = last.Time + ExitGapSeconds, Note = null, Swing = 0 };
            road.Add(last);
        }
        while (last.Time <= end + ExitGapSeconds); // a change of delay can still move the end
        if (road[1].Note is not null)
            for (var time = road[1].Time - pace; time > start + pace / 2; time -= pace)
                road.Insert(1, road[0] with { Time = time });

        void Add(Note note, double after)
        {
            var before = note.Start - last.Time;
            var lane = LaneAfter(last.Lane, id, note.Data.note_id, before, dice);
            last = new(note.Start, note, lane);
            var canSwing = road.Count >= StillPlatforms && before >= SwingGap && after >= SwingGap;
            if (canSwing && Swings(ref chance, dice))
            {
                var speed = dice.Int(0, 2) == 0 ? SwingSpeed : -SwingSpeed;
                last = last with { Swing = speed, Phase = dice.Float(0, MathF.Tau) };
            }
            road.Add(last);
            id = note.Data.note_id;
        }
    }

    /// <summary>
    /// Returns the lane of the next platform. Longer hops lead further to the side that the notes' columns decide.
    /// </summary>
    static int LaneAfter(int lane, int id, int next, double gap, Dice dice)
    {
        if (id == next || (id, next) is (1, 2) or (2, 1)) return lane;
        var step = gap switch
        {
            >= 0.8 => dice.Int(3, 5),
            >= 0.6 => dice.Int(2, 4),
            _ => 2,
        };
        return Math.Clamp(next < id ? lane - step : lane + step, 0, Platform.LaneX.Length - 1);
    }

    /// <summary>Decides at random whether a platform swings. Each one that doesn't makes it more likely for the next.</summary>
    static bool Swings(ref int chance, Dice dice)
    {
        var swings = chance >= dice.Int(0, 100);
        chance = swings ? ChanceStep : chance + ChanceStep;
        return swings;
    }
}
