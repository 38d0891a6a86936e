namespace Hitline.Studio.Music.Charts;

/// <summary>One of the four difficulties.</summary>
/// <param name="Suffix">Of the chart's file name.</param>
/// <param name="Speed">Of the notes, for a song of grade 0.</param>
/// <param name="Gap">Least seconds between two taps.</param>
/// <param name="LaneGap">Least seconds between two taps on one lane.</param>
/// <param name="IsThinned">On the lower levels the game drops notes where too many fall together.</param>
/// <param name="HasExtras">Double taps, and the fills of the lead instrument.</param>
public sealed record Level(string Suffix, double Speed, Range Gap, Range LaneGap, bool IsThinned = false, bool HasExtras = false)
{
    public static readonly Level[] All =
    [
        new("-easy", 1, new(.64, .42), new(.64, .50), IsThinned: true),
        new("", 1.15, new(.37, .26), new(.42, .34), IsThinned: true),
        new("-hard", 1.35, new(.17, .08), new(.26, .18)),
        new("-hell", 1.6, new(.12, .08), new(.22, .15), HasExtras: true),
    ];
}

/// <summary>A value for songs of grade 0, and one for grade 10.</summary>
public readonly record struct Range(double First, double Last)
{
    public double At(int grade) => First + (Last - First) * grade / 10;
}
