namespace Hitline.Engine;

/// <summary>No device: the game's own frames pull the samples, and what was pulled counts as heard.</summary>
public sealed class StepOutput(Mixer mixer) : ISoundOutput
{
    readonly float[] buffer = new float[1024];
    double due;

    /// <summary>Gets all samples, left and right in turn.</summary>
    public Action<ReadOnlySpan<float>>? Recorder { get; set; }

    public double Delay => 0;

    public double Advance(double seconds)
    {
        due += seconds * Mixer.Rate;
        while (Math.Round(due) >= 1)
        {
            var piece = buffer.AsSpan(0, 2 * (int)Math.Min(Math.Round(due), buffer.Length / 2));
            mixer.Fill(piece);
            Recorder?.Invoke(piece);
            due -= piece.Length / 2;
        }
        return mixer.Frame;
    }
}
