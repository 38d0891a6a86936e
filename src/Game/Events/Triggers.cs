using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Storage;

namespace Hitline.Game.Events;

/// <summary>Calls others when it is set off, and at the turns of its object's life.</summary>
public sealed class LogicTrigger : DoTrigger
{
    public Action? OnTrigger, OnStartEvent, OnEnableEvent, OnDisableEvent, OnDestroyEvent;

    public override void Trigger() => OnTrigger?.Invoke();

    protected override void OnStart() => OnStartEvent?.Invoke();
    protected override void OnShow() => OnEnableEvent?.Invoke();
    protected override void OnHide() => OnDisableEvent?.Invoke();
    protected override void OnDestroy() => OnDestroyEvent?.Invoke();
}

/// <summary>Sets a trigger of several animators. One with "flash" in its name waits until the player allows flashing lights.</summary>
public class AnimationTrigger : DoTrigger
{
    public List<Animator> animators = [];
    public string triggerName = "";

    public override void Trigger()
    {
        if (triggerName.Contains("flash") && !SettingController.isFlashLightEnable) return;
        foreach (var animator in animators)
            if (animator.Exists()) animator.Set(triggerName);
    }
}

/// <summary>The same on every beat of the clock on which its object is registered.</summary>
public sealed class AnimationTick : AnimationTrigger, ITickable
{
    public void Tick(int bpm) => Trigger();
}

/// <summary>Plays the first clip of several animators from its start.</summary>
public sealed class AnimationClipTrigger : DoTrigger
{
    public List<Animator> animations = [];

    /// <summary>Plays only so many, drawn anew each time; below 1 all.</summary>
    public int numAnimationRandom;

    public override void Trigger()
    {
        foreach (var animator in numAnimationRandom < 1 ? animations : animations.TakeRandom(numAnimationRandom))
            if (animator.Exists() && animator.Motions is { States: [var first, ..] }) animator.Play(first.Name);
    }
}

/// <summary>Plays several sounds at once.</summary>
public sealed class PlaySoundTrigger : DoTrigger
{
    public List<Sound?> listAudioClip = [];

    /// <summary>After so many times it keeps silent.</summary>
    public int TimesLeft = int.MaxValue;

    public override void Trigger()
    {
        if (TimesLeft-- <= 0) return;
        foreach (var clip in listAudioClip) AudioManager2.Instance.PlaySFX(clip);
    }
}
