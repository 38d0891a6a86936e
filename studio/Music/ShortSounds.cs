using Hitline.Studio.Music.Band;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;
using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music;

/// <summary>
/// Makes short sounds from a file with one sound per line: its name and peak, then its notes, each as "| start instrument key
/// length level". A singer with a syllable, such as "rio:da", can replace the instrument.
/// </summary>
public static class ShortSounds
{
    const double SingerLevel = 3, SingerTail = 0.1;

    sealed record Event(double Start, string Instrument, int Key, double Length, double Level)
    {
        public bool IsSung => Instrument.Contains(':');
        public double End => Start + Length + (IsSung ? SingerTail : Band.Instrument.Named(Instrument).Tail);

        public static Event Read(string text)
        {
            var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            return new(double.Parse(words[0]), words[1], int.Parse(words[2]), double.Parse(words[3]), double.Parse(words[4]));
        }
    }

    public static string Make(string file)
    {
        var count = 0;
        foreach (var line in File.ReadLines(file).Where(line => line.Trim() != "" && line[0] != '#'))
        {
            try
            {
                var parts = line.Split('|', StringSplitOptions.TrimEntries);
                var head = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                var sound = Render([.. parts[1..].Select(Event.Read)], double.Parse(head[1]));
                Encoder.WriteOgg($"content/Audio/{head[0]}.ogg", sound);
                count++;
            }
            catch (Exception error) when (error is FormatException or IndexOutOfRangeException)
            {
                throw new ScoreError($"{file}: can't read '{line}'");
            }
        }
        return $"{count} short sounds";
    }

    static Stereo Render(Event[] events, double peak)
    {
        var track = new Track((int)(events.Max(e => e.End) * Stereo.Rate));
        foreach (var e in events)
        {
            if (e.IsSung) track.Sound.Add(Sing(e), (int)(e.Start * Stereo.Rate), (float)(SingerLevel * e.Level));
            else track.Play(e.Instrument, e.Start, e.Length, e.Key, e.Level);
        }
        return Finish(track.Sound, peak);
    }

    static Stereo Sing(Event e)
    {
        const double Start = 0.01;
        var names = e.Instrument.Split(':');
        var (singer, syllable) = (names[0], names[1]);
        var note = new Note(Part.Player, Start, Start + e.Length, e.Key, syllable, Beat: 0, Bar: 0, EndsPhrase: true);
        return Singer.Sing(Voice.Named(singer), [note], Start + e.Length + SingerTail);
    }

    /// <summary>Scales a sound to its peak, cuts off what is too quiet to hear and fades out the last 5 ms.</summary>
    static Stereo Finish(Stereo sound, double peak)
    {
        const int Fade = Stereo.Rate / 200;
        var top = Math.Max(sound.Left.Max(Math.Abs), sound.Right.Max(Math.Abs));
        var end = sound.Length;
        while (end > Fade && Math.Abs(sound.Left[end - 1]) < top / 1000) end--;
        var cut = sound.Cut(0, end);
        cut.Scale(peak / top);
        foreach (var side in cut.Sides)
            for (var i = end - Fade; i < end; i++) side[i] *= (end - i) / (float)Fade;
        return cut;
    }
}
