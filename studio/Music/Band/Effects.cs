/*
 * Makes effects mostly from noise or sawtooth waves sent through filters. As with the drums, a
 * method prepares the state of one note and its returned function must run in sample order. Riser,
 * puff and croak stretch their course over the length of the tone, while burst fades at its own
 * pace.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;
using static Hitline.Studio.Music.Sound.Envelope;

namespace Hitline.Studio.Music.Band;

/// <summary>Sound effects, such as splashes, croaks and cheers.</summary>
static class Effects
{
    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["riser"] = new(1, 0, Riser),
        ["puff"] = new(1, 0.1, Puff),
        ["burst"] = new(1, 0.6, Burst),
        ["croak"] = new(1, 0.05, Croak),
        ["cheer"] = new(1, 0.8, Cheer),
    };

    /// <summary>Noise that rises in pitch and volume and leads into the next section.</summary>
    static Wave Riser(Tone tone)
    {
        var band = Filter.Band(900, 0.9);
        var sample = 0;
        return t =>
        {
            // Retunes once in 256 samples, which saves computing a filter for each one. The centre
            // climbs from 900 to 6300 Hz, passing about 2381 Hz halfway.
            if (sample++ % 256 == 0) band.Retune(Filter.Band(900 * Pow(7, t / tone.Length), 0.9));
            return band.Run(tone.Noise()) * Pow(t / tone.Length, 2) * Min(1, (tone.Length - t) / 0.01);
        };
    }

    static Wave Puff(Tone tone)
    {
        var band = Filter.Band(tone.Hertz, 1.2);
        // Half a sine wave: loudest in the middle of the note and, thanks to the clamp, silent in
        // the tail. The tone's frequency only sets the centre of the noise band.
        return t => 2 * band.Run(tone.Noise()) * Sin(PI * Clamp(t / tone.Length, 0, 1));
    }

    static Wave Burst(Tone tone)
    {
        var low = Filter.Low(tone.Hertz);
        return t => 2 * low.Run(tone.Noise()) * Fall(t, 0.09);
    }

    static Wave Croak(Tone tone)
    {
        var f = tone.Hertz;
        var throat = new Saw(0);
        Filter low = Filter.Band(f * 5, 4), high = Filter.Band(f * 11, 4);
        return t =>
        {
            // The pitch rises by 15% over the note, while the volume flutters between 0.1 and 1,
            // 38 times a second.
            var x = throat.Next(f * (1 + 0.15 * t / tone.Length)) * (0.55 + 0.45 * Sin(2 * PI * 38 * t));
            return 3 * (low.Run(x) + 0.6 * high.Run(x)) * Hold(t, tone.Length, 0.006, 0.04);
        };
    }

    /// <summary>A small cheering crowd. Each person has a different pitch, vowel and reaction time.</summary>
    static Wave Cheer(Tone tone)
    {
        const int People = 14;
        double[] hertz = new double[People], late = new double[People];
        var mouths = new Filter[People];
        var throats = new Saw[People];
        for (var i = 0; i < People; i++)
        {
            // The order of these draws is part of the sound: the noise comes from the same random
            // source, so an added or moved draw changes the whole cheer. Pitches reach up to
            // 2^1.6, about three times the tone's.
            hertz[i] = tone.Hertz * Pow(2, tone.Random.NextDouble() * 1.6);
            late[i] = tone.Random.NextDouble() * 0.35;
            mouths[i] = Filter.Band(900 + 500 * tone.Random.NextDouble(), 2.5);
        }
        var air = Filter.Band(1800, 0.6);
        return t =>
        {
            var sum = 0.5 * air.Run(tone.Noise());
            for (var i = 0; i < People; i++)
            {
                var age = Max(0, t - late[i]);
                // The voice climbs to 1.25 times its pitch after about 0.52 s, then sinks and
                // stays at about 1.17 from 0.8 s on.
                var pitch = hertz[i] * (1 + 0.25 * Sin(Min(2.4, 3 * age)));
                sum += mouths[i].Run(throats[i].Next(pitch)) * Smooth(age / 0.15) * 0.5;
            }
            return sum * Hold(t, tone.Length, 0.08, 0.8);
        };
    }
}
