using Hitline.Rules.Characters;

namespace Hitline.Rules.Play;

/// <summary>A skill of the player's singer during a run: ready, active or recharging. All times are song times.</summary>
public sealed class SkillInRun(ActiveSkill skill, Run run)
{
    readonly Effect work = new(skill is AutoPlaySkill ? Buff.AutoPlay : Buff.None), cooldown = new(Buff.None);

    public ActiveSkill Skill => skill;

    public bool IsReady => run.Now >= cooldown.Until;

    /// <summary>Seconds for which the skill is still active; 0 if it isn't.</summary>
    public double SecondsLeft => Math.Max(0, work.Until - run.Now);

    /// <summary>Fraction of the recharging time that is left, 0 to 1; 0 while the skill is active.</summary>
    public float CooldownFraction
    {
        get
        {
            if (IsReady || SecondsLeft > 0) return 0;
            return Math.Min(1, (float)(cooldown.Until - run.Now) / skill.refillTimeInSeconds);
        }
    }

    internal bool TryUse()
    {
        if (!IsReady) return false;
        run.Apply(work, run.Now + skill.EffectionDuration);
        run.Apply(cooldown, work.Until + skill.refillTimeInSeconds);
        if (skill is HealingSkill healing) run.Health.Refill(healing.refillRate);
        return true;
    }
}
