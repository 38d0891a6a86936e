using System.Globalization;
using System.Text.Json.Serialization;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Characters;

/// <summary>What a character can do besides singing.</summary>
[JsonDerivedType(typeof(AutoPlaySkill), nameof(AutoPlaySkill))]
[JsonDerivedType(typeof(HealingSkill), nameof(HealingSkill))]
[JsonDerivedType(typeof(IncreaseCoinSkill), nameof(IncreaseCoinSkill))]
public abstract class BaseSkill(string icon, string skillName)
{
    /// <summary>A glyph of the interface.</summary>
    public string icon = icon;

    /// <summary>In English.</summary>
    public string skillName = skillName;

    /// <summary>What it does, in the player's language.</summary>
    public abstract string Information { get; }

    protected static string Tell(string english, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), values);
}

/// <summary>A skill that the player calls on during a run. Then it has to fill up again.</summary>
public abstract class ActiveSkill(string icon, string skillName) : BaseSkill(icon, skillName)
{
    public int refillTimeInSeconds = 30;

    /// <summary>Seconds for which it works; below 0 it works at once.</summary>
    public abstract int EffectionDuration { get; }
}

/// <summary>The player's notes play themselves for a while.</summary>
public sealed class AutoPlaySkill() : ActiveSkill("robot", "Auto Play")
{
    public int autoPlayInSeconds = 5;

    public override string Information =>
        Tell("Auto play game in {0} seconds. Refill in {1} seconds.", autoPlayInSeconds, refillTimeInSeconds);
    public override int EffectionDuration => autoPlayInSeconds;
}

/// <summary>Gives back health.</summary>
public sealed class HealingSkill() : ActiveSkill("heart", "Healing")
{
    /// <summary>Percent of the most health.</summary>
    public int refillRate = 50;

    public override string Information => Tell("Restore {0}% HP. Refill in {1} seconds.", refillRate, refillTimeInSeconds);
    public override int EffectionDuration => -1;
}

/// <summary>A won run pays more coins.</summary>
public sealed class IncreaseCoinSkill() : BaseSkill("coin", "Coin bonus")
{
    public int xTimes = 2;

    public override string Information => Tell("Earn x{0} more coins at the end of the game.", xTimes);
}
