namespace Hitline.Studio.Music.Sound;

/// <summary>A sawtooth wave with hardly any aliasing.</summary>
public struct Saw(double phase)
{
    double phase = phase;

    public double Next(double hertz)
    {
        var step = hertz / Stereo.Rate;
        phase += step;
        if (phase >= 1) phase -= 1;
        var value = 2 * phase - 1;
        if (phase < step)
        {
            var x = phase / step;
            value -= x + x - x * x - 1;
        }
        else if (phase > 1 - step)
        {
            var x = (phase - 1) / step;
            value -= x * x + x + x + 1;
        }
        return value;
    }
}
