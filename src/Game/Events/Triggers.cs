using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Events;

/// <summary>Runs callbacks when it is triggered, and when its node starts, is shown, hidden or destroyed.</summary>
public sealed class LogicTrigger : DoTrigger
{
    public Action? OnTrigger, OnStartEvent, OnEnableEvent, OnDisableEvent, OnDestroyEvent;

    public override void Trigger() => OnTrigger?.Invoke();

    protected override void OnStart() => OnStartEvent?.Invoke();
    protected override void OnShow() => OnEnableEvent?.Invoke();
    protected override void OnHide() => OnDisableEvent?.Invoke();
    protected override void OnDestroy() => OnDestroyEvent?.Invoke();
}

/// <summary>Plays several sounds at once.</summary>
public sealed class PlaySoundTrigger : DoTrigger
{
    public List<Sound?> listAudioClip = [];

    /// <summary>How many more times the sounds are played.</summary>
    public int TimesLeft = int.MaxValue;

    public override void Trigger()
    {
        if (TimesLeft-- <= 0) return;
        foreach (var clip in listAudioClip) AudioManager2.Instance.PlaySFX(clip);
    }
}
