/*
 * Turns the lines of a text score into a Song. ReadLine picks the action by a line's first word:
 * settings, phrases and patterns are kept in fields, "=" opens a section by adding its bars, and
 * voice and tap lines then fill the section opened last. Order therefore matters: a line sees only
 * what has been read before it, and a bar copies the settings in force when it is made. The
 * helpers throw errors without a position, and ReadAll adds the line number. A looping score goes
 * through the same reader twice.
 */
using System.Text.RegularExpressions;
using Hitline.Studio.Music.Band;
using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music.Score;

/// <summary>A mistake in a score. The message tells the composer what is wrong.</summary>
public sealed class ScoreError(string message) : Exception(message);

/// <summary>Reads a text score line by line. studio/README.md describes the format.</summary>
public sealed partial class ScoreReader
{
    readonly Song song;
    readonly Dictionary<string, string> phrases = [];
    /// <summary>
    /// The field "pattern" refers to one of these dictionaries once a "pattern" line has been read,
    /// so the rows that follow go straight into the named pattern.
    /// </summary>
    readonly Dictionary<string, Dictionary<string, string>> patterns = [];
    readonly Dictionary<Part, string[]> syllables = [];
    readonly Dictionary<string, string> band = new()
    {
        ["bass"] = "round", ["chop"] = "saw", ["pad"] = "pad", ["arp"] = "pluck", ["lead"] = "pulse",
    };

    // The settings that apply until the score changes them
    Dictionary<string, string> pattern = [];
    /// <summary>
    /// These aren't reset between the two rounds of a looping score: a setting changed halfway
    /// still holds when the first line is read again, unless the score sets it at its top.
    /// </summary>
    Key key = Key.C;
    Swing swing = Swing.Straight;
    /// <summary>
    /// sectionStart is the index in song.Bars of the first bar of the open section.
    /// </summary>
    int bpm = 120, beats = 4, sectionStart;
    double level;

    ScoreReader(Song song) => this.song = song;

    public static Song Read(string path) => Read(Path.GetFileNameWithoutExtension(path), File.ReadAllLines(path));

    public static Song Read(string id, string[] text)
    {
        var reader = new ScoreReader(new Song { Id = id });
        var song = reader.song;
        reader.ReadAll(text);
        if (song.Loops) reader.ReadAll(text); // read twice; the second round is kept, with the echoes of the first
        if (song.Bars.Count == 0) throw new ScoreError($"{id}: there is no section; begin one with '='");
        // A loop gets no tail, because Recording keeps exactly the second half: with 16 s a round,
        // Length is 32 and the cut starts at 16. Other pieces get 1.2 s after the last bar.
        song.Length = song.Bars[^1].End + (song.Loops ? 0 : 1.2);
        // Notes arrive line by line, one voice after another. The sort is stable, so notes that
        // start together stay in reading order.
        song.Notes = [.. song.Notes.OrderBy(note => note.Start)];
        return song;
    }

    void ReadAll(string[] text)
    {
        for (var i = 0; i < text.Length; i++)
        {
            var line = Comment().Replace(text[i], "").Trim();
            try
            {
                // Missing words and malformed numbers surface as the runtime's own exceptions,
                // which the catch below turns into "can't read".
                if (line != "") ReadLine(line);
            }
            catch (Exception error) when (error is ScoreError or FormatException
                or IndexOutOfRangeException or KeyNotFoundException)
            {
                var fault = error is ScoreError ? error.Message : $"can't read '{line}'";
                throw new ScoreError($"{song.Id}, line {i + 1}: {fault}");
            }
        }
    }

