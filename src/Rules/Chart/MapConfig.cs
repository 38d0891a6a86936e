using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>What the opponent's hits cost, and how slow notes may get, at one difficulty; -1 sets nothing.</summary>
public sealed record MapConfig
{
    /// <summary>Health that a hit of the opponent takes from the player.</summary>
    public float enemyDamage = -1;
    /// <summary>Such hits never take health below this.</summary>
    public int minHPRemainWhenEnemyDamage = -1;
    /// <summary>Least speed of notes at the start, as a multiple of the normal one; 0 or less sets none.</summary>
    public float minSpeed = -1;

    /// <summary>Puts what is set here in place of the stage's own values.</summary>
    public void ApplyTo(ref float enemyDamage, ref int minHPRemainWhenEnemyDamage)
    {
        if (this.enemyDamage != -1) enemyDamage = this.enemyDamage;
        if (this.minHPRemainWhenEnemyDamage != -1) minHPRemainWhenEnemyDamage = this.minHPRemainWhenEnemyDamage;
    }
}

/// <summary>A stage's list of them, in order of difficulty.</summary>
public sealed class MapDataConfigV2
{
    public List<MapConfig> difficultyConfigs = [];

    /// <summary>The entry of a difficulty, or the nearest. On hell one without damage gets the game's own values.</summary>
    public MapConfig GetCurrentConfig(Difficulty difficulty)
    {
        var config = difficultyConfigs.Count == 0
            ? new MapConfig()
            : difficultyConfigs[Math.Clamp((int)difficulty, 0, difficultyConfigs.Count - 1)];
        if (difficulty != Difficulty.hell || config.enemyDamage != -1) return config;
        return new MapConfig
        {
            enemyDamage = GameConfig.HELL_MODE_ENEMY_DAMAGE,
            minHPRemainWhenEnemyDamage = GameConfig.HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH,
            minSpeed = GameConfig.HELL_MODE_MIN_SPEED,
        };
    }
}
