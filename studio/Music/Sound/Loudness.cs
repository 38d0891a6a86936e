using static System.Math;

namespace Hitline.Studio.Music.Sound;

/// <summary>Measures loudness and peaks the way broadcasters do.</summary>
public static class Loudness
{
    const double Silence = -70;

    /// <summary>Returns the loudness of several tracks played together, in LUFS, without their quiet passages.</summary>
    public static double Of(params Stereo[] tracks)
    {
        double[] left = [], right = [];
        Parallel.Invoke(() => left = Power(tracks, 0), () => right = Power(tracks, 1));
        var power = left.Zip(right, (l, r) => l + r).ToArray();

        var blocks = new List<double>(); // 400 ms each, one every 100 ms
        for (var i = 0; i + 4 < power.Length; i++)
            blocks.Add((power[i] + power[i + 1] + power[i + 2] + power[i + 3]) / 4);
        blocks.RemoveAll(block => Units(block) <= Silence);
        if (blocks.Count == 0) return Silence;
        var gate = Units(blocks.Average()) - 10;
        return Units(blocks.Where(block => Units(block) > gate).Average());
    }

    /// <summary>
    /// Returns the power of the left or right side for every 100 ms, weighted by how well the ear hears each frequency.
    /// </summary>
    static double[] Power(Stereo[] tracks, int side)
    {
        const int Hop = Stereo.Rate / 10;
        var sum = Sum(tracks, side);
        var power = new double[sum.Length / Hop + 1];
        Filter shelf = Filter.Shelf(1500, 4), high = Filter.High(38, 0.5);
        for (var i = 0; i < sum.Length; i++)
        {
            var x = high.Run(shelf.Run(sum[i]));
            power[i / Hop] += x * x / Hop;
        }
        return power;
    }

    static double[] Sum(Stereo[] tracks, int side)
    {
        var sum = new double[tracks[0].Length];
        foreach (var track in tracks)
        {
            var samples = track.Sides[side];
            for (var i = 0; i < sum.Length; i++) sum[i] += samples[i];
        }
        return sum;
    }

    /// <summary>Returns the highest level, even between the samples, in dB compared with full scale.</summary>
    public static double TruePeak(params Stereo[] tracks)
    {
        var peak = 0.0;
        for (var side = 0; side < 2; side++)
        {
            var sum = Sum(tracks, side);
            for (var i = 8; i + 8 < sum.Length; i++)
            {
                peak = Max(peak, Abs(sum[i]));
                if (Abs(sum[i]) < 0.7 * peak && Abs(sum[i + 1]) < 0.7 * peak) continue;
                for (var quarter = 1; quarter < 4; quarter++) peak = Max(peak, Abs(Between(sum, i, quarter / 4.0)));
            }
        }
        return 20 * Log10(peak + 1e-9);
    }

    static double Between(double[] samples, int at, double part)
    {
        var value = 0.0;
        for (var k = -7; k <= 8; k++)
        {
            var x = PI * (part - k);
            value += samples[at + k] * Sin(x) / x * (0.5 + 0.5 * Cos(x / 9));
        }
        return value;
    }

    static double Units(double power) => -0.691 + 10 * Log10(power + 1e-12);
}
