using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>A stage's rules for each difficulty.</summary>
public sealed record MapDataConfig
{
    public DifficultyRules easy = new() { playerDamageReceivedRatio = 0, minTimeBetweenTwoNote = 0.2f };
    public DifficultyRules normal = new();
    public DifficultyRules hard = new();
    public DifficultyRules hell = new();

    public DifficultyRules For(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => easy,
        Difficulty.normal => normal,
        Difficulty.hard => hard,
        _ => hell,
    };
}

/// <summary>The rules for one difficulty. -1 leaves a value to the stage or to the game's configuration.</summary>
public sealed record DifficultyRules
{
    /// <summary>Factor on what the opponent's hits cost the player.</summary>
    public float playerDamageReceivedRatio = 1;
    /// <summary>Seconds after a player's note in which no other appears.</summary>
    public float minTimeBetweenTwoNote = -1;
    /// <summary>Seconds after a special note in which no other of its tag appears.</summary>
    public float minTimeBetweenTwoSpecialNote = -1;
    public float maxHealth = -1;
    public float damageReceivedWhenMissNote = -1;
    public float damageReceivedWhenPressWrongNote = -1;
}
