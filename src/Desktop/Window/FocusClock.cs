using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>A stopwatch that leaves out the time for which the game was suspended. Can be read from any thread.</summary>
sealed class FocusClock
{
    readonly Lock gate = new();
    double suspended;
    double? stoppedAt;

    public bool IsStopped => stoppedAt is not null;

    public double Seconds
    {
        get
        {
            lock (gate) return (stoppedAt ?? Clock.SystemSeconds) - suspended;
        }
    }

    /// <param name="moment">The clock's time at which it stops. Time that has passed since then isn't counted.</param>
    public void Stop(double moment)
    {
        lock (gate) stoppedAt ??= moment + suspended;
    }

    public void Start()
    {
        lock (gate)
        {
            if (stoppedAt is { } since) suspended += Clock.SystemSeconds - since;
            stoppedAt = null;
        }
    }
}
