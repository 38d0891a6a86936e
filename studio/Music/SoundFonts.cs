using System.Text.Json;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;
using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music;

/// <summary>
/// Makes the singers' voices playable note by note. Each voice is one sound with a long syllable on every fourth key, and a list
/// of where each syllable lies and which part of it loops while a note is held. The voices are panned to the player's side.
/// </summary>
public static class SoundFonts
{
    const int LowestStep = -8, HighestStep = 12, KeysApart = 4;
    const double Held = 1.7, Tail = 0.1, LoopStart = 0.7, Blend = 0.03, Loudness = 0.128;

    /// <summary>
    /// One syllable for each key, so that the words change with the tune. They start without a puff of air before the vowel.
    /// </summary>
    static readonly string[] Syllables = ["do", "ba", "di", "da", "bo", "de"];

    public static string Make()
    {
        Parallel.ForEach(Voice.Names, Make);
        return $"{Voice.Names.Count} voices";
    }

    static void Make(string singer)
    {
        var voice = Voice.Named(singer);
        var regions = new List<Dictionary<string, int>>();
        var notes = new List<Stereo>();
        var at = 0;
        for (var step = LowestStep; step <= HighestStep; step += KeysApart)
        {
            var note = Sing(voice, voice.Home + step, Syllables[regions.Count % Syllables.Length]);
            var (from, to) = CloseLoop(note, voice.VibratoRate);
            regions.Add(new()
            {
                ["key"] = voice.Home + step,
                ["offset"] = at,
                ["end"] = at + note.Length,
                ["loop_start"] = at + from,
                ["loop_end"] = at + to,
            });
            notes.Add(note);
            at += note.Length;
        }
        var all = new Stereo(at);
        for (var i = 0; i < notes.Count; i++) all.Add(notes[i], regions[i]["offset"]);
        Encoder.WriteOgg($"content/Audio/voice-{singer}.ogg", all);
        var list = JsonSerializer.Serialize(regions, new JsonSerializerOptions { WriteIndented = true });
        File.WriteAllText($"content/cast/{singer}.voice.json", list + "\n");
    }

    static Stereo Sing(Voice voice, int key, string syllable)
    {
        const double Start = 0.01, Ahead = 0.001; // the ear hears a note a little after it has begun
        var note = new Note(Part.Player, Start, Start + Held, key, syllable, Beat: 0, Bar: 0, EndsPhrase: true);
        var all = Singer.Sing(voice, [note], Start + Held + Tail);
        var begin = (int)((Start - Ahead) * Stereo.Rate);
        var sound = all.Cut(begin, all.Length - begin);
        var rise = (int)(Ahead * Stereo.Rate);
        foreach (var side in sound.Sides)
            for (var i = 0; i < rise; i++) side[i] *= i / (float)rise;
        var held = sound.Left.AsSpan((int)(LoopStart * Stereo.Rate), Stereo.Rate / 2);
        var squares = 0.0;
        foreach (var sample in held) squares += sample * sample;
        sound.Scale(Loudness / Math.Sqrt(squares / held.Length)); // as loud as the recorded voices of the songs
        Recording.Pan(sound, Part.Player);
        return sound;
    }

    // Finds a loop of whole vibrato cycles. The end of the loop is blended into what lies before its start, so that no jump is
    // heard.
    static (int From, int To) CloseLoop(Stereo note, double vibratoRate)
    {
        var from = (int)(LoopStart * Stereo.Rate);
        var swings = Math.Floor((Held - LoopStart - 0.15) * vibratoRate);
        var to = from + (int)Math.Round(swings / vibratoRate * Stereo.Rate);
        var blend = (int)(Blend * Stereo.Rate);
        to = BestMatch(note.Left, from, to, blend);
        foreach (var side in note.Sides)
            for (var i = 0; i < blend; i++)
            {
                var fraction = (i + 1f) / blend;
                side[to - blend + i] = side[to - blend + i] * (1 - fraction) + side[from - blend + i] * fraction;
            }
        return (from, to);
    }

    /// <summary>
    /// Returns the loop end near the wanted one at which the wave best matches the wave before the loop's start.
    /// </summary>
    static int BestMatch(float[] wave, int from, int to, int length)
    {
        const int Reach = Stereo.Rate / 60;
        var best = to;
        var smallest = double.MaxValue;
        for (var end = to - Reach; end < to + Reach; end++)
        {
            var difference = 0.0;
            for (var i = 1; i <= length; i++) difference += Math.Pow(wave[end - i] - wave[from - i], 2);
            if (difference < smallest)
            {
                best = end;
                smallest = difference;
            }
        }
        return best;
    }
}
