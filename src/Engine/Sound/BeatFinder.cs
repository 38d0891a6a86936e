namespace Hitline.Engine;

/// <summary>
/// Hears the beats of a piece of music: drums and new notes make its loudness jump, and the beats are the row of moments
/// that meets most of these jumps at nearly even distances. The tempo may drift.
/// </summary>
public static class BeatFinder
{
    const int StepsPerSecond = 200, ShortestSeconds = 2;
    const double SlowestBpm = 60, FastestBpm = 200, UsualBpm = 120;

    /// <summary>What an uneven distance costs, against jumps of 1 on average.</summary>
    const double Evenness = 100;

    /// <summary>Where the bass ends, and the middle.</summary>
    static readonly double[] edges = [200, 2000];

    /// <summary>Seconds of all beats, in order; none in silence.</summary>
    /// <param name="sound">All of it is decoded.</param>
    public static List<double> Find(Sound sound)
    {
        if (sound.Length < ShortestSeconds) return [];
        var jumps = Jumps(sound);
        if (!Array.Exists(jumps, jump => jump > 0)) return [];
        var distance = UsualDistance(jumps);

        // Each moment follows the earlier one that makes the best row
        var (worth, before) = (new double[jumps.Length], new int[jumps.Length]);
        for (var i = 0; i < jumps.Length; i++)
        {
            (worth[i], before[i]) = (jumps[i], -1);
            for (var j = Math.Max(0, i - 2 * distance); j <= i - distance / 2; j++)
            {
                var unevenness = Math.Log((i - j) / (double)distance);
                var sum = jumps[i] + worth[j] - Evenness * unevenness * unevenness;
                if (sum > worth[i]) (worth[i], before[i]) = (sum, j);
            }
        }
        List<double> beats = [];
        for (var i = Array.IndexOf(worth, worth.Max()); i >= 0; i = before[i]) beats.Add(i * (sound.Rate / StepsPerSecond) / (double)sound.Rate);
        beats.Reverse();
        return beats;
    }

    /// <summary>Beats a minute, most of the time.</summary>
    public static double BpmOf(List<double> beats)
    {
        var distances = beats.Zip(beats.Skip(1), (one, following) => following - one).Order().ToList();
        return distances.Count == 0 ? 0 : 60 / distances[distances.Count / 2];
    }

    /// <summary>By how much bass, middle and treble rise above what sounded just before, in each step; 1 on average.</summary>
    static double[] Jumps(Sound sound)
    {
        const double fading = 0.05;
        var step = sound.Rate / StepsPerSecond;
        var jumps = new double[sound.Frames / step];
        var shares = Array.ConvertAll(edges, edge => 1 - Math.Exp(-Math.Tau * edge / sound.Rate));
        double[] below = new double[edges.Length], power = new double[edges.Length + 1], heard = new double[edges.Length + 1];
        for (var i = 0; i < jumps.Length; i++)
        {
            Array.Clear(power);
            for (var frame = i * step; frame < (i + 1) * step; frame++)
            {
                double sample = sound.Samples[frame * sound.Channels] / 32768.0, lower = 0;
                for (var band = 0; band < power.Length; band++)
                {
                    var upTo = band == edges.Length ? sample : below[band] += (sample - below[band]) * shares[band];
                    power[band] += (upTo - lower) * (upTo - lower) / step;
                    lower = upTo;
                }
            }
            for (var band = 0; band < power.Length; band++)
            {
                var loudness = Math.Log(1 + 10_000 * power[band]);
                jumps[i] += Math.Max(0, loudness - heard[band]);
                heard[band] = Math.Max(loudness, heard[band] - fading);
            }
        }
        var average = jumps.Average();
        return average > 0 ? Array.ConvertAll(jumps, jump => jump / average) : jumps;
    }

    /// <summary>Steps after which most jumps come again; of several such distances the one that is nearest to a usual tempo.</summary>
    static int UsualDistance(double[] jumps)
    {
        return Enumerable.Range(Steps(FastestBpm), Steps(SlowestBpm) - Steps(FastestBpm)).MaxBy(distance =>
        {
            var (sum, octaves) = (0.0, Math.Log2(distance / (double)Steps(UsualBpm)));
            for (var i = distance; i < jumps.Length; i++) sum += (jumps[i] - 1) * (jumps[i - distance] - 1);
            return sum * Math.Exp(-2 * octaves * octaves);
        });

        static int Steps(double bpm) => (int)(60 * StepsPerSecond / bpm);
    }
}
