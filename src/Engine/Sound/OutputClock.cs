namespace Hitline.Engine;

/// <summary>
/// Tells which frame an output plays at any moment. As a device requests samples in uneven portions, the clock smooths them
/// with the stopwatch, and follows the device when the two drift apart.
/// </summary>
public sealed class OutputClock
{
    const double SmoothingSeconds = 2;
    const double MaxGapSeconds = 0.1;

    // Only written by the audio thread
    double offset;
    long end;
    int pullCount;

    /// <summary>Called when the device requests <paramref name="count"/> frames, from <paramref name="frame"/> on.</summary>
    public void OnPull(long frame, int count, double now)
    {
        var error = frame - now * Mixer.Rate - offset;
        if (Math.Abs(error) > MaxGapSeconds * Mixer.Rate) pullCount = 0;
        pullCount++;
        var weight = Math.Max(1.0 / pullCount, count / (SmoothingSeconds * Mixer.Rate));
        Volatile.Write(ref offset, offset + error * weight);
        Volatile.Write(ref end, frame + count);
    }

    /// <summary>Called when another device is used, whose timing has to be learnt again.</summary>
    public void Restart() => pullCount = 0;

    /// <summary>Returns the frame heard at a time. Stops growing soon after the device has stopped requesting samples.</summary>
    public double FrameAt(double now) =>
        Math.Min(now * Mixer.Rate + Volatile.Read(ref offset), Volatile.Read(ref end) + MaxGapSeconds * Mixer.Rate / 2);
}
