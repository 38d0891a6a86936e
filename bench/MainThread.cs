using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Hitline.Bench;

/// <summary>
/// Measures the processor time of the main thread alone, so that neither a software renderer's threads nor other programs count.
/// </summary>
static class MainThread
{
    public static double Milliseconds(Action work)
    {
        var before = Now();
        work();
        return Now() - before;
    }

    /// <summary>
    /// Processor time that the current thread has used, in milliseconds; elapsed time where the system can't tell.
    /// </summary>
    public static unsafe double Now()
    {
        var time = stackalloc long[2];
        return OperatingSystem.IsLinux() && GetTime(3, time) == 0
            ? time[0] * 1e3 + time[1] / 1e6 : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

        [DllImport("libc", EntryPoint = "clock_gettime")]
        static extern int GetTime(int clock, long* time);
    }
}
