namespace Hitline.Engine;

/// <summary>
/// Finds the beats of a piece of music. Drums and new notes make the loudness jump, and the beats are the evenly spaced
/// moments that match most of these jumps. The tempo may drift, and may change completely now and then.
/// </summary>
public static class BeatFinder
{
    const int StepsPerSecond = 200, MinSeconds = 2;
    const double TypicalBpm = 120;

    /// <summary>Steps between two beats, at 200 and at 60 beats per minute.</summary>
    const int MinBeatSteps = 60, MaxBeatSteps = 200, DistanceCount = MaxBeatSteps - MinBeatSteps + 1;

    /// <summary>
    /// Costs, where the average jump in loudness is 1: of each beat; of half or double the usual tempo; of changing the
    /// distance between beats by one step; and of starting a new tempo.
    /// </summary>
    const float BeatCost = 11.3f, UnusualTempoCost = 10, DriftCost = 9, NewTempoCost = 300;

    /// <summary>Stands for the distance to the previous beat if there is no previous beat.</summary>
    const byte NoEarlierBeat = byte.MaxValue;

    /// <summary>The frequencies that separate bass, middle and treble, in Hz.</summary>
    static readonly double[] edges = [200, 2000];

    /// <summary>Returns the times of all beats in seconds, in order; none for silence or a very short sound.</summary>
    /// <param name="sound">Must be fully decoded.</param>
    public static List<double> Find(Sound sound)
    {
        if (sound.Length < MinSeconds) return [];
        var onsets = OnsetStrengths(sound);
        if (!Array.Exists(onsets, jump => jump > 0)) return [];
        var framesPerStep = sound.Rate / StepsPerSecond;
        return FindBestBeats(onsets).ConvertAll(step => step * framesPerStep / (double)sound.Rate);
    }

    /// <summary>Returns the usual tempo in beats per minute; 0 if there are fewer than two beats.</summary>
    public static double BpmOf(List<double> beats)
    {
        var distances = beats.Zip(beats.Skip(1), (one, following) => following - one).Order().ToList();
        return distances.Count == 0 ? 0 : 60 / distances[distances.Count / 2];
    }

    /// <summary>Returns the steps of the series of beats with the highest score.</summary>
    static List<int> FindBestBeats(float[] onsets)
    {
        var costs = Enumerable.Range(MinBeatSteps, DistanceCount).Select(CostOf).ToArray();

        // For each step and each distance to the previous beat: the highest score of a series of beats that ends there, and the
        // distance before that one
        var scores = new float[(MaxBeatSteps + 1) * DistanceCount];
        var earlierDistances = new byte[onsets.Length * DistanceCount];
        var best = new (float Score, int Distance)[onsets.Length];
        var last = 0;
        for (var i = 0; i < onsets.Length; i++)
        {
            best[i] = (float.MinValue, 0);
            for (var distance = 0; distance < DistanceCount; distance++)
            {
                var score = 0f;
                var earlierDistance = NoEarlierBeat;
                var beat = i - distance - MinBeatSteps;
                if (beat >= 0)
                {
                    var earlier = scores.AsSpan(beat % (MaxBeatSteps + 1) * DistanceCount, DistanceCount);
                    Continue(earlier[distance], distance);
                    if (distance > 0) Continue(earlier[distance - 1] - DriftCost, distance - 1);
                    if (distance < DistanceCount - 1) Continue(earlier[distance + 1] - DriftCost, distance + 1);
                    Continue(best[beat].Score - NewTempoCost, best[beat].Distance);
                }
                score += onsets[i] - costs[distance];
                scores[i % (MaxBeatSteps + 1) * DistanceCount + distance] = score;
                earlierDistances[i * DistanceCount + distance] = earlierDistance;
                if (score > best[i].Score) best[i] = (score, distance);

                // Continues an earlier series if that is better than the best one so far, or than a new start
                void Continue(float earlierScore, int itsDistance)
                {
                    if (earlierScore > score) (score, earlierDistance) = (earlierScore, (byte)itsDistance);
                }
            }
            if (best[i].Score > best[last].Score) last = i;
        }
        return TraceBack(last, best[last].Distance, earlierDistances);
    }

    /// <summary>Returns the cost of a beat, which rises the more its distance differs from the typical tempo.</summary>
    static float CostOf(int distance)
    {
        var octaves = Math.Log2(distance * TypicalBpm / 60 / StepsPerSecond);
        return BeatCost + UnusualTempoCost * (float)Math.Pow(octaves, 2);
    }

    /// <summary>
    /// Collects the beats from the last one back to the start of the music. A beginning that is too quiet to contain beats
    /// is filled with evenly spaced ones.
    /// </summary>
    static List<int> TraceBack(int last, int distance, byte[] earlierDistances)
    {
        List<int> beats = [];
        var isHeard = true;
        for (var at = last; at >= 0;)
        {
            beats.Add(at);
            var earlier = isHeard ? earlierDistances[at * DistanceCount + distance] : NoEarlierBeat;
            at -= distance + MinBeatSteps;
            isHeard = earlier != NoEarlierBeat;
            if (isHeard) distance = earlier;
        }
        beats.Reverse();
        return beats;
    }

    /// <summary>
    /// Returns for each step how much bass, middle and treble rise above what was heard just before; 1 on average. The bass
    /// counts as much as all three together: it plays on the beat, while the others may be louder between beats.
    /// </summary>
    static float[] OnsetStrengths(Sound sound)
    {
        const double decayPerStep = 0.05;
        var step = sound.Rate / StepsPerSecond;
        var onsets = new double[sound.Frames / step];
        var bass = new double[onsets.Length];
        var weights = Array.ConvertAll(edges, edge => 1 - Math.Exp(-Math.Tau * edge / sound.Rate));
        var below = new double[edges.Length];
        var power = new double[edges.Length + 1];
        var heard = new double[edges.Length + 1];
        for (var i = 0; i < onsets.Length; i++)
        {
            Array.Clear(power);
            for (var frame = i * step; frame < (i + 1) * step; frame++)
            {
                double sample = sound.Samples[frame * sound.Channels] / Sound.FullScale;
                var lower = 0.0;
                for (var band = 0; band < power.Length; band++)
                {
                    if (band < edges.Length) below[band] += (sample - below[band]) * weights[band];
                    var upTo = band < edges.Length ? below[band] : sample;
                    power[band] += (upTo - lower) * (upTo - lower) / step;
                    lower = upTo;
                }
            }
            for (var band = 0; band < power.Length; band++)
            {
                var loudness = Math.Log(1 + 10_000 * power[band]);
                var jump = Math.Max(0, loudness - heard[band]);
                onsets[i] += jump;
                if (band == 0) bass[i] = jump;
                heard[band] = Math.Max(loudness, heard[band] - decayPerStep);
            }
        }
        var average = onsets.Average();
        var averageBass = bass.Average();
        return [.. onsets.Zip(bass, (all, low) => (float)(Relative(all, average) + Relative(low, averageBass)) / 2)];

        static double Relative(double value, double average) => average > 0 ? value / average : 0;
    }
}
