using Hitline.Rules.Config;

namespace Hitline.Rules.Chart;

/// <summary>The cost of the opponent's hits and the least speed of notes, for one difficulty. -1 means not set.</summary>
public sealed record MapConfig
{
    /// <summary>Health that a hit of the opponent takes from the player.</summary>
    public float enemyDamage = -1;
    /// <summary>Health that the opponent's hits always leave.</summary>
    public int minHPRemainWhenEnemyDamage = -1;
    /// <summary>Least speed of notes at the start, as a multiple of the normal speed; 0 or less for no limit.</summary>
    public float minSpeed = -1;

    /// <summary>Replaces the stage's own values by those that are set here.</summary>
    public void ApplyTo(ref float enemyDamage, ref int minHPRemainWhenEnemyDamage)
    {
        if (this.enemyDamage != -1) enemyDamage = this.enemyDamage;
        if (this.minHPRemainWhenEnemyDamage != -1) minHPRemainWhenEnemyDamage = this.minHPRemainWhenEnemyDamage;
    }
}

/// <summary>A stage's <see cref="MapConfig"/> for each difficulty, in order.</summary>
public sealed class MapDataConfigV2
{
    public List<MapConfig> difficultyConfigs = [];

    /// <summary>
    /// Returns the entry for a difficulty, or the nearest. On hell, an entry without damage is replaced by the game's
    /// own values.
    /// </summary>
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
