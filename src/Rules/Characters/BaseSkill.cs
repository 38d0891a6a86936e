using System.Text.Json.Serialization;

namespace Hitline.Rules.Characters;

/// <summary>What a character can do besides singing.</summary>
[JsonDerivedType(typeof(IncreaseCoinSkill), nameof(IncreaseCoinSkill))]
public abstract class BaseSkill;

/// <summary>A won run pays more coins.</summary>
public sealed class IncreaseCoinSkill : BaseSkill
{
    public int xTimes = 2;
}
