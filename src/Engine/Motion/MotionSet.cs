namespace Hitline.Engine;

/// <summary>A named state of an <see cref="Animator"/>: the clip that plays in it, and how fast.</summary>
public sealed record MotionState(string Name, MotionClip Clip)
{
    public float Speed { get; init; } = 1;

    /// <summary>The number parameter that multiplies the speed.</summary>
    public string? SpeedParameter { get; init; }

    /// <summary>Seconds in which the new motion takes over from the old pose, however fast its clip plays.</summary>
    public float Blend { get; init; }
}

/// <summary>A way from a state (none: from any) to another: when a trigger is set, or else when the clip has ended.</summary>
public sealed record MotionChange(string? From, string To, string? Trigger = null);

/// <summary>The states of an animated object and the ways between them. One set serves many objects.</summary>
public sealed class MotionSet(IReadOnlyList<MotionState> states, IReadOnlyList<MotionChange> changes) : IShared
{
    readonly Dictionary<string, MotionState> byName = states.ToDictionary(state => state.Name);

    /// <summary>The first one is where an object begins.</summary>
    public IReadOnlyList<MotionState> States { get; } = states;
    public MotionChange[] Changes { get; } = [.. changes];

    public HashSet<string> Triggers { get; } = [.. changes.Select(change => change.Trigger).OfType<string>()];
    public HashSet<string> Numbers { get; } = [.. states.Select(state => state.SpeedParameter).OfType<string>()];

    public MotionState? Find(string name) => byName.GetValueOrDefault(name);
}
