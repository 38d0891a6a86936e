using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;
using static System.Math;

namespace Hitline.Studio.Music.Voices;

/// <summary>Sings by adding up the harmonics of a pitch, each weighted by the resonances of a moving mouth.</summary>
public sealed class Singer
{
    const int FrameLength = 32, Harmonics = 64;
    const double AirHertz = 6500.0;
    static readonly double[] Gains = [1, 0.75, 0.55, 0.38, 0.18, 0.14], Widths = [110, 130, 190, 280, 400, 500];
    static readonly double[] Fixed = [4500, 5700]; // resonances that are the same for all vowels

    /// <summary>Pitch, loudness and shape of the mouth for 32 samples.</summary>
    struct Frame
    {
        public double Hertz, Level, Puff, PuffHertz;
        public double[]? Resonances;
    }

    readonly Voice voice;
    readonly Frame[] frames;
    readonly int length;

    public static Stereo Sing(Voice voice, IEnumerable<Note> part, double seconds)
    {
        var singer = new Singer(voice, (int)(seconds * Stereo.Rate));
        var notes = part.OrderBy(note => note.Start).ToArray();
        var accents = Phrasing.Accents(notes);
        for (var i = 0; i < notes.Length; i++)
        {
            var (before, after) = (notes.ElementAtOrDefault(i - 1), notes.ElementAtOrDefault(i + 1));
            singer.Shape(notes[i], before, after, Stereo.Gain(accents[i]));
        }
        return singer.Sound();
    }

    Singer(Voice voice, int length)
    {
        this.voice = voice;
        this.length = length;
        frames = new Frame[length / FrameLength + 2];
    }

    /// <summary>Fills the frames of one note.</summary>
    void Shape(Note note, Note? before, Note? after, double accent)
    {
        var syllable = Syllable.Read(note.Syllable);
        var consonant = syllable.Consonant;
        var next = after?.Start ?? double.MaxValue;
        var closing = after == null ? 0 : Syllable.Read(after.Syllable).Consonant.Close;

        var end = Max(note.End, Min(next, note.Start + 1.7 * Min(note.Length, 0.1)));
        var joined = next - end < 0.06;
        var release = joined ? 0.022 : 0.060;
        end = Min(end, next - closing * 0.6 - 0.002) - release + (joined ? 0 : 0.02);

        var slides = before != null && note.Start - before.End < 0.12;
        var slide = slides ? Clamp(before!.Key - note.Key, -3, 3) : -voice.Scoop;
        var bend = joined ? 0.3 * Clamp(after!.Key - note.Key, -4, 4) : 0;
        var start = note.Start - LeadSeconds(consonant, note.Key);

        var first = Max(0, (int)((start - consonant.Ahead) * Stereo.Rate / FrameLength));
        for (var i = first; i < frames.Length; i++)
        {
            var t = i * FrameLength / (double)Stereo.Rate - start;
            var left = end - start - t;
            ref var frame = ref frames[i];
            frame.Puff = accent * consonant.Puff(t);
            frame.PuffHertz = consonant.BurstHertz * voice.Size;
            if (t < 0) continue;
            if (left < -release - 0.001)
            {
                frame.Hertz = frames[i - 1].Hertz;
                frame.Resonances = frames[i - 1].Resonances;
                break;
            }
            var vibrato = Sin(2 * PI * voice.VibratoRate * t) * Clamp((t - 0.22) / 0.4, 0, 1);
            var key = note.Key + slide * Exp(-t / 0.013) + bend * Envelope.Smooth(1 - left / 0.05)
                + voice.VibratoDepth * vibrato;
            frame.Hertz = Stereo.Hertz(key);
            if (left < 0 && note.EndsPhrase) frame.Hertz *= Pow(2, -voice.Flip * left / release / 12);
            frame.Resonances = Mouth(syllable, t, note.Length, frame.Hertz);

            var swell = 0.70 + 0.30 * Exp(-t / 0.10) + 0.25 * Envelope.Smooth((t - 0.2) / 0.5);
            var level = accent * Min(1, (t + 0.001) / 0.006) * swell;
            if (note.Length > 0.4) level *= 1 - (note.EndsPhrase ? 0.4 : 0.3) * Envelope.Smooth(1 - left / 0.18);
            level *= 1 - voice.Flutter * (0.5 + 0.5 * vibrato) * Min(1, t / 0.3);
            if (consonant.Burst == 0) level *= 0.8 + 0.2 * Min(1, t / 0.03);
            if (left < 0) level *= Envelope.Smooth(1 + left / release);
            frame.Level = level;
        }
    }

    /// <summary>
    /// Returns how early a note has to start, in seconds, to be heard on time. It is heard once it has a quarter of its volume,
    /// which takes longer for a deep voice.
    /// </summary>
    static double LeadSeconds(Consonant consonant, int key) =>
        (consonant.Burst == 0 ? 0.006 : 0.003) + Max(0, 0.9 / Stereo.Hertz(key) - 0.005);

