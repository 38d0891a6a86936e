using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Voices;

/// <summary>The singing voice of a character.</summary>
public sealed record Voice
{
    /// <summary>MIDI key of the scale's first degree in the key of C.</summary>
    public int Home { get; init; } = 72;

    /// <summary>Size of the voice: below 1 sounds large and dark, above 1 small and bright.</summary>
    public double Size { get; init; } = 1;

    /// <summary>How much the higher harmonics lose; a small value sounds bright.</summary>
    public double Tilt { get; init; } = 0.9;

    /// <summary>How much stronger every second wave is, which makes the voice rough.</summary>
    public double Rough { get; init; }

    public double Breath { get; init; } = 0.02;

    /// <summary>Breath noise above the frequencies of the vowels.</summary>
    public double Air { get; init; } = 0.02;

    /// <summary>How fast the mouth moves from the consonant to the vowel; 1 is normal.</summary>
    public double Speed { get; init; } = 1;

    /// <summary>Semitones below its pitch at which a note starts, unless it slides over from the note before.</summary>
    public double Scoop { get; init; } = 1;

    /// <summary>Semitones by which the last note of a phrase rises at its end, or falls if negative.</summary>
    public double Flip { get; init; }

    public double VibratoRate { get; init; } = 5.5;
    public double VibratoDepth { get; init; } = 0.3;

    /// <summary>How much the vibrato changes the volume.</summary>
    public double Flutter { get; init; }

    /// <summary>How nasal the voice is: strengthens the second resonance, and a little those above.</summary>
    public double Nose { get; init; }

    static readonly Dictionary<string, Voice> Cast = new()
    {
        ["rio"] = new() { Size = 1.17, Scoop = 1.6, Flip = 5, VibratoRate = 5.8 },
        ["corvan"] = new() { Home = 60, Size = 0.86, Tilt = 0.85, Rough = 0.16, Breath = 0.035, Flip = -4, VibratoRate = 5 },
        ["mosslin"] = new() { Home = 48, Size = 0.74, Tilt = 0.7, Rough = 0.28, Breath = 0.05, Speed = 0.75, Scoop = 2, Flip = -6, VibratoRate = 4, VibratoDepth = 0.35 },
        ["vesper"] = new() { Home = 60, Size = 1.06, Tilt = 1.05, Breath = 0.11, Speed = 0.9, Scoop = 0.6, Flip = 3, VibratoRate = 7.2, VibratoDepth = 0.22, Flutter = 0.22 },
        ["klatch"] = new() { Home = 60, Size = 1.2, Tilt = 0.7, Rough = 0.07, Breath = 0.03, Air = 0.01, Speed = 1.5, Scoop = 0.4, Flip = 7, VibratoRate = 6.5, VibratoDepth = 0.15, Nose = 0.6 },
    };

    public static IReadOnlyCollection<string> Names => Cast.Keys;

    public static Voice Named(string name)
    {
        if (Cast.TryGetValue(name, out var voice)) return voice;
        throw new ScoreError($"there is no singer '{name}'; use one of: {string.Join(", ", Cast.Keys)}");
    }
}
