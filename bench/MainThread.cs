using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Hitline.Bench;

/// <summary>The main thread's own work: a software renderer paints on others, and the machine has other things to do.</summary>
static class MainThread
{
    public static double Milliseconds(Action work)
    {
        var before = Now();
        work();
        return Now() - before;
    }

    /// <summary>Milliseconds that the thread has worked so far.</summary>
    public static unsafe double Now()
    {
        var time = stackalloc long[2];
        return OperatingSystem.IsLinux() && GetTime(3, time) == 0
            ? time[0] * 1e3 + time[1] / 1e6 : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;

        [DllImport("libc", EntryPoint = "clock_gettime")]
        static extern int GetTime(int clock, long* time);
    }
}
