namespace Hitline.Engine;

/// <summary>
/// Tells which frame an output has reached at any moment. A device asks for samples in uneven gulps; this smooths them
/// against the stopwatch, and follows the device where the two drift apart.
/// </summary>
public sealed class OutputClock
{
    const double SmoothingSeconds = 2;
    const double BreakSeconds = 0.1;

    // Written by the audio thread alone
    double offset;
    long end;
    int gulps;

    /// <summary>The device asks for <paramref name="count"/> frames from <paramref name="frame"/> on.</summary>
    public void Pulled(long frame, int count, double now)
    {
        var error = frame - now * Mixer.Rate - offset;
        if (Math.Abs(error) > BreakSeconds * Mixer.Rate) gulps = 0;
        gulps++;
        var share = Math.Max(1.0 / gulps, count / (SmoothingSeconds * Mixer.Rate));
        Volatile.Write(ref offset, offset + error * share);
        Volatile.Write(ref end, frame + count);
    }

    /// <summary>Another device begins: its rhythm is learnt anew.</summary>
    public void Restart() => gulps = 0;

    /// <summary>Stands still soon after the device has stopped asking.</summary>
    public double FrameAt(double now) =>
        Math.Min(now * Mixer.Rate + Volatile.Read(ref offset), Volatile.Read(ref end) + BreakSeconds * Mixer.Rate / 2);
}
