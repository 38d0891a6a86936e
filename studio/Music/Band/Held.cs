/*
 * Makes sustained sounds by adding sawtooth or sine waves, often filtered, under an envelope that
 * follows the length of the note. Phases, saws and the smoothing variables once and twice carry
 * over from sample to sample, so each call of a method makes a wave for a single note. Pitch bends
 * and vibrato are worked out anew for each sample and go into the saws or a running phase.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Instruments with sustained notes.</summary>
static class Held
{
    /// <summary>
    /// A tail here is at least as long as the last number its wave passes to Hold. Track renders
    /// nothing beyond the tail, so raise both together.
    /// </summary>
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["accordion"] = new(0.55, 0.05, Accordion),
        ["reed"] = new(0.89, 0.15, Reed),
        ["whistle"] = new(0.48, 0.07, Whistle),
        ["organ"] = new(0.72, 0.05, Organ),
        ["horn"] = new(0.85, 0.12, Horn),
        ["pulse"] = new(0.97, 0.08, Pulse),
        ["saw"] = new(
            0.77, 0.12,
            tone => Saws(tone, 0.003, cut: t => 700 + 3200 * Exp(-t / 0.06), shape: t => 0.25 + 0.75 * Exp(-t / 0.11)),
            Wide: true),
        ["pad"] = new(0.45, 0.15, tone => Saws(tone, 0.06, _ => 1100, _ => 1), Wide: true),
    };

    static Wave Accordion(Tone tone)
    {
        var f = tone.Hertz;
        Saw sharp = new(0.1), edge = new(0.6), flat = new(0.3), high = new(0.8);
        Filter low = Filter.Low(3400), nose = Filter.Peak(1300, 0.9, 5);
        return t =>
        {
            // Two saws of the same pitch are subtracted, which hollows the tone, and a third is
            // tuned a little lower. At 440 Hz they run at 441.54 and 438.46 Hz and beat about
            // three times a second.
            var reeds = sharp.Next(f * 1.0035) - 0.8 * edge.Next(f * 1.0035)
                + 1.7 * flat.Next(f * 0.9965) + 0.35 * high.Next(f * 2);
            return nose.Run(low.Run(reeds)) * 0.45 * Hold(t, tone.Length, 0.014, 0.05) * (0.85 + 0.15 * Smooth(t / 0.25));
        };
    }

    static Wave Reed(Tone tone)
    {
        Saw sharp = new(0.2), flat = new(0.7);
        var low = Filter.Low(1500);
        return t => low.Run(sharp.Next(tone.Hertz * 1.002) + flat.Next(tone.Hertz * 0.998)) * 0.5
            * Hold(t, tone.Length, 0.07, 0.15);
    }

    /// <summary>Organ pipes from an octave below the note to three octaves above, through a rotating speaker.</summary>
    static Wave Organ(Tone tone)
    {
        (double Pipe, double Level)[] pipes = [(0.5, 0.7), (1, 1), (1.5, 0.6), (2, 0.45), (3, 0.25), (4, 0.15), (8, 0.08)];
        var phase = 0.0;
        return t =>
        {
            // One rotation drives both the pitch, by 0.3% up and down, and the volume, between 0.7
            // and 1, so the two stay in step.
            double turn = Sin(2 * PI * 6.4 * t), sum = 0;
            phase += 2 * PI * tone.Hertz * (1 + 0.003 * turn) / Stereo.Rate;
            // The phase must keep growing: wrapped at a full turn, the pipes at 0.5 and 1.5 would
            // flip their sign there.
            foreach (var (pipe, level) in pipes) sum += level * Sin(pipe * phase);
            // The levels add up to 3.23, so Tanh is what keeps loud peaks within -1 and 1.
            return Tanh(1.2 * sum) * (0.85 + 0.15 * turn) * Hold(t, tone.Length, 0.004, 0.04);
        };
    }

    /// <summary>Brass: the louder it is blown, the brighter it sounds.</summary>
    static Wave Horn(Tone tone)
    {
        Saw one = new(0), other = new(0.4);
        double once = 0, twice = 0;
        return t =>
        {
            // Swells within a few hundredths of a second, then settles at 0.75. It sets both the
            // volume and, squared, the filter's cutoff, which settles at 250 + 3200 * 0.5625 =
            // 2050 Hz.
            var blown = (1 - Exp(-t / 0.018)) * (0.75 + 0.25 * Exp(-t / 0.15));
            var vibrato = 0.003 * Sin(2 * PI * 5 * t) * Smooth((t - 0.25) / 0.3);
            // The note starts 2% flat and slides up to its pitch.
            var bend = 1 - 0.02 * Exp(-t / 0.02) + vibrato;
            var open = 1 - Exp(-2 * PI * (250 + 3200 * blown * blown) / Stereo.Rate);
            once += open * (one.Next(tone.Hertz * bend) + 0.4 * other.Next(tone.Hertz * bend * 1.003) - once);
            twice += open * (once - twice);
            return twice * blown * Hold(t, tone.Length, 0.008, 0.08);
        };
    }

    static Wave Whistle(Tone tone)
    {
        var air = Filter.Band(tone.Hertz * 2, 2);
        var phase = 0.0;
        return t =>
        {
            // In semitones: the note starts 0.7 below its pitch, a factor of about 0.96, and
            // vibrato grows in between 0.2 and 0.4 s.
            var bend = -0.7 * Exp(-t / 0.015) + 0.22 * Sin(2 * PI * 5.3 * t) * Clamp((t - 0.2) / 0.2, 0, 1);
            phase += 2 * PI * tone.Hertz * Pow(2, bend / 12) / Stereo.Rate;
            var breath = 0.35 * air.Run(tone.Noise()) * (0.3 + Exp(-t / 0.02));
            return (Sin(phase) + 0.16 * Sin(2 * phase) + 0.07 * Sin(3 * phase) + breath) * Hold(t, tone.Length, 0.010, 0.07);
        };
    }

    static Wave Pulse(Tone tone)
    {
        Saw up = new(0), down = new(0.25);
        double once = 0, twice = 0;
        return t =>
        {
            var vibrato = 0.25 * Clamp((t - 0.15) / 0.2, 0, 1) * Sin(2 * PI * 5.6 * t);
            var bend = tone.Hertz * Pow(2, (-Exp(-t / 0.014) + vibrato) / 12);
            // Both saws must advance at the same pitch in each sample: their difference is a pulse
            // wave whose width stays fixed only while they keep their distance.
            once += 0.45 * ((up.Next(bend) - down.Next(bend)) * 0.5 - once);
            twice += 0.45 * (once - twice);
            return twice * Hold(t, tone.Length, 0.004, 0.08) * (0.7 + 0.3 * Exp(-t / 0.15));
        };
    }

    /// <summary>A sawtooth wave through a moving low-pass filter.</summary>
    static Wave Saws(Tone tone, double attack, Func<double, double> cut, Func<double, double> shape)
    {
        // The random start differs between the copies of a wide instrument, since Track puts the
        // detuned key into the seed.
        var saw = new Saw(tone.Random.NextDouble());
        double once = 0, twice = 0;
        return t =>
        {
            var open = 1 - Exp(-2 * PI * cut(t) / Stereo.Rate);
            once += open * (saw.Next(tone.Hertz) - once);
            twice += open * (once - twice);
            return twice * Hold(t, tone.Length, attack, 0.12) * shape(t);
        };
    }
}
