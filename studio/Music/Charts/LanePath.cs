using Hitline.Rules.Chart;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>
/// Chooses lanes phrase by phrase: a higher note goes right, a lower one left, the same pitch stays. Bars and notes that are
/// repeated keep their lanes, and no lane is neglected.
/// </summary>
/// <param name="model">The lanes of the same notes in the hardest chart, so that all charts of a song feel alike.</param>
sealed class LanePath(double laneGap, IReadOnlyDictionary<Note, int> model)
{
    const int Lanes = BoxBaseData.Lanes;
    const int States = Lanes * Lanes * Lanes; // a state holds the last three lanes, the latest in its lowest digit
    const double Impossible = 100.0;
    const double Release = 0.3; // seconds after a long note until its lane can be tapped again

    readonly Dictionary<string, int> remembered = []; // lanes of earlier notes, by their position in the bar
    readonly int[] taps = new int[Lanes];

    /// <summary>Returns the lanes of a phrase's notes, found as the path with the lowest cost.</summary>
    /// <param name="holds">How long each note is held, in seconds.</param>
    public int[] Find(List<Note> notes, double[] holds)
    {
        double[] busy = [.. holds.Select(hold => hold > 0 ? Math.Max(laneGap, hold + Release) : laneGap)];
        var positions = PositionsInBars(notes);
        var from = new int[notes.Count, States];
        var cost = new double[States];
        Array.Fill(cost, double.PositiveInfinity, 1, States - 1);
        for (var i = 0; i < notes.Count; i++)
        {
            var next = new double[States];
            Array.Fill(next, double.PositiveInfinity);
            for (var lane = 0; lane < Lanes; lane++)
            {
                var noteCost = CostOf(notes, i, lane, positions[i]);
                for (var state = 0; state < States; state++)
                {
                    var sum = cost[state] + noteCost + Step(notes, busy, i, lane, state);
                    var to = state * Lanes % States + lane;
                    if (sum < next[to])
                    {
                        next[to] = sum;
                        from[i, to] = state;
                    }
                }
            }
            cost = next;
        }

        var lanes = new int[notes.Count];
        var best = Array.IndexOf(cost, cost.Min()); // the state after the last note, then after each one before
        for (var i = notes.Count - 1; i >= 0; i--)
        {
            lanes[i] = best % Lanes;
            best = from[i, best];
        }
        for (var i = 0; i < notes.Count; i++)
        {
            remembered.TryAdd(positions[i], lanes[i]);
            taps[lanes[i]]++;
        }
        return lanes;
    }

    /// <summary>Returns the cost of a lane for a note, without regard to the lanes before it.</summary>
    double CostOf(List<Note> notes, int i, int lane, string position)
    {
        int lowest = notes.Min(note => note.Key), highest = Math.Max(lowest + 5, notes.Max(note => note.Key));
        var height = (Lanes - 1.0) * (notes[i].Key - lowest) / (highest - lowest);
        var cost = 0.6 * Math.Abs(lane - height) + 8.0 * taps[lane] / (taps.Sum() + 4);
        if (remembered.TryGetValue(position, out var before) && before != lane) cost += 4;
        if (model.TryGetValue(notes[i], out var hardest) && hardest != lane) cost += 2;
        return cost;
    }

    /// <summary>Returns the cost of moving to a lane from the lanes of the last notes.</summary>
    double Step(List<Note> notes, double[] busy, int i, int lane, int state)
    {
        if (i == 0) return 0;
        int last = state % Lanes, second = state / Lanes % Lanes, third = state / Lanes / Lanes;
        double sinceSecond = Since(2), sinceThird = Since(3);
        var interval = notes[i].Key - notes[i - 1].Key;
        var pitch = Math.Sign(interval);
        var move = lane - last;
        double cost;
        if (pitch == 0) cost = 2 * Math.Abs(move);
        else if (Math.Sign(move) == pitch) cost = 0.8 * Math.Abs(Math.Abs(move) - Reach(interval));
        else if (move == 0) cost = 4;
        else cost = notes[i].Beat % 1 == 0 ? 6 : 9; // a run out of lanes restarts on a beat
        if (notes[i - 1].EndsPhrase && notes[i - 1].Bar != notes[i].Bar) cost *= 0.3; // after a breath, any lane is convenient
        if (i > 1 && pitch != 0 && notes[i].Key == notes[i - 2].Key && lane != second) cost += 1.4;
        if ((lane == last && IsBusy(1)) || (lane == second && IsBusy(2))) cost += Impossible;
        if (lane / 2 == last / 2 && last / 2 == second / 2 && sinceSecond < 0.42) cost += 4; // three quick taps with one hand
        if (move != 0 && lane == second && last == third && sinceThird < 0.7) cost += 8; // quick alternation between two lanes
        return cost;

        bool IsBusy(int notesAgo) => i >= notesAgo && Since(notesAgo) < busy[i - notesAgo];
        double Since(int notesAgo) => i < notesAgo ? double.PositiveInfinity : notes[i].Start - notes[i - notesAgo].Start + 1e-6;
    }

    /// <summary>Returns how many lanes an interval spans.</summary>
    public static int Reach(int semitones) => Math.Abs(semitones) switch { <= 4 => 1, <= 7 => 2, _ => 3 };

    /// <summary>
    /// Returns a name for each note's position in its bar. Bars with the same rhythm and the same ups and downs get the
    /// same names, whatever their pitch.
    /// </summary>
    static string[] PositionsInBars(List<Note> notes) => [.. notes.GroupBy(note => note.Bar).SelectMany(bar =>
    {
        var barNotes = bar.ToList();
        var shape = string.Join(' ', barNotes.Select((note, i) =>
        {
            var direction = i == 0 ? 0 : Math.Sign(note.Key - barNotes[i - 1].Key);
            return $"{note.Beat:F2}{direction:+;-;=}";
        }));
        return barNotes.Select((_, i) => $"{i}: {shape}");
    })];
}
