using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Instruments whose notes are plucked or struck and die away.</summary>
static class Struck
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["kalimba"] = new(.57, 1.2, Kalimba),
        ["marimba"] = new(.84, .8, Marimba),
        ["bell"] = new(.58, 1.4, Bell),
        ["pluck"] = new(1, .5, Pluck),
        ["epiano"] = new(.6, .3, ElectricPiano),
        ["guitar"] = new(1.26, .25, tone => String(tone, ring: 1.6, dull: .42, bright: 2600)),
        ["twang"] = new(1.33, .25, Twang),
        ["upright"] = new(.93, .12, Upright),
    };

    static Wave Kalimba(Tone tone)
    {
        double f = tone.Hertz, ring = .42 * Sqrt(440 / f);
        var knock = Filter.Band(700, 1.5);
        return t => (Sine(f, t) + .12 * Sine(2 * f, t) * Exp(-t / .15)) * Fall(t, ring, .0015)
            + .16 * Sine(2.7 * f, t) * Fall(t, .05)
            + .5 * knock.Run(tone.Noise()) * Fall(t, .006);
    }

    static Wave Marimba(Tone tone)
    {
        double f = tone.Hertz, ring = .22 * Pow(330 / f, .6);
        return t => Sine(f, t) * Fall(t, ring, .001) + .38 * Sine(3.93 * f, t) * Fall(t, ring * .22) + .14 * Sine(9.4 * f, t) * Fall(t, .012);
    }

    static Wave Bell(Tone tone)
    {
        double f = tone.Hertz;
        return t => (Sine(f, t) + .5 * Sine(2.76 * f, t) * Exp(-t / .2) + .25 * Sine(5.4 * f, t) * Exp(-t / .08)) * Fall(t, .4);
    }

    static Wave Pluck(Tone tone)
    {
        double f = tone.Hertz;
        return t => Sin(2 * PI * f * t + 1.6 * Exp(-t / .05) * Sine(2 * f, t)) * Fall(t, .11, .002);
    }

    static Wave ElectricPiano(Tone tone)
    {
        double f = tone.Hertz;
        return t => (Sin(2 * PI * f * t + .9 * Exp(-t / .35) * Sine(f, t)) + .10 * Sine(14 * f, t) * Exp(-t / .03)) * Exp(-t / .9) * Hold(t, tone.Length, .002, .2);
    }

    static Wave Twang(Tone tone)
    {
        var steel = String(tone, ring: 2.2, dull: .2, bright: 6500);
        return t => Tanh(2.6 * steel(t)) * .55 * (1 - .25 * (.5 + .5 * Sine(6.5, t)));
    }

    static Wave Upright(Tone tone)
    {
        var gut = String(tone, ring: 1.1, dull: .5, bright: 900);
        return t => .7 * gut(t) + .55 * Sine(tone.Hertz, t) * Fall(t, .4, .004) * Hold(t, tone.Length, .001, .1);
    }

    static double Sine(double hertz, double t) => Sin(2 * PI * hertz * t);

    /// <summary>A string: a burst of noise runs round a loop as long as one wave and grows dull.</summary>
    static Wave String(Tone tone, double ring, double dull, double bright)
    {
        double wave = Stereo.Rate / tone.Hertz - dull, rest = wave - Floor(wave - .2);
        int size = (int)Floor(wave - .2), at = 0, pick = Max(1, size / 6);
        double keep = Pow(10, -3 / (tone.Hertz * ring * Pow(220 / tone.Hertz, .3)));
        double tune = (1 - rest) / (1 + rest), last = 0, tunedFrom = 0, tuned = 0;

        var soft = Filter.Low(Min(bright, tone.Hertz * 14));
        var burst = new double[size];
        for (int i = 0; i < size; i++) burst[i] = soft.Run(tone.Noise());
        var loop = new double[size];
        for (int i = 0; i < size; i++) loop[i] = burst[i] - .8 * burst[(i + size - pick) % size];
        double mean = loop.Average(), spread = Sqrt(loop.Sum(v => (v - mean) * (v - mean)) / size) + 1e-9;
        for (int i = 0; i < size; i++) loop[i] = (loop[i] - mean) / spread * .5;

        return t =>
        {
            double x = loop[at], damped = keep * ((1 - dull) * x + dull * last);
            last = x;
            tuned = tune * (damped - tuned) + tunedFrom; // the part of a sample that the loop's whole length can't hold
            tunedFrom = damped;
            loop[at] = tuned;
            if (++at == size) at = 0;
            return x * Min(1, t / .001) * Clamp(1 - (t - tone.Length) / .12, 0, 1);
        };
    }
}
