using static System.Math;

namespace Hitline.Studio.Music.Sound;

/// <summary>Envelopes: the volume of a note over time.</summary>
public static class Envelope
{
    /// <summary>For struck notes: fades to about a third within the given seconds.</summary>
    public static double Fall(double t, double seconds, double attack = 0.0008) => Min(1, t / attack) * Exp(-t / seconds);

    /// <summary>For held notes: rises, stays up for the note's length, then fades.</summary>
    public static double Hold(double t, double length, double attack, double release) =>
        Min(1, t / attack) * Clamp(1 - (t - length) / release, 0, 1);

    public static double Smooth(double x)
    {
        x = Clamp(x, 0, 1);
        return x * x * (3 - 2 * x);
    }
}
