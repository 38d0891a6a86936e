using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;
using static System.Math;

namespace Hitline.Studio.Music.Band;

/// <summary>
/// Plays a song's band, which is the rows of every bar and the lead instrument, and mixes it around the singers.
/// </summary>
public sealed class BandPlayer
{
    readonly Song song;
    readonly Track drums, bass, chords, arp, lead;
    readonly List<double> kicks = [];
    int[]? voicing;

    /// <summary>Returns the letters and digits that a row of the score can hold, or null if there is no such row.</summary>
    public static string? SymbolsOf(string row) => row switch
    {
        "bass" or "arp" => "12345678b",
        "chop" or "pad" => "x",
        _ => DrumRow.All.TryGetValue(row, out var drum) ? string.Concat(drum.Strokes.Keys) : null,
    };

    public BandPlayer(Song song)
    {
        this.song = song;
        var length = (int)(song.Length * Stereo.Rate);
        (drums, bass, chords, arp, lead) = (new(length), new(length), new(length), new(length), new(length));
        Parallel.Invoke(
            PlayDrums,
            () => PlayRow("bass", PlayBass),
            () => PlayRow("arp", PlayArp),
            PlayChords,
            PlayLead);
    }

    void PlayRow(string row, Action<Bar, Step> play)
    {
        foreach (var bar in song.Bars)
            if (bar.Rows.TryGetValue(row, out var text))
                foreach (var step in bar.Read(text)) play(bar, step);
    }

    void PlayDrums()
    {
        foreach (var (name, row) in DrumRow.All) PlayRow(name, (bar, step) => Strike(bar, name, row, step));
        foreach (var bar in song.Bars)
            if (bar.OpensSection && bar.Rows.GetValueOrDefault("kick", ".")[0] == 'x')
                drums.Play("crash", bar.Start, 1, 60, 0.28, -0.25);
    }

    void Strike(Bar bar, string name, DrumRow row, Step step)
    {
        var stroke = row.Strokes[step.Symbol[0]];
        double key = bar.Key.Tonic;
        var lowest = stroke.Lowest > 0 ? 69 + 12 * Log2(stroke.Lowest / 440) : 60;
        while (key < lowest) key += 12;
        if (name == "kick")
        {
            kicks.Add(step.Start);
            if (key > 35) key -= 5; // a tonic above 60 Hz is too high for a kick drum, so the fifth degree below it is used
        }
        var accent = step.Beat % 1 == 0 ? 1 : 0.85;
        drums.Play(stroke.Instrument, step.Start, name == "riser" ? step.Length : 0, key, stroke.Level * accent, row.Pan);
    }

    void PlayBass(Bar bar, Step step)
    {
        var chord = bar.ChordAt(step.Beat);
        var key = InOctaveFrom(33, chord.Root) + AboveRoot(bar, chord, step.Symbol);
        bass.Play(bar.Band["bass"], step.Start, step.Length * 0.9, key, 0.40);
    }

    void PlayArp(Bar bar, Step step) =>
        arp.Play(bar.Band["arp"], step.Start, step.Length, ArpKey(bar, step), 0.28, step.Beat % 1 < 0.5 ? -0.45 : 0.45);

    public static int ArpKey(Bar bar, Step step)
    {
        var chord = bar.ChordAt(step.Beat);
        return InOctaveFrom(67, chord.Root) + AboveRoot(bar, chord, step.Symbol);
    }

    void PlayChords()
    {
        PlayRow("pad", (bar, step) =>
        {
            foreach (var part in bar.ByChord(step)) PlayChord(bar, part, "pad", part.Length - 0.1, 0.30);
        });
        voicing = null;
        PlayRow("chop", (bar, step) => PlayChord(bar, step, "chop", step.Length * 0.9, 0.27));
    }

    void PlayChord(Bar bar, Step step, string row, double length, double level)
    {
        voicing = NearestVoicing(bar.ChordAt(step.Beat));
        for (var i = 0; i < voicing.Length; i++)
        {
            var pan = 0.7 * (i - 1); // low keys left, high ones right
            chords.Play(bar.Band[row], step.Start, length, voicing[i], level, pan);
        }
    }

    void PlayLead()
    {
        foreach (var note in song.NotesOf(Part.Lead))
            lead.Play(song.Bars[note.Bar].Band["lead"], note.Start, Max(note.Length * 0.95, 0.1), note.Key, 0.38);
    }

    /// <summary>Returns the first key of a tone that isn't below the given lowest key.</summary>
    static int InOctaveFrom(int lowest, int tone) => lowest + ((tone - lowest) % 12 + 12) % 12;