    /// <summary>
    /// Returns the mouth's resonances at a time in the syllable, as it moves from the consonant to the vowel and on to a second
    /// vowel.
    /// </summary>
    double[] Mouth(Syllable syllable, double t, double length, double hertz)
    {
        var consonant = syllable.Consonant;
        var open = 1 - Exp(-t * voice.Speed / (consonant.Move * 0.4));
        var glide = Envelope.Smooth((t / length - 0.3) / 0.5);
        var resonances = new double[Gains.Length];
        for (var k = 0; k < syllable.Vowel.Length; k++)
        {
            var vowel = syllable.Vowel[k] + (syllable.LastVowel[k] - syllable.Vowel[k]) * glide;
            resonances[k] = voice.Size * (consonant.From[k] + (vowel - consonant.From[k]) * open);
        }
        for (var k = 0; k < Fixed.Length; k++) resonances[syllable.Vowel.Length + k] = voice.Size * Fixed[k];
        resonances[0] = Max(resonances[0], hertz * 1.02);
        return resonances;
    }

    /// <summary>Renders the voice. The weights of the harmonics are interpolated between frames.</summary>
    Stereo Sound()
    {
        var sound = new Stereo(length);
        var random = new Random(3);
        double[] re = new double[Harmonics + 1], im = new double[Harmonics + 1];
        double[] nextRe = new double[Harmonics + 1], nextIm = new double[Harmonics + 1];
        double phase = 0, before = 0, puffHertz = 0;
        Filter breath = Filter.Band(3000 * voice.Size, 1.2), air = Filter.Band(AirHertz, 0.6), puff = air;
        for (var i = 0; (i + 1) * FrameLength <= length; i++)
        {
            ref var frame = ref frames[i];
            if (frame.Level == 0 && before == 0 && frame.Puff == 0)
            {
                Array.Clear(re);
                Array.Clear(im);
                continue;
            }
            if (before == 0) phase = 0; // a note starts at the peak of a wave
            var top = frame.Resonances == null ? 0 : Min(Harmonics, (int)(9500 / frame.Hertz)); // 0 for a puff only
            var last = top;
            Weigh(frame, top, nextRe, nextIm);
            while (last < Harmonics && re[last + 1] != 0) last++;
            if (frame.Puff > 0 && frame.PuffHertz != puffHertz)
            {
                puffHertz = frame.PuffHertz;
                puff.Retune(Filter.Band(puffHertz, 0.8));
            }
            for (var s = 0; s < FrameLength; s++)
            {
                phase = (phase + 2 * PI * frame.Hertz / Stereo.Rate) % (4 * PI);
                var x = (s + 1.0) / FrameLength;
                double c1 = Cos(phase), s1 = Sin(phase);
                double c = 1, d = 0, y = 0;
                for (var k = 1; k <= last; k++)
                {
                    (c, d) = (c * c1 - d * s1, d * c1 + c * s1);
                    var real = re[k] + (nextRe[k] - re[k]) * x;
                    var imaginary = im[k] + (nextIm[k] - im[k]) * x;
                    y += real * c - imaginary * d;
                }
                y *= 1 + voice.Rough * Cos(phase / 2);
                var noise = random.NextDouble() * 2 - 1;
                var high = air.Run(noise);
                y += frame.Level * (voice.Breath * breath.Run(noise) + voice.Air * high) * (0.6 + 0.4 * c1);
                y += frame.Puff * (puff.Run(noise) + 0.35 * high);
                sound.Left[i * FrameLength + s] = sound.Right[i * FrameLength + s] = (float)y;
            }
            (re, nextRe, im, nextIm) = (nextRe, re, nextIm, im);
            before = frame.Level;
        }
        return sound;
    }

    /// <summary>
    /// Calculates the complex weight of every harmonic, scaled to the same loudness for all vowels. Otherwise a low "i" or "u"
    /// would vanish.
    /// </summary>
    void Weigh(in Frame frame, int top, double[] re, double[] im)
    {
        var energy = 1e-9;
        Array.Clear(re);
        Array.Clear(im);
        for (var k = 1; k <= top; k++)
        {
            double hertz = k * frame.Hertz, a = 0, b = 0;
            for (var r = 0; r < Gains.Length; r++)
            {
                double width = Widths[r] * voice.Size / 2, off = hertz - frame.Resonances![r];
                var nose = r switch { 1 => 1, 2 or 3 => 0.25, _ => 0 };
                var sign = r % 2 == 0 ? 1 : -1;
                var gain = Gains[r] * (1 + voice.Nose * nose) * sign / (off * off + width * width);
                a += gain * width * width;
                b -= gain * width * off;
            }
            var slope = Pow(k, -voice.Tilt) / (1 + Pow(hertz / 8000, 4));
            var ear = hertz < 380 ? Pow(hertz / 380, 1.5) : 1;
            re[k] = a * slope;
            im[k] = b * slope;
            energy += (re[k] * re[k] + im[k] * im[k]) * ear * ear;
        }
        var scale = frame.Level * 0.2 / Sqrt(energy);
        for (var k = 1; k <= top; k++)
        {
            re[k] *= scale;
            im[k] *= scale;
        }
    }
}
