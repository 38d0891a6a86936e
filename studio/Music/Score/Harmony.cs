namespace Hitline.Studio.Music.Score;

/// <summary>
/// A key: its tonic, from -6 to 5 semitones above C, and the seven steps of its scale in semitones above the tonic.
/// </summary>
public sealed record Key(int Tonic, int[] Scale)
{
    static readonly Dictionary<string, int[]> Scales = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["dorian"] = [0, 2, 3, 5, 7, 9, 10],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
        ["lydian"] = [0, 2, 4, 6, 7, 9, 11],
        ["spanish"] = [0, 1, 4, 5, 7, 8, 10],
    };

    public static readonly Key C = new(0, Scales["major"]);

    /// <summary>Reads a tonic such as "F#" or "Bb", which a "," puts an octave lower, and the name of a scale.</summary>
    public static Key Read(string tonic, string scale)
    {
        var letter = "CDEFGAB".IndexOf(tonic[0]);
        if (letter < 0) throw new ScoreError($"there is no key '{tonic}'");
        if (!Scales.TryGetValue(scale, out var steps))
            throw new ScoreError($"there is no scale '{scale}'; use one of: {string.Join(", ", Scales.Keys)}");
        var semitones = C.Scale[letter] + Shift(tonic[1..]);
        return new(semitones > 5 ? semitones - 12 : semitones, steps);
    }

    /// <summary>
    /// Returns the semitones above the tonic of a degree such as "3", "7b", "4#", "5," (octave down) or "1'" (octave up), raised
    /// by a number of steps.
    /// </summary>
    public int Above(string symbol, int steps = 0)
    {
        if (symbol[0] is < '1' or > '8') throw new ScoreError($"'{symbol}' isn't a step of the scale");
        var step = symbol[0] - '1' + steps;
        var octave = (int)Math.Floor(step / 7.0);
        return Scale[step - 7 * octave] + 12 * octave + Shift(symbol[1..]);
    }

    public static int Shift(string signs) =>
        signs.Sum(sign => sign switch { '#' => 1, 'b' => -1, '\'' => 12, ',' => -12, _ => 0 });
}

/// <summary>A chord: its tones in semitones from C, and the step of the scale on which it stands, counted from 0.</summary>
public sealed record Chord(int Root, int Third, int Fifth, int Seventh, bool HasSeventh, int Step)
{
    /// <summary>
    /// Reads a chord such as 6, 5M, 2M7 or 7bM: a step of the scale, then M or m for a major or minor third, s for a fourth
    /// instead, and 7 for a seventh.
    /// </summary>
    public static Chord Read(string text, Key key)
    {
        if (text[0] is < '1' or > '7') throw new ScoreError($"'{text}' isn't a chord");
        int At(int steps) => key.Above(text[..1], steps) + key.Tonic;
        var root = At(0) + text.Count(c => c == '#') - text.Count(c => c == 'b');
        var third = At(2);
        var fifth = At(4);
        var forced = text.IndexOfAny(['M', 'm', 's']);
        if (forced > 0)
        {
            third = root + (text[forced] switch { 'M' => 4, 'm' => 3, _ => 5 });
            fifth = root + 7;
        }
        return new(root, third, fifth, At(6), text.Length > 1 && text[^1] == '7', text[0] - '1');
    }

    // A seventh chord leaves its root to the bass
    public int[] Tones => HasSeventh ? [Third, Fifth, Seventh] : [Root, Third, Fifth];
}
