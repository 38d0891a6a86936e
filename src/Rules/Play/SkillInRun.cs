using Hitline.Rules.Characters;

namespace Hitline.Rules.Play;

/// <summary>A skill of the player's singer during a run: ready, at work, or filling up again, in song time.</summary>
public sealed class SkillInRun(ActiveSkill skill, Run run)
{
    readonly Effect work = new(skill is AutoPlaySkill ? Favour.PlaysItself : Favour.None), pause = new(Favour.None);

    public ActiveSkill Skill => skill;

    public bool IsReady => run.Now >= pause.Until;

    /// <summary>Seconds for which it still works; 0 when it doesn't.</summary>
    public double SecondsLeft => Math.Max(0, work.Until - run.Now);

    /// <summary>The share that is still to be filled up; 0 while it works.</summary>
    public float Missing => IsReady || SecondsLeft > 0 ? 0 : Math.Min(1, (float)(pause.Until - run.Now) / skill.refillTimeInSeconds);

    internal bool TryUse()
    {
        if (!IsReady) return false;
        run.Apply(work, run.Now + skill.EffectionDuration);
        run.Apply(pause, work.Until + skill.refillTimeInSeconds);
        if (skill is HealingSkill healing) run.Health.Refill(healing.refillRate);
        return true;
    }
}
