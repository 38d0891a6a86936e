using Hitline.Base;

namespace Hitline.Engine;

/// <summary>No device: the game's own frames pull the samples, and what was pulled counts as heard.</summary>
public sealed class StepOutput(Mixer mixer) : ISoundOutput
{
    readonly float[] buffer = new float[1024];
    double due;
    double steppedAt = Clock.Seconds;

    /// <summary>Gets all samples, left and right in turn.</summary>
    public Action<ReadOnlySpan<float>>? Recorder { get; set; }

    public double Delay => 0;

    public double HeardAt(double moment) => mixer.Frame + (moment - steppedAt) * Mixer.Rate;

    public void Advance(double seconds, double now)
    {
        steppedAt = now;
        due += seconds * Mixer.Rate;
        while (Math.Round(due) >= 1)
        {
            var piece = buffer.AsSpan(0, 2 * (int)Math.Min(Math.Round(due), buffer.Length / 2));
            mixer.Fill(piece);
            Recorder?.Invoke(piece);
            due -= piece.Length / 2;
        }
    }
}
