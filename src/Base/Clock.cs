using System.Diagnostics;

namespace Hitline.Base;

/// <summary>Wall clock and stopwatch. Hosts and tests replace both.</summary>
public static class Clock
{
    static readonly Func<DateTime> systemTime = () => DateTime.Now;
    static readonly Func<double> stopwatch = () => SystemSeconds;

    /// <summary>The machine's own stopwatch, in seconds. It runs on while the game's clock is stopped or replaced.</summary>
    public static double SystemSeconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    /// <summary>Source of <see cref="Now"/>; tests can set a fixed date here.</summary>
    public static Func<DateTime> LocalTime { get; set; } = systemTime;

    /// <summary>Source of <see cref="Seconds"/>; must never run backwards.</summary>
    public static Func<double> RealTime { get; set; } = stopwatch;

    public static DateTime Now => LocalTime();

    public static DateTime UtcNow => LocalTime().ToUniversalTime();

    /// <summary>Real time in seconds, counted from some moment before the program started.</summary>
    public static double Seconds => RealTime();

    public static void Reset() => (LocalTime, RealTime) = (systemTime, stopwatch);
}
