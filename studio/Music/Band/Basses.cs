/*
 * Makes the waves of two electric basses, which Track plays by name through Instrument. Both add a
 * sine to sawtooth waves smoothed in two steps, once and twice, and bend the sum with Tanh. Those
 * variables live on between calls, so a wave serves one note, sample after sample.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Electric basses. The double bass, "upright", is among the plucked instruments.</summary>
static class Basses
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["round"] = new(1.1, 0.03, Round),
        ["growl"] = new(0.8, 0.04, Growl),
    };

    static Wave Round(Tone tone)
    {
        double f = tone.Hertz, once = 0, twice = 0;
        var saw = new Saw(0.3);
        return t =>
        {
            // The cutoff falls from 1160 Hz at the start towards 260 Hz; after 0.07 s it is about
            // 591 Hz.
            var cut = 260 + 900 * Exp(-t / 0.07);
            var open = 1 - Exp(-2 * PI * cut / Stereo.Rate);
            once += open * (saw.Next(f) - once);
            twice += open * (once - twice);
            var body = Tanh(1.5 * (0.75 * Sin(2 * PI * f * t) + 0.55 * twice));
            return body * 0.62 * (0.75 + 0.25 * Exp(-t / 0.12)) * Hold(t, tone.Length, 0.003, 0.03);
        };
    }

    static Wave Growl(Tone tone)
    {
        double f = tone.Hertz, once = 0, twice = 0;
        Saw low = new(0.3), high = new(0.8);
        return t =>
        {
            // Swings between 300 and 800 Hz three times a second, starting at the low end.
            var cut = 300 + 500 * (0.5 - 0.5 * Cos(2 * PI * 3 * t));
            var open = 1 - Exp(-2 * PI * cut / Stereo.Rate);
            once += open * (low.Next(f * 1.008) + high.Next(f * 1.992) - once);
            twice += open * (once - twice);
            return Tanh(1.4 * (0.8 * Sin(2 * PI * f * t) + 0.5 * twice)) * 0.62 * Hold(t, tone.Length, 0.003, 0.04);
        };
    }
}
