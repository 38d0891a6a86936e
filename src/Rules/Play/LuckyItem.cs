namespace Hitline.Rules.Play;

/// <summary>A star that helps for some seconds once the player has it. All in song time, so that the result doesn't depend on frames.</summary>
public abstract class LuckyItem(Run run, LuckyItemInfo info)
{
    readonly Effect help = new(
        (info.isNotLoseHPWhenMissNote ? Favour.NothingHurts : 0) | (info.isNotLoseHpWhenTouchWrong ? Favour.WrongTapsAreFree : 0), info.scoreBoostRate);

    protected Run Run => run;

    /// <summary>It helps now.</summary>
    public bool IsActivating => run.Now < help.Until;

    protected void Activate() => run.Apply(help, run.Now + info.timeActivating);
}

/// <summary>A star that waits beside the health bar until the player calls on it.</summary>
public sealed class LuckyStarBoostItem(Run run, LuckyItemInfo info) : LuckyItem(run, info)
{
    int waiting;

    public bool IsWaiting => waiting > 0;
    public bool IsShown => IsWaiting || IsActivating;

    internal void Give() => waiting++;

    /// <summary>False while there is none, and while one is helping already.</summary>
    internal bool TryUse()
    {
        if (!IsWaiting || IsActivating) return false;
        waiting--;
        Activate();
        return true;
    }
}
