namespace Hitline.Studio.Music.Sound;

/// <summary>A stereo sound of 44,100 samples a second.</summary>
public sealed class Stereo(int length)
{
    public const int Rate = 44100;

    /// <summary>Left, then right.</summary>
    public readonly float[][] Sides = [new float[length], new float[length]];

    public float[] Left => Sides[0];
    public float[] Right => Sides[1];
    public int Length => Left.Length;
    public double Seconds => Length / (double)Rate;

    public Stereo Cut(int from, int count)
    {
        var part = new Stereo(count);
        Array.Copy(Left, from, part.Left, 0, count);
        Array.Copy(Right, from, part.Right, 0, count);
        return part;
    }

    public void Scale(double gain)
    {
        foreach (var side in Sides)
            for (var i = 0; i < side.Length; i++) side[i] *= (float)gain;
    }

    public void Add(Stereo other, int at = 0, float gain = 1)
    {
        var count = Math.Min(other.Length, Length - at);
        for (var i = 0; i < count; i++)
        {
            Left[at + i] += gain * other.Left[i];
            Right[at + i] += gain * other.Right[i];
        }
    }

    /// <summary>Runs each side through its own copies of the filters.</summary>
    public void Filter(params Filter[] filters) => Parallel.ForEach(Sides, side =>
    {
        foreach (var filter in filters)
        {
            var state = filter;
            for (var i = 0; i < side.Length; i++) side[i] = (float)state.Run(side[i]);
        }
    });

    public static double Hertz(double key) => 440 * Math.Pow(2, (key - 69) / 12);
    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);
}
