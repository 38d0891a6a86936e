using System.Globalization;
using System.Text.Json.Serialization;
using Hitline.Rules.Settings;

namespace Hitline.Rules.Characters;

/// <summary>An ability of a character besides singing.</summary>
[JsonDerivedType(typeof(AutoPlaySkill), nameof(AutoPlaySkill))]
[JsonDerivedType(typeof(HealingSkill), nameof(HealingSkill))]
[JsonDerivedType(typeof(IncreaseCoinSkill), nameof(IncreaseCoinSkill))]
public abstract class BaseSkill(string icon, string skillName)
{
    /// <summary>Name of an icon of the user interface.</summary>
    public string icon = icon;

    /// <summary>English name of the skill.</summary>
    public string skillName = skillName;

    /// <summary>Describes the effect in the player's language.</summary>
    public abstract string Information { get; }

    protected static string Localize(string english, params object[] values) =>
        string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), values);
}

/// <summary>A skill that the player activates during a run, and that has to recharge afterwards.</summary>
public abstract class ActiveSkill(string icon, string skillName) : BaseSkill(icon, skillName)
{
    public int refillTimeInSeconds = 30;

    /// <summary>Duration of the effect in seconds; below 0 for an instant effect.</summary>
    public abstract int EffectionDuration { get; }
}

/// <summary>Plays the player's notes automatically for a while.</summary>
public sealed class AutoPlaySkill() : ActiveSkill("robot", "Auto Play")
{
    public int autoPlayInSeconds = 5;

    public override string Information =>
        Localize("Auto play game in {0} seconds. Refill in {1} seconds.", autoPlayInSeconds, refillTimeInSeconds);
    public override int EffectionDuration => autoPlayInSeconds;
}

/// <summary>Restores health.</summary>
public sealed class HealingSkill() : ActiveSkill("heart", "Healing")
{
    /// <summary>How much of the maximum health to restore, in percent.</summary>
    public int refillRate = 50;

    public override string Information => Localize("Restore {0}% HP. Refill in {1} seconds.", refillRate, refillTimeInSeconds);
    public override int EffectionDuration => -1;
}

/// <summary>Multiplies the coins that a won run earns.</summary>
public sealed class IncreaseCoinSkill() : BaseSkill("coin", "Coin bonus")
{
    public int xTimes = 2;

    public override string Information => Localize("Earn x{0} more coins at the end of the game.", xTimes);
}
