using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Band;

/// <summary>
/// A note for an instrument to play. Each has its own random source, so that the same note always sounds the same.
/// </summary>
public sealed record Tone(double Hertz, double Length, Random Random)
{
    public double Noise() => Random.NextDouble() * 2 - 1;
}

/// <summary>Returns a sound's value at a time in seconds. It has to be called for one sample after the other.</summary>
public delegate double Wave(double seconds);

/// <summary>An instrument of the band.</summary>
/// <param name="Level">Gain that makes the instrument as loud as the others.</param>
/// <param name="Tail">Seconds for which the instrument rings after the end of the note.</param>
/// <param name="Wide">Whether three copies play, on the left, in the middle and on the right, slightly out of tune.</param>
public sealed record Instrument(double Level, double Tail, Func<Tone, Wave> Play, bool Wide = false)
{
    static readonly Dictionary<string, Instrument> All =
        new[] { Struck.All, Held.All, Basses.All, Drums.All, Effects.All }.SelectMany(family => family).ToDictionary();

    public static Instrument Named(string name)
    {
        if (All.TryGetValue(name, out var instrument)) return instrument;
        throw new ScoreError($"there is no instrument '{name}'; use one of: {string.Join(", ", All.Keys)}");
    }
}
