namespace Hitline.Studio.Music.Charts;

/// <summary>One of the four difficulties.</summary>
/// <param name="Suffix">Of the chart's file name.</param>
/// <param name="Speed">Of the notes, for a song of grade 0.</param>
/// <param name="Density">The player's taps a second while they sing, as far as the tune has as many.</param>
/// <param name="Gap">Least seconds between two taps; within these limits it gives the density.</param>
/// <param name="LaneGap">Least seconds between two taps on one lane.</param>
/// <param name="IsThinned">On the lower levels the game drops notes where too many fall together.</param>
/// <param name="HasExtras">Double taps, and the fills of the lead instrument.</param>
public sealed record Level(string Suffix, double Speed, Range Density, Range Gap, Range LaneGap, bool IsThinned = false, bool HasExtras = false)
{
    public static readonly Level[] All =
    [
        new("-easy", 1, new(.9, 1.5), new(.42, .70), new(.64, .50), IsThinned: true),
        new("", 1.15, new(1.4, 2.2), new(.24, .45), new(.42, .34), IsThinned: true),
        new("-hard", 1.35, new(1.9, 3.3), new(.08, .34), new(.26, .18)),
        new("-hell", 1.6, new(2.8, 4.7), new(.08, .12), new(.22, .15), HasExtras: true),
    ];
}

/// <summary>From a first value, that of songs of grade 0, to a last, that of grade 10.</summary>
public readonly record struct Range(double First, double Last)
{
    public double At(int grade) => First + (Last - First) * grade / 10;
}
