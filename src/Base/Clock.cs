using System.Diagnostics;

namespace Hitline.Base;

/// <summary>Wall clock and stopwatch. Hosts and tests replace both.</summary>
public static class Clock
{
    static readonly Func<DateTime> systemTime = () => DateTime.Now;
    static readonly Func<double> stopwatch = () => Watch;

    /// <summary>The machine's own stopwatch, in seconds: it goes on while the game's clock stands still or is replaced.</summary>
    public static double Watch => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <summary>Answers <see cref="Now"/>; a fixed date can be put here.</summary>
    public static Func<DateTime> LocalTime { get; set; } = systemTime;

    /// <summary>Answers <see cref="Seconds"/>; never runs backwards.</summary>
    public static Func<double> RealTime { get; set; } = stopwatch;

    public static DateTime Now => LocalTime();

    public static DateTime UtcNow => LocalTime().ToUniversalTime();

    /// <summary>Real seconds since some moment before the start of the program.</summary>
    public static double Seconds => RealTime();

    public static void Reset() => (LocalTime, RealTime) = (systemTime, stopwatch);
}
