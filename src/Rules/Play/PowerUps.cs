using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>The skills and lucky stars that help the player during a run, and a record of their use.</summary>
public sealed class PowerUps
{
    readonly Run run;
    readonly Dice dice;
    readonly FallingStarInfo chances;
    readonly List<(double Time, string Name)> used = [];
    int fallenCount;

    /// <param name="skills">Skills to use; null for those of the player's singer on the stage.</param>
    public PowerUps(RunSetup setup, Run run, LevelData level, IEnumerable<BaseSkill>? skills = null)
    {
        var stars = ContentFile.Read<LuckyItemList>(LuckyItemList.File) ?? new();
        (this.run, dice, chances) = (run, setup.Dice, stars.fallingStar);
        var usable = skills ?? setup.Stage.myPlayer.Chosen?.Skills ?? [];
        Skills = [.. usable.OfType<ActiveSkill>().Select(skill => new SkillInRun(skill, run))];
        var maxStars = run.Course is not Lanes || run.Rules.TwoPlayers ? 0 : level.boxes.Count;
        if (chances.numberItemMax >= 0) maxStars = Math.Min(maxStars, chances.numberItemMax);
        var tempo = setup.Mode.IsWide ? null : level.Tempo; // straight down, as the next lane may be far away
        FallingStars = [.. Enumerable.Range(0, maxStars).Select(_ => new LuckyStarItem(run, chances, tempo, dice))];
        BoostStar = new(run, stars.boostStar);
        if (setup.Boosts.HasFlag(BoostType.LuckyStar)) run.Schedule(0, BoostStar.Give);
    }

    /// <summary>Whether a caught star is helping now.</summary>
    public bool IsStarActive
    {
        get
        {
            for (var i = 0; i < fallenCount; i++)
                if (FallingStars[i].IsActivating) return true;
            return false;
        }
    }

    public IReadOnlyList<SkillInRun> Skills { get; }

    /// <summary>The stars that can fall during the run, each at most once.</summary>
    public IReadOnlyList<LuckyStarItem> FallingStars { get; }

    public LuckyStarBoostItem BoostStar { get; }

    /// <summary>The skills and stars used so far, with the song time of each use.</summary>
    public IReadOnlyList<(double Time, string Name)> Used => used;

    /// <summary>Gives the player a star, in addition to any that was bought.</summary>
    public void GiveStar() => BoostStar.Give();

    /// <summary>Uses a skill if it is ready. The run must be at the song time at which the player asked for it.</summary>
    public void Use(SkillInRun skill)
    {
        if (skill.TryUse()) RecordUse(skill.Skill.GetType().Name);
    }

    /// <summary>Uses the star beside the health bar, if there is one.</summary>
    public void UseStar()
    {
        if (BoostStar.TryUse()) RecordUse(nameof(BoostType.LuckyStar));
    }

    /// <summary>After a loss of health, a star may fall. The less health is left, the more likely this is.</summary>
    public void OnRunEvent(in RunEvent runEvent)
    {
        if (runEvent.Type != RunEventType.Damage || fallenCount == FallingStars.Count) return;
        var percent = run.Health.Current * 100 / run.Health.Max;
        if (dice.Int(0, 100) < ChanceAt(percent)) FallingStars[fallenCount++].Fall();
    }

    int ChanceAt(float percent)
    {
        if (percent > chances.percentHp1) return chances.probability_hp1;
        return percent > chances.percentHp2 ? chances.probability_hp2 : chances.probability_hp3;
    }

    /// <summary>Catches the lowest star that a press on the hit line reaches. Returns whether there was one.</summary>
    public bool TryCatchStar(in LaneTouch touch)
    {
        if (touch.Side != Side.Player) return false;
        for (var i = 0; i < fallenCount; i++) // the first has fallen furthest
        {
            if (!FallingStars[i].TryCatch(touch.X)) continue;
            RecordUse("FallingStar");
            return true;
        }
        return false;
    }

    void RecordUse(string what) => used.Add((run.Now, what));
}
