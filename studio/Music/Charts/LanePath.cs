using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Charts;

/// <summary>Finds the lanes of a phrase: up in pitch goes right, down goes left, the same pitch stays.</summary>
static class LanePath
{
    const int Lanes = 4;
    const double TooClose = 100;

    /// <summary>The cheapest path over the lanes.</summary>
    public static int[] Find(List<Note> notes, double laneGap)
    {
        int lowest = notes.Min(note => note.Key), highest = Math.Max(lowest + 5, notes.Max(note => note.Key));
        var cost = new double[notes.Count, Lanes];
        var from = new int[notes.Count, Lanes];
        for (int i = 0; i < notes.Count; i++)
            for (int lane = 0; lane < Lanes; lane++)
            {
                double height = (Lanes - 1.0) * (notes[i].Key - lowest) / (highest - lowest), own = .7 * Math.Abs(lane - height);
                cost[i, lane] = i == 0 ? own : double.MaxValue;
                for (int last = 0; i > 0 && last < Lanes; last++)
                {
                    double sum = cost[i - 1, last] + own + Step(notes[i - 1], notes[i], lane - last, laneGap);
                    if (sum < cost[i, lane]) (cost[i, lane], from[i, lane]) = (sum, last);
                }
            }

        var lanes = new int[notes.Count];
        lanes[^1] = Enumerable.Range(0, Lanes).MinBy(lane => cost[notes.Count - 1, lane]);
        for (int i = notes.Count - 1; i > 0; i--) lanes[i - 1] = from[i, lanes[i]];
        return lanes;
    }

    static double Step(Note before, Note note, int move, double laneGap)
    {
        int pitch = Math.Sign(note.Key - before.Key);
        double cost = pitch == 0 ? 1.5 * Math.Abs(move) : Math.Sign(move) == pitch ? 0 : move == 0 ? 3 : 6;
        bool isTooClose = move == 0 && note.Start - before.Start < laneGap - 1e-6;
        return isTooClose ? cost + TooClose : cost;
    }
}
