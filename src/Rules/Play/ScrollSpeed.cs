namespace Hitline.Rules.Play;

/// <summary>The speed of the notes. Gradual changes advance in fixed steps, so that the frame rate doesn't matter.</summary>
public sealed class ScrollSpeed(float start)
{
    const double StepTime = 1 / 120.0;

    record struct Ramp(float From, float To, double Start, double Duration);

    readonly List<Ramp> ramps = new(8);

    /// <summary>The current speed, in world units per second.</summary>
    public float Speed { get; private set; } = start;

    /// <summary>The speed at which the run began.</summary>
    public float Start { get; } = start;

    internal double NextStep { get; private set; } = double.PositiveInfinity;

    /// <summary>Changes to a multiple of the start speed, over some seconds. Returns false for a speed of 0 or less.</summary>
    internal bool ChangeTo(float multiple, double duration, double now) => Change(Start * multiple, duration, now);

    internal bool Add(float amount, double duration, double now) => Change(Speed + amount, duration, now);

    bool Change(float speed, double duration, double now)
    {
        if (!(speed > 0) || !float.IsFinite(speed)) return false;
        if (!(duration > 0))
        {
            Speed = speed;
            return true;
        }
        ramps.Add(new Ramp(Speed, speed, now, duration));
        NextStep = Math.Min(NextStep, now + StepTime);
        return true;
    }

    /// <summary>Advances the gradual changes. If there are several, the one that started last decides until it ends.</summary>
    internal void Step(double now)
    {
        for (var i = 0; i < ramps.Count;)
        {
            var (from, to, began, duration) = ramps[i];
            var progress = (now - began) / duration;
            Speed = progress >= 1 ? to : from + (to - from) * (float)progress;
            if (progress >= 1) ramps.RemoveAt(i);
            else i++;
        }
        NextStep = ramps.Count > 0 ? now + StepTime : double.PositiveInfinity;
    }

    /// <summary>Moves the gradual changes along when song time jumps.</summary>
    internal void Shift(double by)
    {
        for (var i = 0; i < ramps.Count; i++) ramps[i] = ramps[i] with { Start = ramps[i].Start + by };
        NextStep += by;
    }
}
