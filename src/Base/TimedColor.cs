namespace Hitline.Base;

/// <summary>A colour and the seconds in which it is reached.</summary>
public sealed class TimedColor
{
    public float r = 1, g = 1, b = 1, a = 1, time;

    public Color Color => new(r, g, b, a);
}
