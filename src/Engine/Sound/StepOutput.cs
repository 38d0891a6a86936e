namespace Hitline.Engine;

/// <summary>
/// An output without a device and without a clock: the samples are pulled by exact steps, and what was pulled is heard.
/// </summary>
public sealed class StepOutput(Mixer mixer) : ISoundOutput
{
    readonly float[] buffer = new float[1024];
    double due;

    /// <summary>Hears all samples, left and right in turn.</summary>
    public Action<ReadOnlySpan<float>>? Recorder { get; set; }

    public double Delay => 0;

    public double HeardAt(double seconds) => mixer.Frame;

    public void Advance(double seconds)
    {
        due += seconds * Mixer.Rate;
        while (due >= 1)
        {
            var piece = buffer.AsSpan(0, (int)Math.Min(due, buffer.Length / 2) * 2);
            mixer.Fill(piece);
            Recorder?.Invoke(piece);
            due -= piece.Length / 2;
        }
    }
}