    void ReadLine(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var rest = line[words[0].Length..].Trim();
        switch (words[0])
        {
            case "title": song.Title = rest; break;
            case "grade": song.Grade = ReadNumber(0, 10, words[1]); break;
            case "level": level = double.Parse(words[1]); break;
            case "loop": song.Loops = true; break;
            case "onetrack": song.OneTrack = true; break;
            case "compact": song.CompactCharts = true; break;
            case "swapped": song.SwapsSides = true; break;
            // Must stand above the singer's lines, since ReadVoice takes the home pitch from the
            // cast while reading.
            case "cast": song.Cast[PartOf(words[1])] = Voice.Named(words[2]); break;
            case "bpm": bpm = ReadNumber(30, 300, words[1]); break;
            case "beats": beats = ReadNumber(2, 12, words[1]); break;
            case "swing":
                var late = ReadNumber(50, 90, words[1]) / 100.0;
                // The optional second number gives the unit in beats: 8 makes it 1, 16 makes it
                // 0.5. With "swing 60 16", the second of four steps in a beat moves from 0.25 to
                // 0.6 * 0.5 = 0.3.
                swing = new(late, words.Length > 2 ? 8.0 / ReadNumber(8, 32, words[2]) : 1);
                break;
            case "key": key = Key.Read(words[1], words.Length > 2 ? words[2] : "major"); break;
            case "band": foreach (var pair in words[1..]) SetInstrument(pair.Split('=')); break;
            // Stored as plain text; mistakes in a phrase come up at the line that uses it.
            case "let": phrases[words[1]] = line.Split('=', 2)[1].Trim(); break;
            case "sing": ReadSyllables(PartOf(words[1]), words[2..]); break;
            // A third word names a pattern to start from. It is copied, so new rows don't change
            // the earlier pattern.
            case "pattern": patterns[words[1]] = pattern = words.Length > 2 ? new(patterns[words[2]]) : []; break;
            // The word after "=" isn't read; the grooves come next, then the chords.
            case "=": OpenSection(words[2].Split('+'), words[3..]); break;
            case "tap": ReadTaps(words[1], Bars(rest[words[1].Length..])); break;
            // Marks after the letter shift the whole line by octaves: "O," gives -12 semitones.
            case var who when VoiceLine().IsMatch(who): ReadVoice(PartOf(words[0]), Key.Shift(words[0][1..]), Bars(rest)); break;
            case var row when BandPlayer.SymbolsOf(row) is { } symbols: ReadRow(row, symbols, rest); break;
            default: throw new ScoreError($"a line can't begin with '{words[0]}'");
        }
    }

    static int ReadNumber(int min, int max, string word)
    {
        if (int.TryParse(word, out var value) && value >= min && value <= max) return value;
        throw new ScoreError($"'{word}' must be a number from {min} to {max}");
    }

    /// <summary>
    /// Only the first letter counts, so voice lines with octave marks can pass their whole first
    /// word.
    /// </summary>
    static Part PartOf(string word) => word[0] switch
    {
        'O' => Part.Opponent,
        'P' => Part.Player,
        'L' => Part.Lead,
        _ => throw new ScoreError($"'{word}' isn't a singer; use O for the opponent, P for the player, L for the lead"),
    };

    void SetInstrument(string[] rowAndInstrument)
    {
        var row = rowAndInstrument[0];
        if (!band.ContainsKey(row)) throw new ScoreError($"the band has no '{row}'; use one of: {string.Join(", ", band.Keys)}");
        var instrument = rowAndInstrument[1];
        // The result is dropped; if the call throws, the row keeps its former instrument.
        Instrument.Named(instrument);
        band[row] = instrument;
    }

    void ReadRow(string row, string symbols, string text)
    {
        // Only letters and digits are checked here. The number of beats is checked in OpenSection,
        // where the bar's length is known.
        var odd = text.FirstOrDefault(symbol => char.IsLetterOrDigit(symbol) && !symbols.Contains(symbol));
        if (odd != '\0')
            throw new ScoreError($"'{odd}' isn't a stroke of '{row}'; use one of: {string.Join(", ", symbols.AsEnumerable())}");
        pattern[row] = text;
    }

    void ReadSyllables(Part part, string[] words)
    {
        if (words.Length == 0) throw new ScoreError("'sing' needs syllables, such as 'da'");
        foreach (var word in words) Syllable.Read(word);
        syllables[part] = words;
    }

    /// <summary>
    /// Adds a section with one bar for each chord. With "groove+fill", the fill's rows replace the groove's in the last bar.
    /// </summary>
    void OpenSection(string[] grooves, string[] chords)
    {
        sectionStart = song.Bars.Count;
        foreach (var chord in chords)
        {
            // A bar is added in each round, so the difference is the index of the current chord. A
            // section with one chord gets the fill at once.
            var last = song.Bars.Count - sectionStart == chords.Length - 1;
            var rows = new Dictionary<string, string>();
            foreach (var groove in last ? grooves : grooves[..1])
            {
                if (!patterns.TryGetValue(groove, out var written)) throw new ScoreError($"there is no pattern '{groove}'");
                foreach (var (row, text) in written) rows[row] = text;
            }
            // Each bar starts where the one before ends, so tempo and beats may change between
            // sections. "1/5" gives two chords that share the bar evenly. The band is copied, so
            // later "band" lines leave this bar alone.
            var bar = new Bar
            {
                Start = song.Bars.Count == 0 ? 0 : song.Bars[^1].End,
                Beats = beats,
                Bpm = bpm,
                Swing = swing,
                Level = level,
                Key = key,
                OpensSection = song.Bars.Count == sectionStart,
                Chords = [.. chord.Split('/').Select(text => Chord.Read(text, key))],
                Rows = rows,
                Band = new(band),
            };
            foreach (var text in rows.Values) bar.Read(text); // so that a mistake is reported with its line
            song.Bars.Add(bar);
        }
    }

