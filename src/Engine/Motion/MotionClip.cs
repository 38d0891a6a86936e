using System.Numerics;

namespace Hitline.Engine;

/// <summary>A value at a time in a clip, and the easing towards it.</summary>
public readonly record struct KeyFrame(float Time, Vector4 Value, Ease Ease = Ease.Linear)
{
    public KeyFrame(float time, float value, Ease ease = Ease.Linear) : this(time, new Vector4(value, 0, 0, 0), ease) { }
    public KeyFrame(float time, Vector2 value, Ease ease = Ease.Linear) : this(time, new Vector4(value, 0, 0), ease) { }
}

/// <summary>The animation of one channel of one object in a clip.</summary>
/// <param name="Path">Path from the animated object to the child that is moved; empty for the object itself.</param>
/// <param name="Keys">At least one, sorted by time.</param>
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

/// <summary>An action that runs at a time in a clip.</summary>
public sealed record ClipEvent(float Time, Action<Node> Callback);

/// <summary>A named animation of an object and its children.</summary>
public sealed record MotionClip(string Name, float Length, bool Loops, params Track[] Tracks)
{
    public ClipEvent[] Events { get; init; } = [];
}
