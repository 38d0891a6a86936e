using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>
/// A character on a stage or in a menu. It animates sung, held and missed notes, the beat, and named animations, which block all
/// others until they end.
/// </summary>
public sealed partial class Character : Component, ITickable
{
    /// <summary>Time for which the idle animation leaves a sung pose alone, in beats.</summary>
    const float PoseBeats = 0.7f;

    /// <summary>Length of a beat in seconds while the tempo is still unknown.</summary>
    const float DefaultBeatSeconds = 0.5f;

    /// <summary>Seconds until the miss animation has reached its pose.</summary>
    const float MissPoseSeconds = 0.1f;

    string? currentPose;
    Tween namedAnimation;
    int holdLane;
    float holdTimer, lastBpm;
    double posedUntil;
    bool danceIdle, danced, hasGivenUp;

    /// <summary>Id in the cast.</summary>
    public string Id { get; init; } = "";
    public CastRecord Record { get; init; } = new();
    public Animator? animator;

    /// <summary>The character that the player has chosen for this place; null for the stage's own character.</summary>
    public CharacterResource? characterResource;

    /// <summary>Tags by which notes and events refer to this character.</summary>
    public List<string> tags = [];

    public bool isPlayingNamedAnimation => namedAnimation.IsRunning;

    bool IsBusy => isPlayingNamedAnimation || hasGivenUp;

    public bool isHoldingLongNote { get; private set; }

    /// <summary>Beats between two idle moves. It is halved for dancers, because a full dance has a step to each side.</summary>
    int BeatsPerMove => danceIdle && Record.danceEveryNumBeats > 1 ? Record.danceEveryNumBeats / 2 : Record.danceEveryNumBeats;

    float SecondsPerBeat => lastBpm > 0 ? 60 / lastBpm : DefaultBeatSeconds;

    protected override void OnCreate()
    {
        LoadSpriteRenderer();
        var motions = animator?.StateMachine;
        danceIdle = motions?.Find(PuppetMotions.DanceLeft) is not null && motions.Find(PuppetMotions.DanceRight) is not null;
    }

    // A held pose pulses to the beat of the song.
    protected override void OnFrame()
    {
        if (!isHoldingLongNote || BPMTick.OfRun is not { } clock) return;
        holdTimer += GameTime.Delta;
        if (holdTimer > clock.stepCrochet * 0.33f * Record.singDuration) SingLongStart(holdLane);
    }

    protected override void OnHide() => namedAnimation.Stop();

    /// <summary>
    /// Starts the idle animation on the beat. In a run some characters move only on every second beat, or never.
    /// </summary>
    public void Tick(int bpm)
    {
        var every = BeatsPerMove;
        var clock = BPMTick.OfRun;
        if (every == 1 || clock is null || (every > 1 && clock.beatIndex % every == 0)) Idle(bpm);
    }

    /// <summary>Plays the idle animation or a dance step, unless a note is still being sung.</summary>
    public void Idle(int bpm)
    {
        if (IsBusy) return;
        ApplyTempo(bpm);
        if (isHoldingLongNote || GameTime.Now < posedUntil) return;
        if (danceIdle)
        {
            animator!.Play(danced ? PuppetMotions.DanceLeft : PuppetMotions.DanceRight);
            danced = !danced;
        }
        else PlayPose(PuppetMotions.Idle);
        ShowColor();
    }

    public void ApplyTempo(float bpm)
    {
        if (bpm <= 0 || bpm == lastBpm) return;
        lastBpm = bpm;
        if (animator is null) return;
        animator.Set(PuppetMotions.IdleSpeed, bpm / 60 * Record.idleSpeedScale / Math.Max(1, BeatsPerMove));
        foreach (var speed in PuppetMotions.SingLongSpeed) animator.Set(speed, bpm / 60);
    }

    public void Sing(int lane)
    {
        IsMute = false;
        if (IsBusy) return;
        isHoldingLongNote = false;
        PlayPose(PuppetMotions.Sing, lane);
        ShowColor();
    }

    public void SingLongStart(int lane)
    {
        IsMute = false;
        if (IsBusy) return;
        holdLane = lane;
        holdTimer = 0;
        isHoldingLongNote = true;
        PlayPose(PuppetMotions.SingLongStart, lane);
        ShowColor();
    }

    public void SingLongEnd(int lane)
    {
        if (IsBusy) return;
        isHoldingLongNote = false;
        PlayPose(PuppetMotions.SingLongEnd, lane);
    }

    public void MissNote(int lane)
    {
        IsMute = true;
        if (IsBusy) return;
        isHoldingLongNote = false;
        PlayPose(PuppetMotions.MissNote, lane);
        ShowMissTint();
    }

    /// <summary>Shows the tint of a missed note, which fades within a beat.</summary>
    public void ShowMissTint()
    {
        SetColor(colorChangeWhenMiss.Fade(color.A));
        FadeTo(color, SecondsPerBeat, Ease.InQuad);
    }

    /// <summary>Freezes the character in the pose of a missed note, until <see cref="Recover"/> is called.</summary>
    public void GiveUp()
    {
        if (hasGivenUp || animator is null) return;
        hasGivenUp = true;
        isHoldingLongNote = false;
        EndPose();
        animator.Play(PuppetMotions.MissNote[0]);
        Tweens.After(animator, MissPoseSeconds, () => animator.Speed = 0);
    }

    /// <summary>Lets the character move again after <see cref="GiveUp"/>.</summary>
    public void Recover()
    {
        if (!hasGivenUp) return;
        hasGivenUp = false;
        Tweens.Stop(animator!);
        animator!.Speed = 1;
    }

    /// <summary>
    /// Plays the animation with the given name, or else the first whose name contains it. The character sings again when the
    /// latest such animation has ended.
    /// </summary>
    public void PlayAnimationByName(string name)
    {
        if (!IsActive || animator?.StateMachine is not { } motions || name.Length == 0) return;
        var state = motions.Find(name) ?? motions.States.FirstOrDefault(state => state.Name.Contains(name));
        if (state is null) return;
        isHoldingLongNote = false;
        EndPose();
        animator.Play(state.Name);
        namedAnimation.Stop();
        namedAnimation = Tweens.After(this, state.Clip.Length / animator.StateSpeed, static () => { });
    }

    /// <summary>Returns the lane as seen on this character: left and right are swapped if it is mirrored.</summary>
    public int MapLane(int lane)
    {
        if (!isSwapCharacter) return lane;
        return lane switch { 0 => 3, 3 => 0, 4 => 7, 7 => 4, _ => lane };
    }

    // If lanes 4 to 7 have no poses of their own, those of lanes 0 to 3 are used.
    void PlayPose(string[] poses, int lane)
    {
        if (lane < 0 || lane >= poses.Length || animator is null) return;
        var pose = poses[MapLane(lane)];
        PlayPose(animator.Has(pose) ? pose : poses[MapLane(lane & 3)]);
        posedUntil = GameTime.Now + SecondsPerBeat * PoseBeats;
    }

    // If several poses are triggered in one frame, only the last one is played.
    void PlayPose(string pose)
    {
        EndPose();
        currentPose = pose;
        animator?.Set(pose);
    }

    void EndPose()
    {
        if (currentPose is not null) animator?.Reset(currentPose);
    }
}
