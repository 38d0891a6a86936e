using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Voices;

/// <summary>How a consonant begins a note.</summary>
/// <param name="From">Resonances of the mouth before it opens to the vowel, in hertz.</param>
/// <param name="Move">Seconds that the mouth takes to reach the vowel.</param>
/// <param name="Close">Seconds for which the mouth is closed before the consonant.</param>
/// <param name="Burst">Loudness of the puff of air that opens the mouth; 0 for none.</param>
/// <param name="Ahead">Seconds from the puff to the vowel.</param>
public sealed record Consonant(
    double[] From, double Move, double Close, double Burst = 0, double BurstHertz = 0, double Ahead = 0)
{
    /// <summary>Returns the loudness of the puff at a time in seconds from the start of the vowel, negative before it.</summary>
    public double Puff(double t)
    {
        const double Full = 0.004, Fall = 0.006;
        if (Burst == 0 || t < -Ahead) return 0;
        return Burst * (t + Ahead < Full ? 1 : 0.6 * Math.Exp(-Math.Max(0, t) / Fall));
    }
}

/// <summary>A syllable such as "da" or "dao": a consonant, a vowel, and perhaps a second one to glide to.</summary>
public sealed record Syllable(Consonant Consonant, double[] Vowel, double[] LastVowel)
{
    static readonly Dictionary<char, double[]> Vowels = new()
    {
        ['a'] = [800, 1250, 2650, 3500],
        ['e'] = [520, 1850, 2550, 3500],
        ['i'] = [360, 2150, 2850, 3600],
        ['o'] = [480, 900, 2500, 3400],
        ['u'] = [380, 850, 2350, 3300],
    };

    static readonly Dictionary<char, Consonant> Consonants = new()
    {
        ['b'] = new([250, 750, 2200, 3300], 0.028, 0.034, 0.10, 1100, 0.001),
        ['d'] = new([250, 1750, 2700, 3500], 0.028, 0.036, 0.07, 5600, 0.001),
        ['t'] = new([300, 1800, 2700, 3500], 0.018, 0.052, 0.09, 6500, 0.018),
        ['k'] = new([300, 1600, 2100, 3300], 0.022, 0.052, 0.125, 2600, 0.018),
        ['m'] = new([260, 1000, 2200, 3300], 0.030, 0),
        ['w'] = new([300, 620, 2200, 3300], 0.075, 0.012),
        ['y'] = new([280, 2250, 3000, 3600], 0.075, 0.012),
    };

    public static Syllable Read(string text)
    {
        if (text.Length is 2 or 3
            && Consonants.TryGetValue(text[0], out var consonant)
            && Vowels.TryGetValue(text[1], out var vowel)
            && Vowels.TryGetValue(text[^1], out var last))
            return new(consonant, vowel, last);
        throw new ScoreError($"'{text}' isn't a syllable: it needs one of {string.Concat(Consonants.Keys)},"
            + $" then one or two of {string.Concat(Vowels.Keys)}");
    }
}
