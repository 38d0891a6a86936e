/*
 * Makes drum sounds from sines with a falling pitch and from filtered noise. A method sets up the
 * filters and phase of one note and returns a function that advances them by one sample per call,
 * so a wave can't be shared or rewound. No drum reads the length of its tone: the sound fades by
 * itself, and Track cuts it off at the length plus the tail given here.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Drums. Those with a pitch are tuned to the frequency of the tone.</summary>
static class Drums
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["kick"] = new(1, 0.32, Kick),
        ["snare"] = new(1, 0.25, Snare),
        ["clap"] = new(1, 0.25, Clap),
        ["hat"] = new(1, 0.11, tone => Hiss(tone, 5200, 10500, 0.018)),
        ["open"] = new(1, 0.42, tone => Hiss(tone, 5200, 10500, 0.07)),
        ["crash"] = new(1, 1.8, tone => Hiss(tone, 3600, 9500, 0.42)),
        ["shaker"] = new(1, 0.12, Shaker),
        ["tom"] = new(1, 0.3, Tom),
        ["hand"] = new(1, 0.3, Hand),
        ["slap"] = new(1, 0.15, Slap),
        ["wood"] = new(1, 0.12, Wood),
    };

    static Wave Kick(Tone tone)
    {
        var phase = 0.0;
        return t =>
        {
            // The pitch changes all the time, so it is summed up sample by sample; multiplying the
            // current frequency by t would bend the pitch wrongly. A 40 Hz kick starts at 190 Hz.
            phase += 2 * PI * (tone.Hertz + 150 * Exp(-t / 0.022)) / Stereo.Rate;
            return Sin(phase) * Fall(t, 0.11) * 1.15 + 0.25 * tone.Noise() * Exp(-t / 0.003);
        };
    }

    static Wave Snare(Tone tone)
    {
        Filter high = Filter.High(900), band = Filter.Band(2100, 0.6);
        var phase = 0.0;
        return t =>
        {
            phase += 2 * PI * (tone.Hertz + 90 * Exp(-t / 0.012)) / Stereo.Rate;
            // Drawn once, so that both filters work on the same noise.
            var noise = tone.Noise();
            return 0.5 * Sin(phase) * Fall(t, 0.055) + (0.35 * high.Run(noise) + 0.5 * band.Run(noise)) * Fall(t, 0.06);
        };
    }

    /// <summary>Three claps, 8 ms apart.</summary>
    static Wave Clap(Tone tone)
    {
        var band = Filter.Band(1500, 1.1);
        // The remainder takes the sign of -t, so the exponent stays at or below zero: at 10 ms it
        // is -2 ms / 3 ms, which gives 0.51. From 24 ms on, a single longer fade starts again at
        // 1.
        return t => 1.5 * band.Run(tone.Noise()) * (t < 0.024 ? Exp(-t % 0.008 / 0.003) : Exp(-(t - 0.024) / 0.05));
    }

    static Wave Shaker(Tone tone)
    {
        var hiss = Hiss(tone, 4000, 9000, 0.022);
        return t => hiss(t) * Min(1, t / 0.006);
    }

    static Wave Tom(Tone tone)
    {
        var phase = 0.0;
        return t =>
        {
            phase += 2 * PI * tone.Hertz * (1 + 0.7 * Exp(-t / 0.03)) / Stereo.Rate;
            return Sin(phase) * Fall(t, 0.09, 0.001);
        };
    }

    static Wave Hand(Tone tone)
    {
        var skin = Filter.Band(1200, 1);
        var phase = 0.0;
        return t =>
        {
            phase += 2 * PI * tone.Hertz * (1 + 0.25 * Exp(-t / 0.012)) / Stereo.Rate;
            // The phase is never wrapped at a full turn, because 1.59 * phase would jump there and
            // click.
            return (Sin(phase) + 0.3 * Sin(1.59 * phase)) * Fall(t, 0.075) + 0.9 * skin.Run(tone.Noise()) * Fall(t, 0.006);
        };
    }

    static Wave Slap(Tone tone)
    {
        var skin = Filter.Band(2300, 1.2);
        return t => 0.4 * Sin(2 * PI * tone.Hertz * 1.6 * t) * Fall(t, 0.02) + 1.6 * skin.Run(tone.Noise()) * Fall(t, 0.018);
    }

    static Wave Wood(Tone tone) =>
        t => (Sin(2 * PI * tone.Hertz * t) + 0.5 * Sin(2 * PI * 1.51 * tone.Hertz * t)) * Fall(t, 0.018);

    static Wave Hiss(Tone tone, double from, double to, double seconds)
    {
        // Two equal high-pass filters in a row cut the lows more steeply than one.
        Filter once = Filter.High(from), twice = Filter.High(from), top = Filter.Low(to);
        return t => top.Run(twice.Run(once.Run(tone.Noise()))) * Fall(t, seconds, 0.0005);
    }
}
