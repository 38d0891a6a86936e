namespace Hitline.Engine;

/// <summary>A named state of an <see cref="Animator"/>: the clip that plays in it, and how fast.</summary>
public sealed record MotionState(string Name, MotionClip Clip)
{
    public float Speed { get; init; } = 1;

    /// <summary>The number parameter that multiplies the speed; null for none.</summary>
    public string? SpeedParameter { get; init; }

    /// <summary>Seconds in which the previous pose blends into this state, whatever the speed of its clip.</summary>
    public float Blend { get; init; }
}

/// <summary>A transition from one state (null for any) to another, on its trigger or else at the end of the clip.</summary>
public sealed record MotionTransition(string? From, string To, string? Trigger = null);

/// <summary>The states of an animated object and the transitions between them. Many objects can share one set.</summary>
public sealed class StateMachine(IReadOnlyList<MotionState> states, IReadOnlyList<MotionTransition> transitions) : IShared
{
    readonly Dictionary<string, MotionState> byName = states.ToDictionary(state => state.Name);

    /// <summary>All states; objects begin in the first one.</summary>
    public IReadOnlyList<MotionState> States { get; } = states;
    public MotionTransition[] Transitions { get; } = [.. transitions];

    public HashSet<string> Triggers { get; } = [.. transitions.Select(change => change.Trigger).OfType<string>()];
    public HashSet<string> Numbers { get; } = [.. states.Select(state => state.SpeedParameter).OfType<string>()];

    public MotionState? Find(string name) => byName.GetValueOrDefault(name);
}
