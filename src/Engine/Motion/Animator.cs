using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Plays an animation clip on its object for each named state, one state at a time. A trigger stays set until a change of
/// state uses it or it is reset. Unknown parameters are ignored.
/// </summary>
public sealed class Animator : Component
{
    record struct BoundTrack(EngineObject Target, Node Node, Track Track);

    static readonly List<Animator> all = [];
    static readonly List<Animator> advancing = [];

    readonly Dictionary<MotionClip, BoundTrack[]> bindings = [];
    readonly HashSet<string> triggers = [];
    readonly Dictionary<string, float> numbers = [];
    StateMachine? stateMachine;
    BoundTrack[] tracks = [];
    Vector4[] startValues = [];
    bool[] snaps = [];
    float sinceEntry;

    /// <summary>The available states. Replacing them starts again with the first state.</summary>
    public StateMachine? StateMachine
    {
        get => stateMachine;
        set
        {
            stateMachine = value;
            State = null;
            if (IsCreated) Begin();
        }
    }

    /// <summary>Playback speed; 0 freezes the animation.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether the animation is frozen for now. Playing a state also resumes it.</summary>
    public bool IsPaused { get; set; }

    float EffectiveSpeed => IsPaused ? 0 : Speed;

    public MotionState? State { get; private set; }

    /// <summary>Time since the start of the state's clip, in seconds. Keeps growing while the clip loops.</summary>
    public float Time { get; private set; }

    /// <summary>How often the clip has been played: 2.5 is halfway through the third time.</summary>
    public float NormalizedTime => State is { Clip.Length: > 0 } ? Time / State.Clip.Length : 1;

    /// <summary>The playback speed of the current state, from its own speed and its number parameter.</summary>
    public float StateSpeed
    {
        get
        {
            if (State is null) return 0;
            var factor = State.SpeedParameter is { } name ? numbers.GetValueOrDefault(name, 1) : 1;
            return State.Speed * factor;
        }
    }

    public bool Has(string parameter) =>
        stateMachine is not null
        && (stateMachine.Triggers.Contains(parameter) || stateMachine.Numbers.Contains(parameter));

    public void Set(string trigger)
    {
        if (stateMachine?.Triggers.Contains(trigger) == true) triggers.Add(trigger);
    }

    public void Reset(string trigger) => triggers.Remove(trigger);

    public void Set(string number, float value)
    {
        if (stateMachine?.Numbers.Contains(number) == true) numbers[number] = value;
    }

    /// <summary>Switches to a state at once, at its start or part of the way through. False if there is no such state.</summary>
    /// <param name="skipBlend">Whether to skip the blending from the previous pose.</param>
    public bool Play(string state, float progress = 0, bool skipBlend = false)
    {
        if (stateMachine?.Find(state) is not { } found) return false;
        IsPaused = false;
        Enter(found, progress * found.Clip.Length, skipBlend);
        return true;
    }

    protected internal override void OnCreate() => Begin();

    protected internal override void OnShow() => all.Add(this);

    protected internal override void OnHide() => all.Remove(this);

    internal static void RunAll()
    {
        advancing.AddRange(all); // a copy, as clips show and hide objects, animated ones too
        foreach (var animator in advancing)
            if (animator.IsActive) Guard.Run(animator, static one => one.Advance(GameTime.Delta * one.EffectiveSpeed));
        advancing.Clear();
    }

    internal static void ResetAll() => all.Clear();

    void Begin()
    {
        bindings.Clear();
        foreach (var state in stateMachine?.States ?? []) Bind(state.Clip); // now, so that no animation has to wait for it later
        if (State is null && stateMachine is { States.Count: > 0 }) Enter(stateMachine.States[0], 0);
    }

    void Advance(float seconds)
    {
        if (State is null) return;
        if (EffectiveSpeed != 0 && NextState() is { } next) Enter(next, 0);
        var from = Time;
        Time += seconds * StateSpeed;
        sinceEntry += seconds;
        Apply();
        if (State.Clip.Events.Length > 0) RunEvents(State.Clip, from, Time);
    }

    MotionState? NextState()
    {
        foreach (var change in stateMachine!.Transitions)
        {
            if (change.From is not null && change.From != State!.Name) continue;
            var isDue = change.Trigger is null
                ? NormalizedTime >= 1 && !State!.Clip.Loops
                : triggers.Remove(change.Trigger);
            if (isDue) return stateMachine.Find(change.To);
        }
        return null;
    }

    void Enter(MotionState state, float time, bool skipBlend = false)
    {
        State = state;
        Time = time;
        sinceEntry = skipBlend ? state.Blend : 0;
        tracks = Bind(state.Clip);
        if (startValues.Length < tracks.Length)
        {
            startValues = new Vector4[tracks.Length];
            snaps = new bool[tracks.Length];
        }
        for (var i = 0; i < tracks.Length; i++) startValues[i] = tracks[i].Track.Channel.Read(tracks[i].Target);
        for (var i = 0; i < tracks.Length; i++) snaps[i] = FlipsDuringBlend(tracks[i].Node, time);
        Apply();
    }

    // A part that is mirrored by the new clip changes all its values at once, halfway through the blend: blending its scale
    // would squash it to a line.
    bool FlipsDuringBlend(Node node, float time)
    {
        for (var i = 0; i < tracks.Length; i++)
        {
            if (tracks[i].Node != node || tracks[i].Track.Channel != Channel.Scale) continue;
            var then = tracks[i].Track.At(time);
            if (then.X * startValues[i].X < 0 || then.Y * startValues[i].Y < 0) return true;
        }
        return false;
    }

    void Apply()
    {
        var clip = State!.Clip;
        var time = clip.Loops && clip.Length > 0 ? Time % clip.Length : Math.Min(Time, clip.Length);
        var progress = State.Blend > sinceEntry ? Ease.OutCubic.At(sinceEntry / State.Blend) : 1;
        for (var i = 0; i < tracks.Length; i++)
        {
            var (target, _, track) = tracks[i];
            if (target.IsDestroyed) continue;
            var value = track.At(time);
            if (progress < 1 && !track.Channel.IsStepped)
            {
                if (!snaps[i]) value = Vector4.Lerp(startValues[i], value, progress);
                else if (progress < 0.5f) value = startValues[i];
            }
            track.Channel.Write(target, value);
        }
    }

    void RunEvents(MotionClip clip, float from, float to)
    {
        foreach (var clipEvent in clip.Events)
        {
            var due = clipEvent.Time;
            if (clip.Loops && clip.Length > 0) due += MathF.Ceiling((from - due) / clip.Length) * clip.Length;
            if (due >= from && due < to) clipEvent.Callback(Node);
        }
    }

    BoundTrack[] Bind(MotionClip clip)
    {
        if (bindings.TryGetValue(clip, out var bound)) return bound;
        var found = new List<BoundTrack>();
        foreach (var track in clip.Tracks)
        {
            var node = track.Path.Length == 0 ? Node : Node.Child(track.Path);
            if (node is not null && track.Channel.Find(node) is { } target) found.Add(new(target, node, track));
            else Log.ErrorOnce($"The clip {clip.Name} animates '{track.Path}', which {Node.Name} doesn't have");
        }
        return bindings[clip] = [.. found];
    }
}
