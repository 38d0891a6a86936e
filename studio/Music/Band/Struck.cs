/*
 * Makes plucked and struck sounds in two ways. Kalimba, marimba, bell, pluck and electric piano
 * compute sines directly from the time, with overtones or modulation that die away sooner than the
 * note. Guitar, twang and upright build on String, which fills a loop with noise and feeds it back
 * on itself, so it must be called once per sample, in order.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Plucked and struck instruments, whose notes fade by themselves.</summary>
static class Struck
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["kalimba"] = new(0.57, 1.2, Kalimba),
        ["marimba"] = new(0.84, 0.8, Marimba),
        ["bell"] = new(0.58, 1.4, Bell),
        ["pluck"] = new(1, 0.5, Pluck),
        ["epiano"] = new(0.6, 0.3, ElectricPiano),
        ["guitar"] = new(1.26, 0.25, tone => String(tone, ring: 1.6, dull: 0.42, bright: 2600)),
        ["twang"] = new(1.33, 0.25, Twang),
        ["upright"] = new(0.93, 0.12, Upright),
    };

    static Wave Kalimba(Tone tone)
    {
        // High notes fade sooner: 0.42 s at 440 Hz, but 0.21 s at 1760 Hz.
        double f = tone.Hertz, ring = 0.42 * Sqrt(440 / f);
        var knock = Filter.Band(700, 1.5);
        return t => (Sine(f, t) + 0.12 * Sine(2 * f, t) * Exp(-t / 0.15)) * Fall(t, ring, 0.0015)
            + 0.16 * Sine(2.7 * f, t) * Fall(t, 0.05)
            + 0.5 * knock.Run(tone.Noise()) * Fall(t, 0.006);
    }

    static Wave Marimba(Tone tone)
    {
        double f = tone.Hertz, ring = 0.22 * Pow(330 / f, 0.6);
        return t => Sine(f, t) * Fall(t, ring, 0.001)
            + 0.38 * Sine(3.93 * f, t) * Fall(t, ring * 0.22)
            + 0.14 * Sine(9.4 * f, t) * Fall(t, 0.012);
    }

    static Wave Bell(Tone tone)
    {
        var f = tone.Hertz;
        return t => (Sine(f, t) + 0.5 * Sine(2.76 * f, t) * Exp(-t / 0.2) + 0.25 * Sine(5.4 * f, t) * Exp(-t / 0.08))
            * Fall(t, 0.4);
    }

    static Wave Pluck(Tone tone)
    {
        var f = tone.Hertz;
        // The second sine shifts the phase of the first. As the shift dies away, the bright attack
        // turns into a plain sine.
        return t => Sin(2 * PI * f * t + 1.6 * Exp(-t / 0.05) * Sine(2 * f, t)) * Fall(t, 0.11, 0.002);
    }

    static Wave ElectricPiano(Tone tone)
    {
        var f = tone.Hertz;
        return t =>
        {
            var fork = Sin(2 * PI * f * t + 0.9 * Exp(-t / 0.35) * Sine(f, t));
            var strike = 0.10 * Sine(14 * f, t) * Exp(-t / 0.03);
            return (fork + strike) * Exp(-t / 0.9) * Hold(t, tone.Length, 0.002, 0.2);
        };
    }

    static Wave Twang(Tone tone)
    {
        var steel = String(tone, ring: 2.2, dull: 0.2, bright: 6500);
        return t => Tanh(2.6 * steel(t)) * 0.55 * (1 - 0.25 * (0.5 + 0.5 * Sine(6.5, t)));
    }

    static Wave Upright(Tone tone)
    {
        var gut = String(tone, ring: 1.1, dull: 0.5, bright: 900);
        // Hold ends only the added sine; the string already fades out inside String.
        return t => 0.7 * gut(t) + 0.55 * Sine(tone.Hertz, t) * Fall(t, 0.4, 0.004) * Hold(t, tone.Length, 0.001, 0.1);
    }

    static double Sine(double hertz, double t) => Sin(2 * PI * hertz * t);

    /// <summary>
    /// A plucked string (Karplus-Strong synthesis): a burst of noise circulates in a loop as long as one wave and loses its
    /// highs.
    /// </summary>
    static Wave String(Tone tone, double ring, double dull, double bright)
    {
        // Averaging neighbouring samples delays the loop by about dull samples, so that much is
        // taken off the length of the wave.
        var wave = Stereo.Rate / tone.Hertz - dull;
        // Leaves a rest from 0.2 up to 1.2 samples for the tuning step, so tune stays between
        // about -0.09 and 0.67. A wave of 100.5 gives size 100 and rest 0.5; one of 100.1 gives 99
        // and 1.1.
        var size = (int)Floor(wave - 0.2);
        var rest = wave - size;
        var pick = Max(1, size / 6);
        // The loss per round. At 220 Hz and a ring of 1.6 s there are 352 rounds, each keeping
        // about 0.98, which leaves a thousandth at the end.
        var keep = Pow(10, -3 / (tone.Hertz * ring * Pow(220 / tone.Hertz, 0.3)));
        var tune = (1 - rest) / (1 + rest);

        var soft = Filter.Low(Min(bright, tone.Hertz * 14));
        var burst = new double[size];
        for (var i = 0; i < size; i++) burst[i] = soft.Run(tone.Noise());
        var loop = new double[size];
        // Subtracting a copy shifted by a sixth of the loop weakens every sixth overtone, as
        // plucking a string at a sixth of its length does.
        for (var i = 0; i < size; i++) loop[i] = burst[i] - 0.8 * burst[(i + size - pick) % size];
        var mean = loop.Average();
        var spread = Sqrt(loop.Sum(v => (v - mean) * (v - mean)) / size) + 1e-9;
        // A constant offset would circulate too, as averaging doesn't remove it. Dividing by the
        // spread makes notes equally strong whatever noise was drawn.
        for (var i = 0; i < size; i++) loop[i] = (loop[i] - mean) / spread * 0.5;

        var at = 0;
        double last = 0, tunedFrom = 0, tuned = 0;

        return t =>
        {
            var x = loop[at];
            var damped = keep * ((1 - dull) * x + dull * last);
            // Must come after damped, which still needs the sample before this one.
            last = x;
            tuned = tune * (damped - tuned) + tunedFrom; // delays by the remaining fraction of a sample
            tunedFrom = damped;
            loop[at] = tuned;
            if (++at == size) at = 0;
            return x * Min(1, t / 0.001) * Clamp(1 - (t - tone.Length) / 0.12, 0, 1);
        };
    }
}
