namespace Hitline.Studio.Music.Sound;

/// <summary>The reverb of a room, made of eight echoes that feed each other.</summary>
/// <param name="Seconds">How long the room rings, in seconds.</param>
/// <param name="Brightness">How well the room keeps high frequencies: 1 keeps them all, lower values lose them sooner.</param>
/// <param name="Delay">Seconds before the first echo.</param>
public sealed record Reverb(double Seconds, double Level, double Brightness, double Delay)
{
    static readonly int[] Sizes = [1123, 1327, 1531, 1733, 1949, 2143, 2341, 2543];

    /// <summary>Adds the reverb of a dry sound to another sound.</summary>
    public void AddTo(Stereo dry, Stereo to)
    {
        var lines = Sizes.Select(size => new float[size]).ToArray();
        var keep = Sizes.Select(size => Math.Pow(10, -3.0 * size / (Seconds * Stereo.Rate))).ToArray();
        double[] soft = new double[8], echo = new double[8];
        var at = new int[8];
        Filter left = Filter.High(250), right = Filter.High(250);
        var delay = (int)(Delay * Stereo.Rate);
        for (var i = delay; i < dry.Length; i++)
        {
            double a = left.Run(dry.Left[i - delay]), b = right.Run(dry.Right[i - delay]), sum = 0;
            for (var k = 0; k < 8; k++)
            {
                soft[k] += Brightness * (lines[k][at[k]] - soft[k]);
                echo[k] = soft[k] * keep[k];
                sum += echo[k];
            }
            for (var k = 0; k < 8; k++)
            {
                lines[k][at[k]] = (float)(echo[k] - sum / 4 + (k % 2 == 0 ? a : b) * 0.35);
                if (++at[k] == Sizes[k]) at[k] = 0;
            }
            to.Left[i] += (float)(Level * (echo[0] + echo[2] - echo[4] + echo[6]));
            to.Right[i] += (float)(Level * (echo[1] - echo[3] + echo[5] + echo[7]));
        }
    }
}
