using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Instruments that hold their notes.</summary>
static class Held
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["accordion"] = new(.55, .05, Accordion),
        ["reed"] = new(.89, .15, Reed),
        ["whistle"] = new(.48, .07, Whistle),
        ["organ"] = new(.72, .05, Organ),
        ["horn"] = new(.85, .12, Horn),
        ["pulse"] = new(.97, .08, Pulse),
        ["saw"] = new(.77, .12, tone => Saws(tone, .003, t => 700 + 3200 * Exp(-t / .06), t => .25 + .75 * Exp(-t / .11)), Wide: true),
        ["pad"] = new(.45, .15, tone => Saws(tone, .06, _ => 1100, _ => 1), Wide: true),
    };

    static Wave Accordion(Tone tone)
    {
        double f = tone.Hertz;
        Saw sharp = new(.1), edge = new(.6), flat = new(.3), high = new(.8);
        Filter low = Filter.Low(3400), nose = Filter.Peak(1300, .9, 5);
        return t => nose.Run(low.Run(sharp.Next(f * 1.0035) - .8 * edge.Next(f * 1.0035) + 1.7 * flat.Next(f * .9965) + .35 * high.Next(f * 2)))
            * .45 * Hold(t, tone.Length, .014, .05) * (.85 + .15 * Smooth(t / .25));
    }

    static Wave Reed(Tone tone)
    {
        Saw sharp = new(.2), flat = new(.7);
        var low = Filter.Low(1500);
        return t => low.Run(sharp.Next(tone.Hertz * 1.002) + flat.Next(tone.Hertz * .998)) * .5 * Hold(t, tone.Length, .07, .15);
    }

    /// <summary>Pipes an octave below to three octaves above, before a loudspeaker that turns.</summary>
    static Wave Organ(Tone tone)
    {
        (double Pipe, double Level)[] pipes = [(.5, .7), (1, 1), (1.5, .6), (2, .45), (3, .25), (4, .15), (8, .08)];
        double phase = 0;
        return t =>
        {
            double turn = Sin(2 * PI * 6.4 * t), sum = 0;
            phase += 2 * PI * tone.Hertz * (1 + .003 * turn) / Stereo.Rate;
            foreach (var (pipe, level) in pipes) sum += level * Sin(pipe * phase);
            return Tanh(1.2 * sum) * (.85 + .15 * turn) * Hold(t, tone.Length, .004, .04);
        };
    }

    /// <summary>Brass: the louder it is blown, the brighter it sounds.</summary>
    static Wave Horn(Tone tone)
    {
        Saw one = new(0), other = new(.4);
        double once = 0, twice = 0;
        return t =>
        {
            double blown = (1 - Exp(-t / .018)) * (.75 + .25 * Exp(-t / .15)), bend = 1 - .02 * Exp(-t / .02) + .003 * Sin(2 * PI * 5 * t) * Smooth((t - .25) / .3);
            double open = 1 - Exp(-2 * PI * (250 + 3200 * blown * blown) / Stereo.Rate);
            once += open * (one.Next(tone.Hertz * bend) + .4 * other.Next(tone.Hertz * bend * 1.003) - once);
            twice += open * (once - twice);
            return twice * blown * Hold(t, tone.Length, .008, .08);
        };
    }

    static Wave Whistle(Tone tone)
    {
        var air = Filter.Band(tone.Hertz * 2, 2);
        double phase = 0;
        return t =>
        {
            double bend = -.7 * Exp(-t / .015) + .22 * Sin(2 * PI * 5.3 * t) * Clamp((t - .2) / .2, 0, 1);
            phase += 2 * PI * tone.Hertz * Pow(2, bend / 12) / Stereo.Rate;
            double breath = .35 * air.Run(tone.Noise()) * (.3 + Exp(-t / .02));
            return (Sin(phase) + .16 * Sin(2 * phase) + .07 * Sin(3 * phase) + breath) * Hold(t, tone.Length, .010, .07);
        };
    }

    static Wave Pulse(Tone tone)
    {
        Saw up = new(0), down = new(.25);
        double once = 0, twice = 0;
        return t =>
        {
            double bend = tone.Hertz * Pow(2, (-Exp(-t / .014) + .25 * Clamp((t - .15) / .2, 0, 1) * Sin(2 * PI * 5.6 * t)) / 12);
            once += .45 * ((up.Next(bend) - down.Next(bend)) * .5 - once);
            twice += .45 * (once - twice);
            return twice * Hold(t, tone.Length, .004, .08) * (.7 + .3 * Exp(-t / .15));
        };
    }

    /// <summary>A saw behind a low filter that moves.</summary>
    static Wave Saws(Tone tone, double attack, Func<double, double> cut, Func<double, double> shape)
    {
        var saw = new Saw(tone.Random.NextDouble());
        double once = 0, twice = 0;
        return t =>
        {
            double open = 1 - Exp(-2 * PI * cut(t) / Stereo.Rate);
            once += open * (saw.Next(tone.Hertz) - once);
            twice += open * (once - twice);
            return twice * Hold(t, tone.Length, attack, .12) * shape(t);
        };
    }
}
