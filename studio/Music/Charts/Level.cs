using Hitline.Rules.Config;

namespace Hitline.Studio.Music.Charts;

/// <summary>One of the four difficulties.</summary>
/// <param name="Suffix">Of the chart's file name.</param>
/// <param name="Water">Seconds that a note needs from the waterline to the hit line.</param>
/// <param name="Density">The player's taps a second while they sing, as far as the tune has as many.</param>
/// <param name="Gap">Least seconds between two taps; within these limits it gives the density.</param>
/// <param name="LaneGap">Least seconds between two taps on one lane.</param>
/// <param name="IsThinned">On the lower levels the game drops notes where too many fall together.</param>
/// <param name="IsOnBeat">Nothing is tapped between the beats.</param>
/// <param name="HasExtras">Double taps, taps under long notes, and the fills of the lead instrument.</param>
public sealed record Level(string Suffix, Range Water, Range Density, Range Gap, Range LaneGap, bool IsThinned = false, bool IsOnBeat = false, bool HasExtras = false)
{
    const double WaterLength = 775 / 192.0; // from the waterline to the hit line, in units of the world

    public static readonly Level[] All =
    [
        new("-easy", new(1.01, 0.91), new(0.9, 1.3), new(0.44, 0.60), new(0.64, 0.50), IsThinned: true, IsOnBeat: true),
        new("", new(0.86, 0.76), new(1.15, 2.2), new(0.24, 0.50), new(0.42, 0.34), IsThinned: true),
        new("-hard", new(0.70, 0.61), new(1.9, 3.2), new(0.16, 0.34), new(0.28, 0.22)),
        new("-hell", new(0.52, 0.46), new(2.8, 4.7), new(0.095, 0.17), new(0.24, 0.19), HasExtras: true),
    ];

    public static Level Hardest => All[^1];

    /// <summary>Speed of the notes as a multiple of the game's usual one.</summary>
    public double Speed(int grade) => UnitsPerSecond(grade) / GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>The game holds only notes that are long enough on the screen, also when a stage or a boost slows them.</summary>
    public double ShortestHold(int grade)
    {
        const double LeastLength = 2.8, Slowest = 0.8;
        return Math.Max(0.45, Math.Ceiling(100 * LeastLength / (Slowest * UnitsPerSecond(grade))) / 100);
    }

    double UnitsPerSecond(int grade) => WaterLength / Water.At(grade);
}

/// <summary>From a first value, that of songs of grade 0, to a last, that of grade 10.</summary>
public readonly record struct Range(double First, double Last)
{
    public double At(int grade) => First + (Last - First) * grade / 10;
}
