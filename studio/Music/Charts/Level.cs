using Hitline.Rules.Config;

namespace Hitline.Studio.Music.Charts;

/// <summary>How charts are made for one of the four difficulties.</summary>
/// <param name="Suffix">Suffix of the chart's file name.</param>
/// <param name="ApproachSeconds">Seconds that a note needs from the waterline to the hit line.</param>
/// <param name="Density">Taps per second while the player's singer sings, if the tune has that many notes.</param>
/// <param name="Gap">
/// Limits of the shortest time between two taps, in seconds. The actual time between them is chosen to reach the density.
/// </param>
/// <param name="LaneGap">Shortest time between two taps on the same lane, in seconds.</param>
/// <param name="IsThinned">Whether the game drops notes at this difficulty where too many fall together.</param>
/// <param name="IsOnBeat">Whether only notes on the beat are tapped.</param>
/// <param name="HasExtras">Whether there are double taps, taps during long notes, and the fills of the lead instrument.</param>
public sealed record Level(
    string Suffix, Range ApproachSeconds, Range Density, Range Gap, Range LaneGap,
    bool IsThinned = false, bool IsOnBeat = false, bool HasExtras = false)
{
    const double ApproachLength = 775 / 192.0; // from the waterline to the hit line, in units of the world

    public static readonly Level[] All =
    [
        new("-easy", new(1.01, 0.91), new(0.9, 1.3), new(0.44, 0.60), new(0.64, 0.50), IsThinned: true, IsOnBeat: true),
        new("", new(0.86, 0.76), new(1.15, 2.2), new(0.24, 0.50), new(0.42, 0.34), IsThinned: true),
        new("-hard", new(0.70, 0.61), new(1.9, 3.2), new(0.16, 0.34), new(0.28, 0.22)),
        new("-hell", new(0.52, 0.46), new(2.8, 4.7), new(0.095, 0.17), new(0.24, 0.19), HasExtras: true),
    ];

    public static Level Hardest => All[^1];

    /// <summary>Returns the speed of the notes as a multiple of the game's default speed.</summary>
    public double Speed(int grade) => UnitsPerSecond(grade) / GameConfig.DEFAULT_BOX_SPEED;

    /// <summary>
    /// Returns the length of the shortest hold note, in seconds. The game treats notes as taps if they are too short on the
    /// screen, and a stage or a boost can slow them and make them shorter.
    /// </summary>
    public double MinHoldSeconds(int grade)
    {
        const double MinLength = 2.8, Slowest = 0.8;
        return Math.Max(0.45, Math.Ceiling(100 * MinLength / (Slowest * UnitsPerSecond(grade))) / 100);
    }

    double UnitsPerSecond(int grade) => ApproachLength / ApproachSeconds.At(grade);
}

/// <summary>A value that depends on the song's grade: First for grade 0, Last for grade 10.</summary>
public readonly record struct Range(double First, double Last)
{
    public double At(int grade) => First + (Last - First) * grade / 10;
}
