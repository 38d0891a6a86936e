using static System.Math;

namespace Hitline.Studio.Music.Sound;

/// <summary>A second-order filter. Copying it copies its state, so an unused one can serve as a template.</summary>
public struct Filter
{
    double b0, b1, b2, a1, a2, x1, x2, y1, y2;

    public double Run(double x)
    {
        var y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        (x2, x1, y2, y1) = (x1, x, y1, y);
        return y;
    }

    /// <summary>Changes the filter's settings while it runs. Replacing it by a new filter would buzz.</summary>
    public void Retune(Filter to)
    {
        to.x1 = x1;
        to.x2 = x2;
        to.y1 = y1;
        to.y2 = y2;
        this = to;
    }

    public static Filter Low(double hertz, double q = 0.707)
    {
        var (c, a) = At(hertz, q);
        return Make((1 - c) / 2, 1 - c, (1 - c) / 2, 1 + a, -2 * c, 1 - a);
    }

    public static Filter High(double hertz, double q = 0.707)
    {
        var (c, a) = At(hertz, q);
        return Make((1 + c) / 2, -1 - c, (1 + c) / 2, 1 + a, -2 * c, 1 - a);
    }

    public static Filter Band(double hertz, double q)
    {
        var (c, a) = At(hertz, q);
        return Make(a, 0, -a, 1 + a, -2 * c, 1 - a);
    }

    public static Filter Peak(double hertz, double q, double decibels)
    {
        var (c, a) = At(hertz, q);
        var g = Pow(10, decibels / 40);
        return Make(1 + a * g, -2 * c, 1 - a * g, 1 + a / g, -2 * c, 1 - a / g);
    }

    public static Filter Shelf(double hertz, double decibels)
    {
        var (c, a) = At(hertz, 0.707);
        double g = Pow(10, decibels / 40), r = 2 * Sqrt(g) * a;
        return Make(g * (g + 1 + (g - 1) * c + r), -2 * g * (g - 1 + (g + 1) * c), g * (g + 1 + (g - 1) * c - r),
            g + 1 - (g - 1) * c + r, 2 * (g - 1 - (g + 1) * c), g + 1 - (g - 1) * c - r);
    }

    static (double Cos, double Alpha) At(double hertz, double q)
    {
        var w = 2 * PI * hertz / Stereo.Rate;
        return (Cos(w), Sin(w) / (2 * q));
    }

    static Filter Make(double b0, double b1, double b2, double a0, double a1, double a2) =>
        new() { b0 = b0 / a0, b1 = b1 / a0, b2 = b2 / a0, a1 = a1 / a0, a2 = a2 / a0 };
}
