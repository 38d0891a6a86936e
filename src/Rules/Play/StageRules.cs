using Hitline.Rules.App;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>What a stage says about the runs on it.</summary>
public class StageRules
{
    /// <summary>Health that each note of the opponent costs; 0 for none. Such blows never take health below the second value.</summary>
    public float enemyDamage;
    public int minHPRemainWhenEnemyDamage;
    /// <summary>Health that a press without a note costs; -1 for the usual amount.</summary>
    public int hpReduceWhenPressWrong = 1;
    /// <summary>Below 1 the usual amount.</summary>
    public int maxHealth;
    public bool isShowOpNote = true;
    public MapDataConfig mapDataConfig = new();
    public MapDataConfigV2 mapDataConfigV2 = new();

    /// <summary>Speed of notes at the start of a run.</summary>
    /// <param name="factor">Of the song at this difficulty, and of boosts.</param>
    public float StartSpeed(Difficulty difficulty, LevelData level, float factor = 1) =>
        Math.Max((GameConfig.DEFAULT_BOX_SPEED + level.offsetSpeed) * factor,
            mapDataConfigV2.GetCurrentConfig(difficulty).minSpeed * GameConfig.DEFAULT_BOX_SPEED);

    /// <summary>The player's health for a run.</summary>
    /// <param name="boost">Factor on the most there is.</param>
    public Health NewHealth(Difficulty difficulty, float boost = 1)
    {
        var rules = mapDataConfig.For(difficulty);
        var (damage, floor) = (enemyDamage, minHPRemainWhenEnemyDamage);
        mapDataConfigV2.GetCurrentConfig(difficulty).ApplyTo(ref damage, ref floor);
        var most = rules.maxHealth > 0 ? rules.maxHealth : maxHealth >= 1 ? maxHealth : GameConfig.MAX_HEALTH;
        return new Health(most * boost)
        {
            MissDamage = MissDamage(difficulty),
            WrongTapDamage = WrongTapDamage(difficulty),
            EnemyDamage = damage,
            EnemyDamageFloor = floor,
            EnemyDamageRatio = rules.playerDamageReceivedRatio,
        };
    }

    public float MissDamage(Difficulty difficulty) =>
        mapDataConfig.For(difficulty).damageReceivedWhenMissNote is not -1 and var damage ? damage : GameConfig.HEALTH_DESCREASE_AMOUNT;

    public float WrongTapDamage(Difficulty difficulty) =>
        mapDataConfig.For(difficulty).damageReceivedWhenPressWrongNote is not -1 and var damage ? damage
        : hpReduceWhenPressWrong != -1 ? hpReduceWhenPressWrong
        : GameConfig.HEALTH_DESCREASE_AMOUNT;
}
