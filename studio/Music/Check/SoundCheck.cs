using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;

namespace Hitline.Studio.Music.Check;

/// <summary>
/// Measures how a recording sounds: whether notes start on time, whether the singers are clearly audible and on their own sides,
/// and whether the volume varies enough.
/// </summary>
public sealed class SoundCheck
{
    readonly Song song;
    readonly Recording recording;
    readonly float[] voices;
    readonly double[] voicePower, bandPower; // cumulative, between 300 and 3000 Hz
    readonly List<Note> sung;

    public SoundCheck(Song song, Recording recording)
    {
        (this.song, this.recording) = (song, recording);
        sung = [.. song.Notes.Where(note => note.Part != Part.Lead)];
        voices = Middle(recording.Voices, 250, 8000);
        voicePower = Power(Middle(recording.Voices, 300, 3000));
        bandPower = Power(Middle(recording.Band, 300, 3000));
    }

    /// <summary>How late each note starts that is sung by one singer alone, in milliseconds.</summary>
    public double[] Lateness() => [.. sung.Where(IsAlone).Select(Lateness)];

    /// <summary>How much louder each note is than the band, in dB.</summary>
    public double[] Clearness() => [.. sung.Select(note =>
    {
        int from = Sample(note.Start), to = Sample(note.End);
        var voice = voicePower[to] - voicePower[from];
        var band = bandPower[to] - bandPower[from];
        return 10 * Math.Log10(voice / (band + 1e-9) + 1e-9);
    })];

    /// <summary>How much louder a singer is on the left than on the right, in dB.</summary>
    public double Side(Part part) => 10 * Math.Log10(Energy(part, recording.Voices.Left) / Energy(part, recording.Voices.Right));

    double Energy(Part part, float[] sound) =>
        sung.Where(note => note.Part == part && IsAlone(note)).Sum(note => Energy(note, sound));

    static double Energy(Note note, float[] sound)
    {
        var sum = 0.0;
        foreach (var sample in sound.AsSpan(Sample(note.Start)..Sample(note.End))) sum += sample * sample;
        return sum;
    }

    /// <summary>Difference between the levels below which a tenth and nine tenths of a singer's notes lie, in dB.</summary>
    public double Accents(Part part)
    {
        var notes = sung.Where(note => note.Part == part && IsAlone(note));
        double[] levels = [.. notes.Select(note => 10 * Math.Log10(Energy(note, voices) / note.Length)).Order()];
        return levels.Length == 0 ? 0 : levels[levels.Length * 9 / 10] - levels[levels.Length / 10];
    }

    /// <summary>How much louder the last chorus is than the first call, in dB.</summary>
    public double Rise()
    {
        const int Chorus = 4; // bars; a shorter section is only an ending
        var sections = new List<List<Bar>>();
        for (var i = 0; i < song.Bars.Count; i++)
        {
            if (song.Bars[i].OpensSection) sections.Add([]);
            if (sung.Any(note => note.Bar == i)) sections[^1].Add(song.Bars[i]);
        }
        sections.RemoveAll(section => section.Count == 0);
        var lastChorus = sections.FindLast(section => section.Count >= Chorus) ?? sections[^1];
        return LoudnessOf(lastChorus) - LoudnessOf(sections[0]);
    }

    double LoudnessOf(List<Bar> bars)
    {
        int from = Sample(bars[0].Start), length = Sample(bars[^1].End) - from;
        return Loudness.Of(recording.Band.Cut(from, length), recording.Voices.Cut(from, length));
    }

    bool IsAlone(Note note) =>
        !sung.Any(other => other.Part != note.Part && other.Start < note.End && note.Start < other.End + 0.08);

    /// <summary>
    /// Returns how late a note starts, in milliseconds. It starts when the energy within 3 ms, after a minimum near the note,
    /// exceeds a quarter of the next peak.
    /// </summary>
    double Lateness(Note note)
    {
        const int Window = 132, Reach = (int)(0.03 * Stereo.Rate);
        var from = Math.Max(Window, Sample(note.Start) - Reach);
        var at = Sample(note.Start) - from;
        var energy = new double[2 * Reach];
        var sum = 0.0;
        for (var i = -Window / 2; i < energy.Length + Window / 2; i++)
        {
            sum += voices[from + i] * voices[from + i];
            if (i >= Window / 2) sum -= voices[from + i - Window] * voices[from + i - Window];
            if (i >= Window / 2) energy[i - Window / 2] = sum;
        }
        var low = IndexOfBest(energy, 0, at + 200, (a, b) => a < b);
        var high = IndexOfBest(energy, low, energy.Length, (a, b) => a > b);
        var threshold = energy[low] + 0.25 * (energy[high] - energy[low]);
        var heard = Array.FindIndex(energy, low, value => value > threshold);
        return (heard - at) * 1000.0 / Stereo.Rate;
    }

    static int IndexOfBest(double[] values, int from, int to, Func<double, double, bool> isBetter)
    {
        var best = from;
        for (var i = from; i < Math.Min(to, values.Length); i++)
            if (isBetter(values[i], values[best])) best = i;
        return best;
    }

    static int Sample(double seconds) => (int)(seconds * Stereo.Rate);

    static float[] Middle(Stereo sound, double from, double to)
    {
        var middle = new float[sound.Length];
        Filter[] filters = [Filter.High(from, 0.54), Filter.High(from, 1.31), Filter.Low(to, 0.54), Filter.Low(to, 1.31)];
        for (var i = 0; i < middle.Length; i++)
        {
            double x = (sound.Left[i] + sound.Right[i]) / 2;
            for (var k = 0; k < filters.Length; k++) x = filters[k].Run(x);
            middle[i] = (float)x;
        }
        return middle;
    }

    static double[] Power(float[] sound)
    {
        var power = new double[sound.Length + 1];
        for (var i = 0; i < sound.Length; i++) power[i + 1] = power[i] + (double)sound[i] * sound[i];
        return power;
    }
}
