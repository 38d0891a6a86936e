/*
 * Collects the notes of one track and mixes them into a stereo sound. Play looks up the
 * instrument, logs the note, and has Record render it or fetch it from the cache before Add mixes
 * it in. The cached samples are shared between notes, so gain and pan are applied only while
 * mixing.
 */
using Hitline.Studio.Music.Sound;
using static System.Math;

namespace Hitline.Studio.Music.Band;

/// <summary>One track of the band's recording.</summary>
public sealed class Track(int length)
{
    const int Takes = 3; // number of slightly different versions of a repeated note

    public readonly Stereo Sound = new(length);

    /// <summary>All notes: their start and end in seconds, and their MIDI keys.</summary>
    public readonly List<(double Start, double End, double Key)> Notes = [];

    readonly Dictionary<(string, double, double, int), float[]> recorded = [];
    int played;

    /// <summary>Adds a note.</summary>
    /// <param name="pan">Pan from left (-1) to right (1).</param>
    public void Play(string name, double start, double length, double key, double level, double pan = 0)
    {
        // Throws for an unknown name, before the track has changed.
        var instrument = Instrument.Named(name);
        Notes.Add((start, start + length, key));
        var take = played++ % Takes;
        int[] sides = instrument.Wide ? [-1, 0, 1] : [0];
        foreach (var side in sides)
        {
            // Maps the pan to a quarter turn, so cosine and sine keep the power equal: the middle
            // gives both sides 0.71. With pan 0.5, the right copy is clamped to 1.
            var angle = (Clamp(pan + 0.75 * side, -1, 1) + 1) * PI / 4;
            var note = Record(name, instrument, length, key + 0.08 * side, take);
            var left = Cos(angle) * level * instrument.Level;
            var right = Sin(angle) * level * instrument.Level;
            Add(note, (int)Round(start * Stereo.Rate), (float)left, (float)right);
        }
    }

    void Add(float[] note, int at, float left, float right)
    {
        // Cuts off what rings past the end of the track; a note that starts after it adds nothing.
        // The start must not be negative.
        var count = Min(note.Length, Sound.Length - at);
        for (var i = 0; i < count; i++)
        {
            Sound.Left[at + i] += note[i] * left;
            Sound.Right[at + i] += note[i] * right;
        }
    }

    float[] Record(string name, Instrument instrument, double length, double key, int take)
    {
        var label = (name, Round(length, 4), key, take);
        if (recorded.TryGetValue(label, out var note)) return note;
        // Built from the letters because .NET's string hash codes change from run to run, and the
        // same note must come out the same.
        var seed = name.Aggregate(take, (sum, letter) => unchecked(sum * 31 + letter)) + (int)(key * 100);
        var wave = instrument.Play(new(Stereo.Hertz(key), length, new Random(seed)));
        note = new float[(int)((length + instrument.Tail) * Stereo.Rate)];
        for (var i = 0; i < note.Length; i++) note[i] = (float)wave(i / (double)Stereo.Rate);
        return recorded[label] = note;
    }
}
