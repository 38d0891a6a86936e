using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>Turns the notes of a chart into a road: which become platforms, on which lane, and which of those swing.</summary>
static class StoneHopPlan
{
    /// <summary>A hold is a row of notes so many seconds apart, if it lasts for two of them.</summary>
    const float HoldStep = 0.2f;

    /// <summary>Nobody hops faster: notes that follow a platform sooner are left out.</summary>
    const float LeastGap = 0.15f;

    /// <summary>Between platforms after the last note.</summary>
    const double WayOut = 30;

    /// <summary>The first platforms stand still; a later one may swing if it leaves this much time before and after it.</summary>
    const int Still = 7;
    const double SwingGap = 0.5, SwingSpeed = 2;
    const int ChanceStep = 30;

    /// <summary>The notes of both sides in order of time, holds cut into pieces. No more than a chart may have: holds can last for hours.</summary>
    public static Note[] Notes(LevelData level) =>
        [.. level.boxesOriginal.Where(box => box.note_id >= 0).SelectMany(Pieces).Take(SongChart.MaxNotes).OrderBy(note => note.Data.start_time)];

    static IEnumerable<Note> Pieces(BoxBaseData box)
    {
        var count = box.length >= 2 * HoldStep ? (int)(box.length / HoldStep) : 1;
        for (var i = 0; i < count; i++)
        {
            var data = box.Copy();
            data.start_time += HoldStep * i;
            var isSungLong = box.length > 2 * HoldStep;
            yield return new Note
            {
                Data = data,
                Part = !isSungLong ? HoldPart.Whole : i == 0 ? HoldPart.First : i == count - 1 ? HoldPart.Last : HoldPart.Middle,
            };
        }
    }

    /// <summary>
    /// From a platform without a note, on which the ball waits, to one that it never reaches. While the opponent opens the
    /// song, the ball hops in its place.
    /// </summary>
    /// <param name="pace">Seconds of such a hop.</param>
    public static void Lay(List<Platform> road, IEnumerable<Note> notes, double start, double end, double pace, Dice dice)
    {
        var (last, id, chance) = (new Platform(start, null, Platform.Middle), 0, 0);
        road.Add(last);
        Note? waiting = null; // until it is known what follows
        foreach (var note in notes)
        {
            if (note.Start < start || (float)(note.Start - (waiting?.Start ?? last.Time)) < LeastGap) continue;
            if (waiting is not null) Add(waiting, note.Start - waiting.Start);
            waiting = note;
        }
        if (waiting is not null) Add(waiting, double.PositiveInfinity);
        do road.Add(last = last with { Time = last.Time + WayOut, Note = null, Swing = 0 });
        while (last.Time <= end + WayOut); // notes may yet come a little later
        if (road[1].Note is not null)
            for (var time = road[1].Time - pace; time > start + pace / 2; time -= pace) road.Insert(1, road[0] with { Time = time });

        void Add(Note note, double after)
        {
            var before = note.Start - last.Time;
            var lane = LaneAfter(last.Lane, id, note.Data.note_id, before, dice);
            var swings = road.Count >= Still && before >= SwingGap && after >= SwingGap && Swings(ref chance, dice);
            last = !swings ? new(note.Start, note, lane)
                : new(note.Start, note, lane, dice.Int(0, 2) == 0 ? SwingSpeed : -SwingSpeed, dice.Float(0, MathF.Tau));
            road.Add(last);
            id = note.Data.note_id;
        }
    }

    /// <summary>The longer the hop, the further it leads to the side; where, the notes say.</summary>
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

    /// <summary>Each refusal makes the next platform that could swing more likely to.</summary>
    static bool Swings(ref int chance, Dice dice)
    {
        var swings = chance >= dice.Int(0, 100);
        chance = swings ? ChanceStep : chance + ChanceStep;
        return swings;
    }
}
