using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Plays an animation clip on its object for each named state, one state at a time. A trigger stays set until a change of
/// state uses it or it is reset. Unknown parameters are ignored.
/// </summary>
public sealed class Animator : Component
{
    record struct Bound(Thing Target, Node Node, Track Track);

    static readonly List<Animator> all = [];
    static readonly List<Animator> advancing = [];

    readonly Dictionary<MotionClip, Bound[]> bindings = [];
    readonly HashSet<string> triggers = [];
    readonly Dictionary<string, float> numbers = [];
    MotionSet? motions;
    Bound[] tracks = [];
    Vector4[] before = [];
    bool[] snaps = [];
    float sinceEntry;

    /// <summary>The available states. Replacing them starts again with the first state.</summary>
    public MotionSet? Motions
    {
        get => motions;
        set
        {
            motions = value;
            State = null;
            if (IsCreated) Begin();
        }
    }

    /// <summary>Playback speed; 0 freezes the animation.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Whether the animation is frozen for now. Playing a state also resumes it.</summary>
    public bool IsHeld { get; set; }

    float Pace => IsHeld ? 0 : Speed;

    public MotionState? State { get; private set; }

    /// <summary>Time since the start of the state's clip, in seconds. Keeps growing while the clip loops.</summary>
    public float Time { get; private set; }

    /// <summary>How often the clip has been played: 2.5 is halfway through the third time.</summary>
    public float Share => State is { Clip.Length: > 0 } ? Time / State.Clip.Length : 1;

    /// <summary>The playback speed of the current state, from its own speed and its number parameter.</summary>
    public float StateSpeed => State is null ? 0 : State.Speed * (State.SpeedParameter is { } name ? numbers.GetValueOrDefault(name, 1) : 1);

    public bool Has(string parameter) => motions is not null && (motions.Triggers.Contains(parameter) || motions.Numbers.Contains(parameter));

    public void Set(string trigger)
    {
        if (motions?.Triggers.Contains(trigger) == true) triggers.Add(trigger);
    }

    public void Reset(string trigger) => triggers.Remove(trigger);

    public void Set(string number, float value)
    {
        if (motions?.Numbers.Contains(number) == true) numbers[number] = value;
    }

    /// <summary>Switches to a state at once, at its start or at a share of its length. False if there is no such state.</summary>
    /// <param name="atOnce">Whether to skip the blending from the previous pose.</param>
    public bool Play(string state, float share = 0, bool atOnce = false)
    {
        if (motions?.Find(state) is not { } found) return false;
        IsHeld = false;
        Enter(found, share * found.Clip.Length, atOnce);
        return true;
    }

    protected internal override void OnCreate() => Begin();

    protected internal override void OnShow() => all.Add(this);

    protected internal override void OnHide() => all.Remove(this);

    internal static void RunAll()
    {
        advancing.AddRange(all); // a copy, as clips show and hide objects, animated ones too
        foreach (var animator in advancing)
            if (animator.IsActive) Guard.Run(animator, static one => one.Advance(GameTime.Delta * one.Pace));
        advancing.Clear();
    }

    internal static void ResetAll() => all.Clear();

    void Begin()
    {
        bindings.Clear();
        foreach (var state in motions?.States ?? []) Bind(state.Clip); // now, so that no animation has to wait for it later
        if (State is null && motions is { States.Count: > 0 }) Enter(motions.States[0], 0);
    }

    void Advance(float seconds)
    {
        if (State is null) return;
        if (Pace != 0 && NextState() is { } next) Enter(next, 0);
        var from = Time;
        Time += seconds * StateSpeed;
        sinceEntry += seconds;
        Apply();
        if (State.Clip.Events.Length > 0) RunEvents(State.Clip, from, Time);
    }

    MotionState? NextState()
    {
        foreach (var change in motions!.Changes)
        {
            if (change.From is not null && change.From != State!.Name) continue;
            if (change.Trigger is null ? Share < 1 || State!.Clip.Loops : !triggers.Remove(change.Trigger)) continue;
            return motions.Find(change.To);
        }
        return null;
    }

    void Enter(MotionState state, float time, bool atOnce = false)
    {
        (State, Time, sinceEntry) = (state, time, atOnce ? state.Blend : 0);
        tracks = Bind(state.Clip);
        if (before.Length < tracks.Length) (before, snaps) = (new Vector4[tracks.Length], new bool[tracks.Length]);
        for (var i = 0; i < tracks.Length; i++) before[i] = tracks[i].Track.Channel.Read(tracks[i].Target);
        for (var i = 0; i < tracks.Length; i++) snaps[i] = TurnsOver(tracks[i].Node, time);
        Apply();
    }

    // A part that is mirrored by the new clip changes all its values at once, halfway through the blend: blending its scale
    // would squash it to a line.
    bool TurnsOver(Node node, float time)
    {
        for (var i = 0; i < tracks.Length; i++)
        {
            if (tracks[i].Node != node || tracks[i].Track.Channel != Channel.Scale) continue;
            var then = tracks[i].Track.At(time);
            if (then.X * before[i].X < 0 || then.Y * before[i].Y < 0) return true;
        }
        return false;
    }

    void Apply()
    {
        var clip = State!.Clip;
        var time = clip.Loops && clip.Length > 0 ? Time % clip.Length : Math.Min(Time, clip.Length);
        var arrived = State.Blend > sinceEntry ? Ease.OutCubic.At(sinceEntry / State.Blend) : 1;
        for (var i = 0; i < tracks.Length; i++)
        {
            var (target, _, track) = tracks[i];
            if (target.IsDestroyed) continue;
            var value = track.At(time);
            if (arrived < 1 && !track.Channel.IsStepped)
                value = snaps[i] ? (arrived < 0.5f ? before[i] : value) : Vector4.Lerp(before[i], value, arrived);
            track.Channel.Write(target, value);
        }
    }

    void RunEvents(MotionClip clip, float from, float to)
    {
        foreach (var happening in clip.Events)
        {
            var due = happening.Time;
            if (clip.Loops && clip.Length > 0) due += MathF.Ceiling((from - due) / clip.Length) * clip.Length;
            if (due >= from && due < to) happening.Happen(Node);
        }
    }

    Bound[] Bind(MotionClip clip)
    {
        if (bindings.TryGetValue(clip, out var bound)) return bound;
        var found = new List<Bound>();
        foreach (var track in clip.Tracks)
        {
            var node = track.Path.Length == 0 ? Node : Node.Child(track.Path);
            if (node is not null && track.Channel.Find(node) is { } target) found.Add(new(target, node, track));
            else Log.ErrorOnce($"The clip {clip.Name} moves '{track.Path}', which {Node.Name} lacks");
        }
        return bindings[clip] = [.. found];
    }
}
