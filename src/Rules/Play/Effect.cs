namespace Hitline.Rules.Play;

[Flags]
public enum Buff
{
    None = 0,
    /// <summary>Misses, wrong presses and stage events cost no health; hits by the opponent still do.</summary>
    NoDamage = 1,
    /// <summary>Wrong presses cost nothing and don't count as misses.</summary>
    NoWrongTaps = 2,
    /// <summary>The player's notes are hit and held automatically.</summary>
    AutoPlay = 4,
}

/// <summary>A temporary effect of a skill, item or grace period. A buff lasts while at least one effect gives it.</summary>
/// <param name="score">Added to the factor on all points, which is 1 without effects.</param>
public sealed class Effect(Buff buffs, float score = 0)
{
    public Buff Buffs => buffs;
    public float Score => score;

    /// <summary>Song time at which the effect ends; it no longer applies at exactly that time.</summary>
    public double Until { get; internal set; } = double.NegativeInfinity;
}
