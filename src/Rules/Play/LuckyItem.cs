namespace Hitline.Rules.Play;

/// <summary>A star that helps the player for some seconds of song time, so that the frame rate doesn't matter.</summary>
public abstract class LuckyItem(Run run, LuckyItemInfo info)
{
    readonly Effect effect = new(BuffsOf(info), info.scoreBoostRate);

    protected Run Run => run;

    /// <summary>Whether the star is helping now.</summary>
    public bool IsActivating => run.Now < effect.Until;

    protected void Activate() => run.Apply(effect, run.Now + info.timeActivating);

    static Buff BuffsOf(LuckyItemInfo info)
    {
        var buffs = Buff.None;
        if (info.isNotLoseHPWhenMissNote) buffs |= Buff.NoDamage;
        if (info.isNotLoseHpWhenTouchWrong) buffs |= Buff.NoWrongTaps;
        return buffs;
    }
}

/// <summary>A star that waits beside the health bar until the player uses it.</summary>
public sealed class LuckyStarBoostItem(Run run, LuckyItemInfo info) : LuckyItem(run, info)
{
    int waiting;

    public bool IsWaiting => waiting > 0;
    public bool IsShown => IsWaiting || IsActivating;

    internal void Give() => waiting++;

    /// <summary>Uses a waiting star. Returns false if no star is waiting, or if one is still helping.</summary>
    internal bool TryUse()
    {
        if (!IsWaiting || IsActivating) return false;
        waiting--;
        Activate();
        return true;
    }
}
