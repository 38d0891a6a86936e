using static System.Math;

namespace Hitline.Studio.Music.Sound;

/// <summary>
/// Balances voices and band, then masters both with the same gain curve, so that they still add up to the finished song.
/// </summary>
public static class Master
{
    const double VoicesOverBand = 6.0; // dB, between 300 and 3000 Hz, where words are heard
    const double TargetLoudness = -14; // LUFS; the same for all music, so that no scene is startlingly loud after another
    const double Ceiling = 0.74;
    const int Hop = 2048; // samples over which power is measured

    /// <param name="levels">The score's volume changes: each level in dB applies from its time in seconds on.</param>
    public static void Finish(Stereo band, Stereo voices, (double Time, double Level)[] levels)
    {
        voices.Scale(Stereo.Gain(VoicesOverBand + BandOverVoices(band, voices)));
        LiftWeakNotes(band, voices, around: 16, minOverBand: 6); // phrases
        LiftWeakNotes(band, voices, around: 3, minOverBand: 5); // single notes; lifting them more would remove their accents
        Compress(band, voices);
        ApplyLevels(levels, band, voices);
        for (var pass = 0; pass < 3; pass++)
        {
            var up = Stereo.Gain(TargetLoudness - Loudness.Of(band, voices));
            band.Scale(up);
            voices.Scale(up);
            Limit(band, voices);
        }
    }

    /// <summary>Compresses loud passages.</summary>
    static void Compress(Stereo band, Stereo voices)
    {
        var attack = 1 - Exp(-1 / (0.015 * Stereo.Rate));
        var release = 1 - Exp(-1 / (0.18 * Stereo.Rate));
        var level = 0.0;
        var lift = Stereo.Gain(-15 - Loudness.Of(band, voices));
        for (var i = 0; i < band.Length; i++)
        {
            var x = lift * Max(Abs(band.Left[i] + voices.Left[i]), Abs(band.Right[i] + voices.Right[i]));
            level += (x > level ? attack : release) * (x - level);
            Scale(band, voices, i, (float)(lift * Pow(Max(1, level / 0.25), -0.4)));
        }
    }

    /// <summary>Applies the score's volume changes. The singers follow them a little less than the band.</summary>
    static void ApplyLevels((double Time, double Level)[] levels, Stereo band, Stereo voices)
    {
        const double Ahead = 0.06, Move = 0.03, Singers = 0.8;
        double from = levels[0].Level, to = from, start = 0;
        for (int i = 0, next = 1; i < band.Length; i++)
        {
            var t = i / (double)Stereo.Rate;
            if (next < levels.Length && t >= levels[next].Time - Ahead)
            {
                from = to;
                to = levels[next].Level;
                start = t;
                next++;
            }
            var level = from + (to - from) * Min(1, (t - start) / Move);
            float gain = (float)Stereo.Gain(level), sung = (float)Stereo.Gain(Singers * level);
            band.Left[i] *= gain;
            band.Right[i] *= gain;
            voices.Left[i] *= sung;
            voices.Right[i] *= sung;
        }
    }

    /// <summary>Keeps the sum and each track below the ceiling, looking 3 ms ahead.</summary>
    static void Limit(Stereo band, Stereo voices)
    {
        const int Ahead = 132;
        var length = band.Length;
        var gain = Lowest(RequiredGain(band, voices), Ahead);

        double held = 1, release = 1 - Exp(-1 / (0.08 * Stereo.Rate));
        for (var i = 0; i < length; i++)
        {
            held = Min(gain[i], held + (1 - held) * release);
            gain[i] = held;
        }

        var sum = 0.0; // sum of the gains around a sample; their average makes a smooth curve
        for (var i = -Ahead / 2; i < length; i++)
        {
            sum += i + Ahead / 2 < length ? gain[i + Ahead / 2] : 1;
            if (i - Ahead / 2 - 1 >= 0) sum -= gain[i - Ahead / 2 - 1];
            if (i >= 0) Scale(band, voices, i, (float)(sum / Min(Ahead + 1, i + Ahead / 2 + 1)));
        }
    }

