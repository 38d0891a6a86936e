using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>The stopwatch, less the time for which the game was suspended. May be read from any thread.</summary>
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
            lock (gate) return (stoppedAt ?? Clock.Watch) - suspended;
        }
    }

    /// <param name="moment">In these seconds; what has passed since then doesn't count either.</param>
    public void Stop(double moment)
    {
        lock (gate) stoppedAt ??= moment + suspended;
    }

    public void Start()
    {
        lock (gate)
        {
            if (stoppedAt is { } since) suspended += Clock.Watch - since;
            stoppedAt = null;
        }
    }
}