    /// <summary>
    /// Returns the bars of a line, with phrase names replaced by the phrases, and how many steps higher they are; "name+2" is two
    /// steps higher.
    /// </summary>
    List<(string Text, int Steps)> Bars(string line)
    {
        var bars = new List<(string, int)>();
        foreach (var part in line.Split('|', StringSplitOptions.TrimEntries))
        {
            // A part counts as a phrase only if it is a single name in full. Names inside a phrase
            // aren't replaced in turn.
            var name = PhraseName().Match(part);
            if (!name.Success)
            {
                bars.Add((part, 0));
                continue;
            }
            if (!phrases.TryGetValue(name.Groups[1].Value, out var phrase)) throw new ScoreError($"there is no phrase '{part}'");
            var steps = name.Groups[2].Success ? int.Parse(name.Groups[2].Value) : 0;
            bars.AddRange(phrase.Split('|', StringSplitOptions.TrimEntries).Select(bar => (bar, steps)));
        }
        // One phrase may bring several bars: "a+1 | ~" makes three if "a" has two, and then needs
        // a section of three chords.
        var wanted = song.Bars.Count - sectionStart;
        if (bars.Count != wanted) throw new ScoreError($"the line has {bars.Count} bars, but the section has {wanted} chords");
        return bars;
    }

    void ReadVoice(Part part, int octave, List<(string Text, int Steps)> bars)
    {
        var notes = new List<Note>();
        var words = syllables.GetValueOrDefault(part, ["da"]);
        // The lead starts from MIDI key 72, the singers from their voice's home. In D major, the
        // lead's "3" is 72 + 2 + 4 = 78.
        var home = octave + (part == Part.Lead ? 72 : song.Cast[part].Home);
        for (var i = 0; i < bars.Count; i++)
        {
            var (text, steps) = bars[i];
            // "~" leaves the bar empty for this part.
            if (text == "~") continue;
            var bar = song.Bars[sectionStart + i];
            if (text[0] == '-') text = HoldOver(text, bar, notes);
            // The syllables start over in each bar and repeat when they run out: "la di" on three
            // notes gives la, di, la.
            var word = 0;
            foreach (var step in bar.Read(text))
            {
                var pitch = home + bar.Key.Tonic + bar.Key.Above(step.Symbol, steps);
                var syllable = words[word++ % words.Length];
                notes.Add(new(part, step.Start, step.End, pitch, syllable, step.Beat, sectionStart + i, false));
            }
        }
        for (var i = 0; i < notes.Count; i++)
        {
            // Needs a second pass, as a later bar may still lengthen a note. At 120 bpm a beat
            // lasts 0.5 s, so a gap of more than 0.45 s ends the phrase.
            var ends = i + 1 == notes.Count || notes[i + 1].Start - notes[i].End > 0.9 * song.Bars[notes[i].Bar].BeatLength;
            song.Notes.Add(notes[i] with { EndsPhrase = ends });
        }
    }

    /// <summary>
    /// Lets a bar that begins with "-" lengthen the last note of the bar before. Returns the bar with a rest in place of the "-".
    /// </summary>
    static string HoldOver(string text, Bar bar, List<Note> notes)
    {
        if (notes.Count == 0) throw new ScoreError("the line begins with '-', but there is no note to hold");
        // The "x" stands in for the held note, so that Read works out where the hold ends: "- - 1
        // 2" is read as "x - 1 2", whose first step lasts two beats. The bar returned is ". . 1
        // 2".
        notes[^1] = notes[^1] with { End = bar.Read("x" + text[1..])[0].End };
        var held = text.TakeWhile(symbol => symbol is '-' or ' ').Count();
        return text[..held].Replace('-', '.') + text[held..];
    }

    /// <summary>Reads taps that nobody sings. The digits 1 to 4 are the lanes, 5 to 8 the same lanes as a second group.</summary>
    void ReadTaps(string tag, List<(string Text, int Steps)> bars)
    {
        for (var i = 0; i < bars.Count; i++)
        {
            if (bars[i].Text == "~") continue;
            // Digits become columns from 0, so "5" gives 4. Steps from a phrase name have no
            // effect on taps.
            foreach (var step in song.Bars[sectionStart + i].Read(bars[i].Text))
                song.SpecialTaps.Add(new(step.Start, step.Length, ReadNumber(1, 8, step.Symbol) - 1, tag, sectionStart + i));
        }
    }

    /// <summary>
    /// The "#" needs a space after it and a space or the line's start before it, so sharps as in
    /// "F# major" aren't cut off.
    /// </summary>
    [GeneratedRegex(@"(^|\s)# .*|^#$")]
    private static partial Regex Comment();

    [GeneratedRegex(@"^[OPL][,']*$")]
    private static partial Regex VoiceLine();

    [GeneratedRegex(@"^([a-z]\w*)([+-]\d+)?$")]
    private static partial Regex PhraseName();
}
