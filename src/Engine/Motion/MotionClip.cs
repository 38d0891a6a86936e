using System.Numerics;

namespace Hitline.Engine;

/// <summary>A value at a moment, and how the motion towards it goes.</summary>
public readonly record struct KeyFrame(float Time, Vector4 Value, Ease Ease = Ease.Linear)
{
    public KeyFrame(float time, float value, Ease ease = Ease.Linear) : this(time, new Vector4(value, 0, 0, 0), ease) { }
    public KeyFrame(float time, Vector2 value, Ease ease = Ease.Linear) : this(time, new Vector4(value, 0, 0), ease) { }
}

/// <summary>One channel of one object on its way through a clip.</summary>
/// <param name="Path">From the animated object down to the one that is moved; empty for the object itself.</param>
/// <param name="Keys">In the order of their times, at least one.</param>
public sealed record Track(string Path, Channel Channel, params KeyFrame[] Keys)
{
    internal Vector4 At(float time)
    {
        var next = 0;
        while (next < Keys.Length && Keys[next].Time <= time) next++;
        if (next == 0) return Keys[0].Value;
        if (next == Keys.Length || Channel.IsStepped) return Keys[next - 1].Value;
        var (from, to) = (Keys[next - 1], Keys[next]);
        return Vector4.Lerp(from.Value, to.Value, to.Ease.At((time - from.Time) / (to.Time - from.Time)));
    }
}

/// <summary>Something that happens at a moment of a clip.</summary>
public sealed record ClipEvent(float Time, Action<Node> Happen);

/// <summary>A named motion of an object and what lies below it.</summary>
public sealed record MotionClip(string Name, float Length, bool Loops, params Track[] Tracks)
{
    public ClipEvent[] Events { get; init; } = [];
}
