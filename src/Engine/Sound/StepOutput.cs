namespace Hitline.Engine;

/// <summary>An output without a sound device: the game's frames pull the samples, which then count as heard.</summary>
public sealed class StepOutput(Mixer mixer) : ISoundOutput
{
    readonly float[] buffer = new float[1024];
    double due;

    /// <summary>Receives all samples, left and right alternating.</summary>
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
