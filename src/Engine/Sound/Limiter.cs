namespace Hitline.Engine;

/// <summary>Turns the whole mix down for a moment when it is too loud for a device. Softer passages stay unchanged.</summary>
sealed class Limiter
{
    const double RecoverySeconds = 0.15;

    static readonly double recovery = 1 - Math.Exp(-1 / (RecoverySeconds * Mixer.Rate));

    double gain = 1;

    public void Process(Span<float> block)
    {
        for (var i = 0; i + 1 < block.Length; i += 2)
        {
            var peak = Math.Max(Math.Abs(block[i]), Math.Abs(block[i + 1]));
            gain += (1 - gain) * recovery;
            if (peak * gain > 1) gain = 1 / peak;
            block[i] *= (float)gain;
            block[i + 1] *= (float)gain;
        }
    }
}
