using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Music.Band;

/// <summary>What an instrument is asked for. The random source is its own, so that the same note always sounds the same.</summary>
public sealed record Tone(double Hertz, double Length, Random Random)
{
    public double Noise() => Random.NextDouble() * 2 - 1;
}

/// <summary>The value of a sound at a time in seconds; it is asked sample after sample.</summary>
public delegate double Wave(double seconds);

/// <summary>An instrument of the band.</summary>
/// <param name="Level">Brings it to the loudness of the others.</param>
/// <param name="Tail">Seconds it rings on after the note.</param>
/// <param name="Wide">Three of them play, left, middle and right, a little out of tune.</param>
public sealed record Instrument(double Level, double Tail, Func<Tone, Wave> Play, bool Wide = false)
{
    static readonly Dictionary<string, Instrument> All =
        new[] { Struck.All, Held.All, Basses.All, Drums.All, Effects.All }.SelectMany(family => family).ToDictionary();

    public static Instrument Named(string name) =>
        All.TryGetValue(name, out var instrument) ? instrument : throw new ScoreError($"no instrument is called '{name}'; there are {string.Join(", ", All.Keys)}");
}