    /// <summary>Returns the gain that each sample needs to stay below the ceiling.</summary>
    static double[] RequiredGain(Stereo band, Stereo voices)
    {
        var need = new double[band.Length];
        for (var i = 0; i < need.Length; i++)
        {
            var peak = 1e-9;
            for (var side = 0; side < 2; side++)
            {
                float[] a = band.Sides[side], b = voices.Sides[side];
                peak = Max(peak, Max(Abs(a[i] + b[i]), Max(Abs(a[i]), Abs(b[i]))));
                if (i < 2 || i + 1 >= need.Length) continue;
                var between = 0.5625 * (a[i] + b[i] + a[i - 1] + b[i - 1]) - 0.0625 * (a[i - 2] + b[i - 2] + a[i + 1] + b[i + 1]);
                peak = Max(peak, Abs(between));
            }
            need[i] = Min(1, Ceiling / peak);
        }
        return need;
    }

    /// <summary>Returns the lowest value within some samples on either side of each sample.</summary>
    static double[] Lowest(double[] values, int around)
    {
        var lowest = new double[values.Length];
        var window = new int[values.Length]; // indices of rising values, so that the first is the lowest
        int first = 0, end = 0;
        for (var i = 0; i < values.Length + around; i++)
        {
            if (i < values.Length)
            {
                while (end > first && values[window[end - 1]] >= values[i]) end--;
                window[end++] = i;
            }
            while (window[first] < i - 2 * around) first++;
            if (i >= around) lowest[i - around] = values[window[first]];
        }
        return lowest;
    }

    static void Scale(Stereo band, Stereo voices, int at, float gain)
    {
        band.Left[at] *= gain;
        band.Right[at] *= gain;
        voices.Left[at] *= gain;
        voices.Right[at] *= gain;
    }

    /// <summary>Raises the singers' volume where the band would cover them.</summary>
    /// <param name="around">Number of measurements on either side over which the change is smoothed.</param>
    static void LiftWeakNotes(Stereo band, Stereo voices, int around, double minOverBand)
    {
        const double MaxLift = 4.0;
        double[] b = MiddlePower(band), v = MiddlePower(voices);
        var sung = 0.05 * v.Max();
        var lift = new double[v.Length];
        for (var i = 0; i < v.Length; i++)
            if (v[i] > sung) lift[i] = Clamp(minOverBand - 10 * Log10(v[i] / (b[i] + 1e-9)), 0, MaxLift);
        var smooth = new double[v.Length + 1];
        for (var i = 0; i < v.Length; i++) smooth[i] = lift[Max(0, i - around)..Min(v.Length, i + around + 1)].Average();
        for (var i = 0; i < voices.Length; i++)
        {
            double position = (double)i / Hop - 0.5, part = position - Floor(position);
            var at = Max(0, (int)Floor(position));
            var gain = (float)Stereo.Gain(smooth[at] + (smooth[at + 1] - smooth[at]) * part);
            voices.Left[i] *= gain;
            voices.Right[i] *= gain;
        }
    }

    /// <summary>
    /// Returns how much louder the band is than the voices, in dB, between 300 and 3000 Hz and while somebody sings.
    /// </summary>
    static double BandOverVoices(Stereo band, Stereo voices)
    {
        double[] b = MiddlePower(band), v = MiddlePower(voices);
        var loudest = v.Max();
        if (loudest < 1e-9) return 0;
        var sung = Enumerable.Range(0, b.Length).Where(i => v[i] > 0.05 * loudest).ToList();
        return 10 * Log10(sung.Sum(i => b[i]) / sung.Sum(i => v[i]));
    }

    static double[] MiddlePower(Stereo sound)
    {
        Filter high = Filter.High(300), low = Filter.Low(3000);
        var power = new double[sound.Length / Hop + 1];
        for (var i = 0; i < sound.Length; i++)
        {
            var y = low.Run(high.Run((sound.Left[i] + sound.Right[i]) / 2));
            power[i / Hop] += y * y;
        }
        return power;
    }
}