    /// <summary>
    /// Returns semitones above the chord's root. 1, 3, 5, 7 and 8 are tones of the chord, 2, 4 and 6 the steps of the scale
    /// between them.
    /// </summary>
    static int AboveRoot(Bar bar, Chord chord, string symbol) => Key.Shift(symbol[1..]) + symbol[0] switch
    {
        '3' => chord.Third - chord.Root,
        '5' => chord.Fifth - chord.Root,
        '7' => chord.Seventh - chord.Root,
        _ => bar.Key.Above(symbol[..1], chord.Step) - bar.Key.Above("1", chord.Step),
    };

    /// <summary>Returns the inversion that is closest to the previous chord.</summary>
    int[] NearestVoicing(Chord chord) => Enumerable.Range(50, 12)
        .Select(lowest => chord.Tones.Select(tone => InOctaveFrom(lowest, tone)).Order().ToArray())
        .MinBy(keys => DistanceTo(keys) + 0.3 * Abs(keys[1] - 60))!;

    /// <summary>Returns how far the tones of the previous chord move, in semitones; 0 if there is none.</summary>
    int DistanceTo(int[] keys) => voicing == null ? 0 : keys.Zip(voicing, (a, b) => Abs(a - b)).Sum();

    /// <summary>
    /// Returns the times, in seconds, of chord changes at which notes are still held that don't belong to the new chord.
    /// </summary>
    public IEnumerable<double> Overheld()
    {
        const double Moment = 0.02;
        foreach (var bar in song.Bars)
            for (var i = 1; i < bar.Chords.Length; i++)
            {
                var change = bar.Start + i * (bar.End - bar.Start) / bar.Chords.Length;
                int[] tones = [.. bar.Chords[i].Tones, bar.Chords[i].Root];
                var held = chords.Notes.Where(note => note.Start < change - Moment && note.End > change + Moment);
                if (held.Any(note => !tones.Any(tone => (tone - note.Key) % 12 == 0))) yield return change;
            }
    }

    /// <summary>
    /// Mixes the band. Kicks duck the bass and chords; the singers duck chords and lead, mostly in the range in which words are
    /// heard. Then adds echo and reverb.
    /// </summary>
    public Stereo Mix(Stereo voices)
    {
        chords.Sound.Filter(Filter.High(170), Filter.Peak(900, 0.6, -3));
        arp.Sound.Filter(Filter.High(300));
        lead.Sound.Filter(Filter.High(250));

        int length = voices.Length, echo = (int)(0.75 * song.Bars[0].BeatLength * Stereo.Rate);
        float[] kick = KickDuck(length), duck = new float[length];
        Stereo mix = new(length), wet = new(length);
        var singing = new float[length]; // from 0 to 1
        var sung = 0.0;
        for (var i = 0; i < length; i++)
        {
            double voice = Max(Abs(voices.Left[i]), Abs(voices.Right[i]));
            sung += (voice > sung ? 0.002 : 0.00012) * (voice - sung);
            singing[i] = (float)Min(1, sung / 0.08);
            duck[i] = kick[i] * (1 - 0.35f * singing[i]);
        }
        Parallel.For(0, 2, side =>
        {
            var drum = drums.Sound.Sides[side];
            var low = bass.Sound.Sides[side];
            var chord = chords.Sound.Sides[side];
            var run = arp.Sound.Sides[side];
            var tune = lead.Sound.Sides[side];
            var other = lead.Sound.Sides[1 - side];
            var dry = mix.Sides[side];
            var send = wet.Sides[side];
            var dip = Filter.Peak(1800, 0.5, -7);
            for (var i = 0; i < length; i++)
            {
                var tones = chord[i] + run[i] + tune[i] + (i >= echo ? 0.25f * other[i - echo] : 0);
                tones = duck[i] * (tones + singing[i] * ((float)dip.Run(tones) - tones));
                dry[i] = 0.62f * drum[i] + kick[i] * low[i] + tones;
                send[i] = 0.10f * drum[i] + 0.35f * tones;
            }
        });
        new Reverb(Seconds: 1.3, Level: 0.36, Brightness: 0.6, Delay: 0.012).AddTo(wet, mix);
        mix.Filter(Filter.Shelf(2400, 4));
        return mix;
    }

    float[] KickDuck(int length)
    {
        var gain = new float[length];
        Array.Fill(gain, 1f);
        foreach (var kick in kicks)
        {
            var from = (int)(kick * Stereo.Rate);
            for (var i = 0; i < 0.3 * Stereo.Rate && from + i < length; i++)
                gain[from + i] = Min(gain[from + i], (float)(1 - 0.5 * Exp(-i / (0.09 * Stereo.Rate))));
        }
        return gain;
    }
}
